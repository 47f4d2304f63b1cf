#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/math.h"

class NodeReader;

// The triangles of one part of a model, in its own space. Front faces are counter-clockwise.
struct Shape {
    struct Triangle {
        uint32_t corners[3];
        bool second;  // whether the triangle has the second colour
    };
    std::vector<Vec3> points;
    std::vector<Triangle> triangles;
    Color second;  // the colour of every second stripe or band
};

// Creates the shape that a node describes: box, sphere, capsule, cylinder, cone, torus, lathe, extrude or tube.
// `detail` scales its tessellation. If the kind is unknown, logs an error and creates a box.
Shape makeShape(NodeReader& node, float detail);

// Returns a normal for each corner of each triangle. The edge between two triangles is smooth if their face normals
// differ by at most `crease` degrees.
std::vector<Vec3> cornerNormals(const Shape& shape, float crease);
