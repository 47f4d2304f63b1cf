#include <cmath>

#include "engine/world/models/curve.h"
#include "engine/world/models/shape_making.h"

namespace {

// The stripes of a round shape. They alternate between two colours, and may spiral around the shape.
struct Stripes {
    int count = 0;
    float twist = 0, share = 0.5f;
    Color color;

    explicit Stripes(NodeReader& node) {
        const Json& written = node.member("stripes");
        if (written.isNull()) return;
        NodeReader reader(written, node.variables(), node.mistakes());
        count = reader.count("count", 1, 24);
        twist = reader.number("twist", 0);
        share = clamp(reader.number("share", 0.5f), 0.05f, 0.95f);
        color = reader.color("color", color);
    }
};

}  // namespace

// Revolves a profile of (radius, height) around the y axis.
static Shape turnProfile(TessellationReader steps, const std::vector<Vec3>& profile, int segments,
                         const Stripes& stripes) {
    NodeReader& node = steps.node;
    const int ribs = node.count("ribs", 0, TessellationReader::most);
    const float ribDepth = node.number("ribDepth", 0), ribTwist = node.number("ribTwist", 0);

    std::vector<float> angles;
    std::vector<bool> second;
    if (stripes.count > 0) {
        const float each = float(segments) / stripes.count;
        const int parts[] = {std::max(1, int(std::lround(each * stripes.share))),
                             std::max(1, int(std::lround(each * (1 - stripes.share))))};
        for (int i = 0; i < stripes.count * 2; ++i) {
            const int stripe = i / 2;
            const float start = i % 2 ? stripes.share : 0, width = i % 2 ? 1 - stripes.share : stripes.share;
            for (int k = 0; k < parts[i % 2]; ++k) {
                angles.push_back((stripe + start + width * k / parts[i % 2]) / stripes.count * fullTurn);
                second.push_back(i % 2);
            }
        }
    } else {
        for (int i = 0; i < segments; ++i) angles.push_back(fullTurn * i / segments);
        second.resize(angles.size());
    }

    float lowest = profile[0].y, highest = profile[0].y;
    for (Vec3 p : profile) lowest = std::min(lowest, p.y), highest = std::max(highest, p.y);
    Shape shape;
    shape.second = stripes.color;
    Loft loft(shape);
    std::vector<Vec3> row;
    for (Vec3 p : profile) {
        const float t = highest > lowest ? (p.y - lowest) / (highest - lowest) : 0;
        row.clear();
        for (float angle : angles) {
            const float radius = p.x * (1 + ribDepth * std::cos(ribs * angle + fullTurn * ribTwist * t));
            const float turned = angle + fullTurn * stripes.twist * t;
            row.push_back({radius * std::sin(turned), p.y, radius * std::cos(turned)});
        }
        if (p.x < 1e-5f) row.assign(1, {0, p.y, 0});
        loft.addRow(row);
    }
    loft.join(true, [&](size_t, size_t column) { return second[column]; });
    return shape;
}

// Subdivides a profile where it rises, so that twisted stripes spiral smoothly around the wall.
static std::vector<Vec3> cutWall(const std::vector<Vec3>& profile, const Stripes& stripes, TessellationReader steps) {
    const float height = profile.back().y - profile.front().y;
    std::vector<Vec3> result;
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        const Vec3 from = profile[i], to = profile[i + 1];
        const float turns = height > 0 ? std::abs(stripes.twist * (to.y - from.y) / height) : 0;
        const int pieces = clamp(int(std::ceil(10 * turns * steps.detail - 0.01f)), 1, TessellationReader::most);
        for (int k = 0; k < pieces; ++k) result.push_back(lerp(from, to, float(k) / pieces));
    }
    result.push_back(profile.back());
    return result;
}

Shape makeSphere(TessellationReader steps) {
    const float radius = steps.node.number("radius", 0.5f);
    const int segments = steps.segments(16), rows = std::max(3, segments / 2);
    std::vector<Vec3> profile;
    for (int i = 0; i <= rows; ++i) {
        const float angle = fullTurn / 2 * i / rows;
        profile.push_back({i == rows ? 0 : radius * std::sin(angle), -radius * std::cos(angle), 0});
    }
    return turnProfile(steps, profile, segments, Stripes(steps.node));
}

Shape makeCapsule(TessellationReader steps) {
    const float radius = steps.node.number("radius", 0.25f);
    const float height = std::max(steps.node.number("height", 1), 2 * radius);
    const int segments = steps.segments(12), rows = std::max(2, segments / 4);
    std::vector<Vec3> profile;
    for (int i = 0; i <= 2 * rows + 1; ++i) {
        const bool upper = i > rows;
        const float angle = fullTurn / 4 * (upper ? i - 1 : i) / rows;
        const float center = upper ? height - radius : radius;
        profile.push_back({i == 2 * rows + 1 ? 0 : radius * std::sin(angle), center - radius * std::cos(angle), 0});
    }
    return turnProfile(steps, profile, segments, Stripes(steps.node));
}

Shape makeCylinder(TessellationReader steps, bool cone) {
    NodeReader& node = steps.node;
    const float radius = node.number("radius", 0.5f), height = node.number("height", 1);
    const float bevel = node.number("bevel", 0);
    const Vec3 third = cone && radius > 0 ? Vec3{0.6f * bevel, height - height * bevel / (2 * radius), 0}
                                          : Vec3{cone ? 0 : node.number("topRadius", radius), height, 0};
    const std::vector<Vec3> corners = {{0, 0, 0}, {radius, 0, 0}, third, {0, height, 0}};
    const Stripes stripes(node);
    const std::vector<Vec3> profile = roundCorners(corners, bevel, steps.read("bevelSegments", 1), false);
    return turnProfile(steps, cutWall(profile, stripes, steps), steps.segments(16), stripes);
}

Shape makeTorus(TessellationReader steps) {
    const float radius = steps.node.number("radius", 0.4f), tubeRadius = steps.node.number("tubeRadius", 0.1f);
    const int segments = steps.segments(16), tubeSegments = steps.read("tubeSegments", 8, 3);
    const float arc = clamp(steps.node.number("arc", 360), 0.f, 360.f) / 360;
    Shape shape;
    Loft loft(shape);
    std::vector<Vec3> row;
    for (int i = 0; i < tubeSegments; ++i) {
        const float angle = fullTurn * i / tubeSegments, reach = radius + tubeRadius * std::cos(angle);
        row.clear();
        for (int k = 0; k < segments + (arc < 1); ++k) {
            const float around = fullTurn * arc * k / segments;
            row.push_back({reach * std::sin(around), tubeRadius * std::sin(angle), reach * std::cos(around)});
        }
        loft.addRow(row);
    }
    loft.closeRows();
    loft.join(arc == 1, [](size_t, size_t) { return false; });
    return shape;
}

Shape makeLathe(TessellationReader steps) {
    std::vector<Vec3> profile = steps.node.points("profile");
    if (profile.empty()) profile = {{0, 0, 0}, {0.3f, 0, 0}, {0, 0.5f, 0}};
    const int smooth = steps.stepsBetweenPoints();
    if (profile.size() * smooth <= TessellationReader::mostPoints) profile = smoothLine(profile, smooth, false);
    for (Vec3& p : profile) p.x = std::max(0.f, p.x);
    return turnProfile(steps, profile, steps.segments(16), Stripes(steps.node));
}
