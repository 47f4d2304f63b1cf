#include <cmath>

#include "engine/world/models/curve.h"
#include "engine/world/models/shape_making.h"

static std::vector<Vec3> readOutline(NodeReader& node) {
    if (!node.has("star")) return node.points("outline");
    const std::vector<float> star = node.numbers("star");
    if (star.size() != 3 || star[0] < 2 || star[0] > TessellationReader::most) {
        node.mistake(node.member("star"), "'star' must be [tips, outer radius, inner radius]");
        return {};
    }
    std::vector<Vec3> outline;
    const int count = 2 * int(star[0]);
    for (int i = 0; i < count; ++i) {
        const float angle = fullTurn * (0.25f + float(i) / count), radius = star[1 + i % 2];
        outline.push_back({radius * std::cos(angle), radius * std::sin(angle), 0});
    }
    return outline;
}

Shape makeExtrude(TessellationReader steps) {
    NodeReader& node = steps.node;
    std::vector<Vec3> outline = readOutline(node);
    if (outline.size() < 3) outline = {{-0.3f, -0.3f, 0}, {0.3f, -0.3f, 0}, {0, 0.3f, 0}};
    if (outlineArea(outline) < 0) std::reverse(outline.begin(), outline.end());
    const int roundSegments = steps.read("roundSegments", 2), smooth = steps.stepsBetweenPoints();
    const float round = node.number("round", 0);
    if (outline.size() * (round > 0 ? roundSegments + 1 : 1) * smooth <= TessellationReader::mostPoints)
        outline = smoothLine(roundCorners(outline, round, roundSegments, true), smooth, true);

    const float half = std::abs(node.number("depth", 0.1f)) / 2;
    const float bevel = clamp(node.number("bevel", 0), 0.f, half);
    const int rows = steps.read("bevelSegments", 1);
    Shape shape;
    Loft loft(shape);
    const auto addRow = [&](float inwards, float z) {
        std::vector<Vec3> row = shrinkOutline(outline, inwards);
        for (Vec3& p : row) p.z = z;
        loft.addRow(row);
    };
    const int rimRows = bevel > 0 ? rows : 0;
    for (int i = rimRows; i >= 0; --i) {
        const float angle = rimRows ? fullTurn / 4 * i / rimRows : 0;
        addRow(bevel * (1 - std::cos(angle)), -half + bevel * (1 - std::sin(angle)));
    }
    for (int i = 0; i <= rimRows; ++i) {
        const float angle = rimRows ? fullTurn / 4 * i / rimRows : 0;
        addRow(bevel * (1 - std::cos(angle)), half - bevel * (1 - std::sin(angle)));
    }
    loft.join();

    const uint32_t front = uint32_t(shape.points.size() - outline.size());
    const std::vector<unsigned> face = triangulate(shrinkOutline(outline, bevel));
    for (size_t i = 0; i < face.size(); i += 3) {
        shape.triangles.push_back({{front + face[i], front + face[i + 1], front + face[i + 2]}, false});
        shape.triangles.push_back({{face[i], face[i + 2], face[i + 1]}, false});
    }
    return shape;
}

// Subdivides the path where the colour changes. Returns the distance of each point along the path.
static std::vector<float> cutBands(std::vector<Vec3>& path, std::vector<float>& radii, int bands) {
    std::vector<float> along = {0};
    for (size_t i = 1; i < path.size(); ++i) along.push_back(along.back() + length(path[i] - path[i - 1]));
    const float whole = along.back();
    for (int band = 1; band < bands; ++band) {
        const float at = whole * band / bands;
        const size_t i = size_t(std::lower_bound(along.begin(), along.end(), at) - along.begin());
        if (i == 0 || i == along.size() || along[i] - at < 1e-4f * whole || at - along[i - 1] < 1e-4f * whole) continue;
        const float share = (at - along[i - 1]) / (along[i] - along[i - 1]);
        path.insert(path.begin() + long(i), lerp(path[i - 1], path[i], share));
        radii.insert(radii.begin() + long(i), lerp(radii[i - 1], radii[i], share));
        along.insert(along.begin() + long(i), at);
    }
    return along;
}

Shape makeTube(TessellationReader steps) {
    static constexpr float dome = 0.8f;  // the length of the rounded ends, in radii
    NodeReader& node = steps.node;
    std::vector<Vec3> path = node.points("path");
    if (path.empty()) path = {{0, 0, 0}, {0, 0.5f, 0}};
    std::vector<float> given = node.numbers("radii");
    if (given.empty()) given = {0.05f};
    const int smooth = steps.stepsBetweenPoints(), segments = steps.read("tubeSegments", 8, 3);
    const int bands = node.count("bands", 0, TessellationReader::most);
    if (path.size() * smooth <= TessellationReader::mostPoints) path = smoothLine(path, smooth, false);

    std::vector<float> radii;
    for (size_t i = 0; i < path.size(); ++i) {
        const float at = float(given.size() - 1) * float(i) / float(path.size() - 1);
        const size_t k = std::min(size_t(at), given.size() - 1);
        radii.push_back(lerp(given[k], given[std::min(k + 1, given.size() - 1)], at - float(k)));
    }
    const std::vector<float> along = cutBands(path, radii, bands);

    Shape shape;
    shape.second = node.color("bandColor", {});
    Loft loft(shape);
    Vec3 side = {0, 0, 1};
    std::vector<Vec3> row;
    const size_t last = path.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Vec3 before = normalized(path[i] - path[i ? i - 1 : 0]);
        const Vec3 after = normalized(path[std::min(i + 1, last)] - path[i]);
        const Vec3 direction = normalized(before + after);
        // Keep the cross section from twisting along the path.
        side = side - direction * dot(side, direction);
        if (length(side) < 0.1f) side = cross(direction, std::abs(direction.x) < 0.7f ? Vec3{1, 0, 0} : Vec3{0, 1, 0});
        side = normalized(side);
        const Vec3 other = cross(direction, side);
        const auto addRing = [&](float width, float ahead) {
            row.clear();
            for (int k = 0; k < segments; ++k) {
                const float angle = fullTurn * k / segments;
                row.push_back(path[i] + direction * (ahead * radii[i]) +
                              (side * std::cos(angle) + other * std::sin(angle)) * (width * radii[i]));
            }
            loft.addRow(row);
        };
        if (i == 0) {
            loft.addRow({path[i] - direction * (dome * radii[i])});
            addRing(0.7071f, -0.7071f * dome);
        }
        addRing(1, 0);
        if (i == last) {
            addRing(0.7071f, 0.7071f * dome);
            loft.addRow({path[i] + direction * (dome * radii[i])});
        }
    }
    loft.join(true, [&](size_t i, size_t) {
        if (bands < 2) return false;
        const size_t from = size_t(clamp(int(i) - 2, 0, int(last) - 1));
        return int((along[from] + along[from + 1]) / 2 / along.back() * bands) % 2 == 1;
    });
    return shape;
}
