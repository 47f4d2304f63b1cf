#include "engine/world/models/shadow.h"

#include <algorithm>
#include <tuple>

// Returns the size of the smallest detail that the shadow keeps. Tiny models keep smaller details.
static float smallestForm(const Model& model) {
    float largest = 0;
    for (const Joint& joint : model.joints) largest = std::max(largest, length(joint.reach));
    return std::min(0.12f, largest / 4);
}

namespace {

struct Corner {
    uint32_t index;
    int joint;
    float reach;  // the corner's distance from the centre of the joint's bounding box
    Vec3 at, normal;
};

}  // namespace

static std::vector<Corner> outerCorners(const Model& model) {
    std::vector<uint32_t> indexes(model.indexes.begin(), model.indexes.begin() + long(model.outerIndexes));
    std::ranges::sort(indexes);
    indexes.erase(std::unique(indexes.begin(), indexes.end()), indexes.end());
    std::vector<Corner> corners;
    for (const uint32_t index : indexes) {
        const ModelVertex& vertex = model.vertices[index];
        const float reach = length(vertex.at - model.joints[vertex.joint].center);
        corners.push_back({index, vertex.joint, reach, vertex.at, unpackNormal(vertex.normal)});
    }
    return corners;
}

Model makeShadow(const Model& model) {
    // Vertex clustering: of corners that are close together, only the outermost is kept, so that the shadow hardly
    // shrinks. Corners on opposite sides of something thin are not merged.
    const float smallest = smallestForm(model);
    const auto belongTogether = [smallest](const Corner& a, const Corner& b) {
        const Vec3 way = a.at - b.at;
        return dot(way, way) < smallest * smallest && dot(a.normal, b.normal) > 0.1f;
    };
    std::vector<Corner> corners = outerCorners(model);
    std::ranges::sort(corners, {}, [](const Corner& c) { return std::tuple(c.joint, -c.reach, c.index); });
    Model shadow;
    shadow.joints = model.joints;
    // Maps the model's outer vertices to the vertices of the shadow.
    std::vector<uint32_t> places(model.vertices.size());
    std::vector<Corner> kept;  // the corners kept for the current joint: the last vertices of `shadow`
    for (const Corner& corner : corners) {
        if (!kept.empty() && kept.back().joint != corner.joint) kept.clear();
        const auto same =
            std::ranges::find_if(kept, [&](const Corner& other) { return belongTogether(corner, other); });
        places[corner.index] = uint32_t(shadow.vertices.size() - size_t(kept.end() - same));
        if (same != kept.end()) continue;
        kept.push_back(corner);
        shadow.vertices.push_back(model.vertices[corner.index]);
    }
    for (size_t i = 0; i < model.outerIndexes; i += 3) {
        const uint32_t a = places[model.indexes[i]], b = places[model.indexes[i + 1]], c = places[model.indexes[i + 2]];
        if (a != b && b != c && c != a) shadow.indexes.insert(shadow.indexes.end(), {a, b, c});
    }
    return shadow;
}
