#include <cmath>

#include "engine/world/models/shape.h"

std::vector<Vec3> cornerNormals(const Shape& shape, float crease) {
    const size_t count = shape.triangles.size();
    std::vector<Vec3> areas(count), directions(count);
    std::vector<uint32_t> starts(shape.points.size() + 1), neighbours(count * 3);
    for (size_t i = 0; i < count; ++i) {
        const uint32_t* corners = shape.triangles[i].corners;
        const Vec3 a = shape.points[corners[0]], b = shape.points[corners[1]], c = shape.points[corners[2]];
        areas[i] = cross(b - a, c - a);
        directions[i] = normalized(areas[i]);
        for (int k = 0; k < 3; ++k) ++starts[corners[k]];
    }
    // Fill `neighbours` with the triangles around each point, one list after another.
    uint32_t end = 0;
    for (uint32_t& start : starts) start = end += start;
    for (size_t i = 0; i < count; ++i)
        for (uint32_t corner : shape.triangles[i].corners) neighbours[--starts[corner]] = uint32_t(i);

    // The limit is slightly wider than `crease`: the sides of a six-sided pole meet at exactly 60 degrees, and it
    // should look round.
    const float limit = std::cos(crease * 0.0174532925f) - 1e-3f;
    std::vector<Vec3> normals(count * 3);
    for (size_t i = 0; i < count; ++i) {
        for (int k = 0; k < 3; ++k) {
            const uint32_t point = shape.triangles[i].corners[k];
            Vec3 sum = areas[i];
            for (uint32_t n = starts[point]; n < starts[point + 1]; ++n) {
                const uint32_t other = neighbours[n];
                if (other != i && dot(directions[i], directions[other]) > limit) sum += areas[other];
            }
            normals[i * 3 + k] = normalized(sum);
        }
    }
    return normals;
}
