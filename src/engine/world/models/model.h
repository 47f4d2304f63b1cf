#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/math/math.h"

struct ModelVertex {
    Vec3 at;  // the vertex position, in the space of its joint
    uint32_t normal = 0;
    uint8_t color[3] = {}, ao = 255;  // `ao`: ambient occlusion; 255 is not occluded
    uint8_t gloss = 0, glow = 0, soft = 0, joint = 0;
};

// A part of a model that clips can move, together with its child joints.
struct Joint {
    std::string name;
    int parent = -1;  // the index of an earlier joint; -1: none
    Matrix base;      // base transform in the parent's space; `at`, `rotation` and `scale` are relative to it
    Vec3 at, rotation, scale{1, 1, 1};
    Vec3 center, reach;  // the centre and half the size of the bounding box of its own vertices
};

// A model that is ready to draw: its triangles, and the joints that move them. Things that look alike share one.
struct Model {
    static constexpr int mostJoints = 40;

    std::vector<Joint> joints;  // the first one is the root
    std::vector<ModelVertex> vertices;
    std::vector<uint32_t> indexes;
    size_t outerIndexes = 0;  // the number of leading `indexes` that are also used for outlines and shadows
    Rect foot;                // where the model touches the ground: x and z
    float occlusion = 1;

    const Mesh& mesh() const;     // the triangles on the GPU, uploaded on first use
    const Model& shadow() const;  // the simpler model that the flat shadow is drawn from; see shadow.h

private:
    mutable std::optional<Mesh> _mesh;
    mutable std::unique_ptr<Model> _shadow;
};

// How a clip changes a joint. `at` and `rotation` are added to the joint's own values; `scale` multiplies its scale.
struct JointPoseOffset {
    Vec3 at, rotation, scale{1, 1, 1};
};

// Calculates the matrix from each joint's space to the model's. An empty pose is the rest pose.
void placeJoints(const Model& model, const std::vector<JointPoseOffset>& pose, std::vector<Matrix>& places);
