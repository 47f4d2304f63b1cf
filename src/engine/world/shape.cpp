#include "engine/world/shape.h"

#include <algorithm>
#include <cmath>

#include "engine/format.h"
#include "engine/world/curve.h"
#include "engine/world/node.h"

static constexpr float turn = 6.28318531f;
static constexpr int mostSteps = 96;
static constexpr int mostPoints = 400;  // in a profile, outline or path

namespace {

// How a shape's steps follow from the numbers in its node.
struct Steps {
    NodeReader& node;
    float detail;
    bool fixed;  // segments of faceted shapes are meant as they stand

    int scaled(float steps, int least) const { return clamp(int(std::lround(steps * detail)), least, mostSteps); }
    int read(const char* name, int otherwise, int least = 1) {
        return scaled(float(node.count(name, otherwise, mostSteps)), least);
    }
    int smooth() { return node.has("smooth") ? read("smooth", 1) : 1; }
    int around(const char* name, int otherwise) {
        const int steps = node.count(name, otherwise, mostSteps);
        return fixed ? std::max(3, steps) : scaled(float(steps), 3);
    }
};

// A skin over rows of points. All rows have the same number of points, or a single one where the skin closes.
class Skin {
public:
    explicit Skin(Shape& shape) : _shape(shape) {}

    void addRow(const std::vector<Vec3>& points) {
        _rows.push_back({uint32_t(_shape.points.size()), uint32_t(points.size())});
        _shape.points.insert(_shape.points.end(), points.begin(), points.end());
    }
    void closeRows() { _rows.push_back(_rows.front()); }

    // `second(row, column)` tells which faces have the second colour.
    template <class Second>
    void join(bool around, Second second) {
        for (size_t i = 0; i + 1 < _rows.size(); ++i) {
            const Row low = _rows[i], high = _rows[i + 1];
            const uint32_t count = std::max(low.count, high.count);
            for (uint32_t k = 0; k + (around ? 0 : 1) < count; ++k) {
                const uint32_t next = (k + 1) % count;
                const uint32_t a = low.at(k), b = low.at(next), c = high.at(next), d = high.at(k);
                if (a != b) _shape.triangles.push_back({{a, b, c}, second(i, k)});
                if (c != d) _shape.triangles.push_back({{a, c, d}, second(i, k)});
            }
        }
    }
    void join() {
        join(true, [](size_t, size_t) { return false; });
    }

private:
    struct Row {
        uint32_t first, count;
        uint32_t at(uint32_t column) const { return first + (count == 1 ? 0 : column); }
    };
    Shape& _shape;
    std::vector<Row> _rows;
};

// The stripes of a round shape: pairs of colours side by side, turned from bottom to top.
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

// Turns a profile of (radius, height) around the y axis.
static Shape turnProfile(Steps steps, const std::vector<Vec3>& profile, int segments, const Stripes& stripes) {
    NodeReader& node = steps.node;
    const int ribs = node.count("ribs", 0, mostSteps);
    const float ribDepth = node.number("ribDepth", 0), ribTwist = node.number("ribTwist", 0);

    std::vector<float> angles;
    std::vector<bool> second;
    if (stripes.count > 0) {
        const float each = float(segments) / stripes.count;
        const int parts[] = {std::max(1, int(std::lround(each * stripes.share))),
                             std::max(1, int(std::lround(each * (1 - stripes.share))))};
        for (int i = 0; i < stripes.count * 2; ++i) {
            const float start = i % 2 ? stripes.share : 0, width = i % 2 ? 1 - stripes.share : stripes.share;
            for (int k = 0; k < parts[i % 2]; ++k) {
                angles.push_back((i / 2 + start + width * k / parts[i % 2]) / stripes.count * turn);
                second.push_back(i % 2);
            }
        }
    } else {
        for (int i = 0; i < segments; ++i) angles.push_back(turn * i / segments);
        second.resize(angles.size());
    }

    float lowest = profile[0].y, highest = profile[0].y;
    for (Vec3 p : profile) lowest = std::min(lowest, p.y), highest = std::max(highest, p.y);
    Shape shape;
    shape.second = stripes.color;
    Skin skin(shape);
    std::vector<Vec3> row;
    for (Vec3 p : profile) {
        const float t = highest > lowest ? (p.y - lowest) / (highest - lowest) : 0;
        row.clear();
        for (float angle : angles) {
            const float radius = p.x * (1 + ribDepth * std::cos(ribs * angle + turn * ribTwist * t));
            const float turned = angle + turn * stripes.twist * t;
            row.push_back({radius * std::sin(turned), p.y, radius * std::cos(turned)});
        }
        if (p.x < 1e-5f) row.assign(1, {0, p.y, 0});
        skin.addRow(row);
    }
    skin.join(true, [&](size_t, size_t column) { return second[column]; });
    return shape;
}

// Cuts the spans of a profile that run up the wall, so that twisted stripes wind around it.
static std::vector<Vec3> cutWall(const std::vector<Vec3>& profile, const Stripes& stripes, Steps steps) {
    const float height = profile.back().y - profile.front().y;
    std::vector<Vec3> result;
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        const Vec3 from = profile[i], to = profile[i + 1];
        const float turns = height > 0 ? std::abs(stripes.twist * (to.y - from.y) / height) : 0;
        const int pieces = clamp(int(std::ceil(10 * turns * steps.detail - 0.01f)), 1, mostSteps);
        for (int k = 0; k < pieces; ++k) result.push_back(lerp(from, to, float(k) / pieces));
    }
    result.push_back(profile.back());
    return result;
}

static Shape makeBox(Steps steps) {
    const Vec3 size = steps.node.vector("size", {1, 1, 1});
    const Vec3 half = {std::abs(size.x) / 2, std::abs(size.y) / 2, std::abs(size.z) / 2};
    const int segments = steps.read("bevelSegments", 1);
    const float bevel = clamp(steps.node.number("bevel", 0), 0.f, std::min({half.x, half.y, half.z}));
    const int rows = bevel > 0 ? segments : 0;

    // Each half is a dome of rows; a row has 1 point at each corner of the flat top, one more in each row below.
    Shape shape;
    const auto addHalf = [&](float up) {
        for (int i = 0; i <= rows; ++i) {
            const float rise = rows ? turn / 4 * i / rows : 0;
            for (int corner = 0; corner < 4; ++corner) {
                for (int k = 0; k <= i; ++k) {
                    const float angle = turn / 4 * (corner + (i ? float(k) / i : 0.5f));
                    const float reach = bevel * std::sin(rise);
                    const float sideX = corner < 2 ? 1 : -1, sideZ = corner == 0 || corner == 3 ? 1 : -1;
                    shape.points.push_back({sideX * (half.x - bevel) + reach * std::sin(angle),
                                            half.y + up * (half.y - bevel + bevel * std::cos(rise)),
                                            sideZ * (half.z - bevel) + reach * std::cos(angle)});
                }
            }
        }
    };
    const auto rowStart = [](int i) { return uint32_t(2 * i * (i + 1)); };
    const auto add = [&](uint32_t a, uint32_t b, uint32_t c) { shape.triangles.push_back({{a, b, c}, false}); };

    addHalf(1);
    const uint32_t lower = uint32_t(shape.points.size());
    addHalf(-1);
    add(0, 1, 2), add(0, 2, 3);
    add(lower, lower + 2, lower + 1), add(lower, lower + 3, lower + 2);
    for (int i = 0; i < rows; ++i) {
        const uint32_t upperCount = 4 * (i + 1), lowerCount = 4 * (i + 2);
        for (int corner = 0; corner < 4; ++corner) {
            for (int k = 0; k <= i; ++k) {
                const uint32_t a = rowStart(i) + corner * (i + 1) + k;
                const uint32_t next = rowStart(i) + (corner * (i + 1) + k + 1) % upperCount;
                const uint32_t b = rowStart(i + 1) + corner * (i + 2) + k, c = b + 1;
                const uint32_t d = rowStart(i + 1) + (corner * (i + 2) + k + 2) % lowerCount;
                add(a, b, c), add(lower + a, lower + c, lower + b);
                add(a, c, next), add(lower + a, lower + next, lower + c);
                // Behind the last point of a corner the side of the box follows.
                if (k == i) add(next, c, d), add(lower + next, lower + d, lower + c);
            }
        }
    }
    const uint32_t start = rowStart(rows), count = uint32_t(4 * (rows + 1));
    for (uint32_t k = 0; k < count; ++k) {
        const uint32_t a = start + k, b = start + (k + 1) % count;
        add(lower + a, lower + b, b), add(lower + a, b, a);
    }
    return shape;
}

static Shape makeSphere(Steps steps) {
    const float radius = steps.node.number("radius", 0.5f);
    const int segments = steps.around("segments", 16), rows = std::max(3, segments / 2);
    std::vector<Vec3> profile;
    for (int i = 0; i <= rows; ++i) {
        const float angle = turn / 2 * i / rows;
        profile.push_back({i == rows ? 0 : radius * std::sin(angle), -radius * std::cos(angle), 0});
    }
    return turnProfile(steps, profile, segments, Stripes(steps.node));
}

static Shape makeCapsule(Steps steps) {
    const float radius = steps.node.number("radius", 0.25f);
    const float height = std::max(steps.node.number("height", 1), 2 * radius);
    const int segments = steps.around("segments", 12), rows = std::max(2, segments / 4);
    std::vector<Vec3> profile;
    for (int i = 0; i <= 2 * rows + 1; ++i) {
        const bool upper = i > rows;
        const float angle = turn / 4 * (upper ? i - 1 : i) / rows;
        const float center = upper ? height - radius : radius;
        profile.push_back({i == 2 * rows + 1 ? 0 : radius * std::sin(angle), center - radius * std::cos(angle), 0});
    }
    return turnProfile(steps, profile, segments, Stripes(steps.node));
}

static Shape makeCylinder(Steps steps, bool cone) {
    NodeReader& node = steps.node;
    const float radius = node.number("radius", 0.5f), height = node.number("height", 1);
    const float bevel = node.number("bevel", 0);
    const Vec3 third = cone && radius > 0 ? Vec3{0.6f * bevel, height - height * bevel / (2 * radius), 0}
                                          : Vec3{cone ? 0 : node.number("topRadius", radius), height, 0};
    const std::vector<Vec3> corners = {{0, 0, 0}, {radius, 0, 0}, third, {0, height, 0}};
    const Stripes stripes(node);
    const std::vector<Vec3> profile = roundCorners(corners, bevel, steps.read("bevelSegments", 1), false);
    return turnProfile(steps, cutWall(profile, stripes, steps), steps.around("segments", 16), stripes);
}

static Shape makeTorus(Steps steps) {
    const float radius = steps.node.number("radius", 0.4f), tubeRadius = steps.node.number("tubeRadius", 0.1f);
    const int segments = steps.around("segments", 16), tubeSegments = steps.read("tubeSegments", 8, 3);
    const float arc = clamp(steps.node.number("arc", 360), 0.f, 360.f) / 360;
    Shape shape;
    Skin skin(shape);
    std::vector<Vec3> row;
    for (int i = 0; i < tubeSegments; ++i) {
        const float angle = turn * i / tubeSegments, reach = radius + tubeRadius * std::cos(angle);
        row.clear();
        for (int k = 0; k < segments + (arc < 1); ++k) {
            const float around = turn * arc * k / segments;
            row.push_back({reach * std::sin(around), tubeRadius * std::sin(angle), reach * std::cos(around)});
        }
        skin.addRow(row);
    }
    skin.closeRows();
    skin.join(arc == 1, [](size_t, size_t) { return false; });
    return shape;
}

static Shape makeLathe(Steps steps) {
    std::vector<Vec3> profile = steps.node.points("profile");
    if (profile.empty()) profile = {{0, 0, 0}, {0.3f, 0, 0}, {0, 0.5f, 0}};
    const int smooth = steps.smooth();
    if (profile.size() * smooth <= mostPoints) profile = smoothLine(profile, smooth, false);
    for (Vec3& p : profile) p.x = std::max(0.f, p.x);
    return turnProfile(steps, profile, steps.around("segments", 16), Stripes(steps.node));
}

static std::vector<Vec3> readOutline(NodeReader& node) {
    if (!node.has("star")) return node.points("outline");
    const std::vector<float> star = node.numbers("star");
    if (star.size() != 3 || star[0] < 2 || star[0] > mostSteps) {
        node.mistake(node.member("star"), "'star' must be [tips, outer radius, inner radius]");
        return {};
    }
    std::vector<Vec3> outline;
    const int count = 2 * int(star[0]);
    for (int i = 0; i < count; ++i) {
        const float angle = turn * (0.25f + float(i) / count), radius = star[1 + i % 2];
        outline.push_back({radius * std::cos(angle), radius * std::sin(angle), 0});
    }
    return outline;
}

static Shape makeExtrude(Steps steps) {
    NodeReader& node = steps.node;
    std::vector<Vec3> outline = readOutline(node);
    if (outline.size() < 3) outline = {{-0.3f, -0.3f, 0}, {0.3f, -0.3f, 0}, {0, 0.3f, 0}};
    if (outlineArea(outline) < 0) std::reverse(outline.begin(), outline.end());
    const int roundSegments = steps.read("roundSegments", 2), smooth = steps.smooth();
    const float round = node.number("round", 0);
    if (outline.size() * (round > 0 ? roundSegments + 1 : 1) * smooth <= mostPoints)
        outline = smoothLine(roundCorners(outline, round, roundSegments, true), smooth, true);

    const float half = std::abs(node.number("depth", 0.1f)) / 2;
    const float bevel = clamp(node.number("bevel", 0), 0.f, half);
    const int rows = steps.read("bevelSegments", 1);
    Shape shape;
    Skin skin(shape);
    const auto addRow = [&](float inwards, float z) {
        std::vector<Vec3> row = shrinkOutline(outline, inwards);
        for (Vec3& p : row) p.z = z;
        skin.addRow(row);
    };
    const int rimRows = bevel > 0 ? rows : 0;
    for (int i = rimRows; i >= 0; --i) {
        const float angle = rimRows ? turn / 4 * i / rimRows : 0;
        addRow(bevel * (1 - std::cos(angle)), -half + bevel * (1 - std::sin(angle)));
    }
    for (int i = 0; i <= rimRows; ++i) {
        const float angle = rimRows ? turn / 4 * i / rimRows : 0;
        addRow(bevel * (1 - std::cos(angle)), half - bevel * (1 - std::sin(angle)));
    }
    skin.join();

    const uint32_t front = uint32_t(shape.points.size() - outline.size());
    const std::vector<unsigned> face = fillOutline(shrinkOutline(outline, bevel));
    for (size_t i = 0; i < face.size(); i += 3) {
        shape.triangles.push_back({{front + face[i], front + face[i + 1], front + face[i + 2]}, false});
        shape.triangles.push_back({{face[i], face[i + 2], face[i + 1]}, false});
    }
    return shape;
}

// Adds a point to the path wherever the colour changes, and tells the lengths along it.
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

static Shape makeTube(Steps steps) {
    static constexpr float dome = 0.8f;  // how far the ends reach, in radii
    NodeReader& node = steps.node;
    std::vector<Vec3> path = node.points("path");
    if (path.empty()) path = {{0, 0, 0}, {0, 0.5f, 0}};
    std::vector<float> given = node.numbers("radii");
    if (given.empty()) given = {0.05f};
    const int smooth = steps.smooth(), segments = steps.read("tubeSegments", 8, 3);
    const int bands = node.count("bands", 0, mostSteps);
    if (path.size() * smooth <= mostPoints) path = smoothLine(path, smooth, false);

    std::vector<float> radii;
    for (size_t i = 0; i < path.size(); ++i) {
        const float at = float(given.size() - 1) * float(i) / float(path.size() - 1);
        const size_t k = std::min(size_t(at), given.size() - 1);
        radii.push_back(lerp(given[k], given[std::min(k + 1, given.size() - 1)], at - float(k)));
    }
    const std::vector<float> along = cutBands(path, radii, bands);

    Shape shape;
    shape.second = node.color("bandColor", {});
    Skin skin(shape);
    Vec3 side = {0, 0, 1};
    std::vector<Vec3> row;
    const size_t last = path.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Vec3 before = normalized(path[i] - path[i ? i - 1 : 0]);
        const Vec3 after = normalized(path[std::min(i + 1, last)] - path[i]);
        const Vec3 direction = normalized(before + after);
        // The cross section turns no more than the path does.
        side = side - direction * dot(side, direction);
        if (length(side) < 0.1f) side = cross(direction, std::abs(direction.x) < 0.7f ? Vec3{1, 0, 0} : Vec3{0, 1, 0});
        side = normalized(side);
        const Vec3 other = cross(direction, side);
        const auto addRing = [&](float width, float ahead) {
            row.clear();
            for (int k = 0; k < segments; ++k) {
                const float angle = turn * k / segments;
                row.push_back(path[i] + direction * (ahead * radii[i]) +
                              (side * std::cos(angle) + other * std::sin(angle)) * (width * radii[i]));
            }
            skin.addRow(row);
        };
        if (i == 0) {
            skin.addRow({path[i] - direction * (dome * radii[i])});
            addRing(0.7071f, -0.7071f * dome);
        }
        addRing(1, 0);
        if (i == last) {
            addRing(0.7071f, 0.7071f * dome);
            skin.addRow({path[i] + direction * (dome * radii[i])});
        }
    }
    skin.join(true, [&](size_t i, size_t) {
        if (bands < 2) return false;
        const size_t from = size_t(clamp(int(i) - 2, 0, int(last) - 1));
        return int((along[from] + along[from + 1]) / 2 / along.back() * bands) % 2 == 1;
    });
    return shape;
}

// Smooth noise from 0 to 1 between random values at whole coordinates.
static float valueNoise(Vec3 p) {
    const Vec3 cell = {std::floor(p.x), std::floor(p.y), std::floor(p.z)};
    const auto corner = [&](int x, int y, int z) {
        uint32_t mix = uint32_t(int(cell.x) + x) * 0x9E3779B1u ^ uint32_t(int(cell.y) + y) * 0x85EBCA77u ^
                       uint32_t(int(cell.z) + z) * 0xC2B2AE3Du;
        mix = (mix ^ mix >> 15) * 0x2C1B3C6Du;
        mix = (mix ^ mix >> 12) * 0x297A2D39u;
        return float(mix >> 8) / float(1 << 24);
    };
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const Vec3 t = {ease(p.x - cell.x), ease(p.y - cell.y), ease(p.z - cell.z)};
    const auto row = [&](int y, int z) { return lerp(corner(0, y, z), corner(1, y, z), t.x); };
    return lerp(lerp(row(0, 0), row(1, 0), t.y), lerp(row(0, 1), row(1, 1), t.y), t.z);
}

// The keys that bend a finished shape.
static void changeShape(NodeReader& node, Shape& shape) {
    float lowest = shape.points[0].y, highest = lowest;
    for (Vec3 p : shape.points) lowest = std::min(lowest, p.y), highest = std::max(highest, p.y);
    if (node.has("pivot")) {
        const float shift = lerp(lowest, highest, node.number("pivot", 0));
        for (Vec3& p : shape.points) p.y -= shift;
        lowest -= shift, highest -= shift;
    }
    if (node.has("taper")) {
        const Json& written = node.member("taper");
        const std::vector<float> both = written.isList() ? node.numbers("taper") : std::vector{node.number("taper", 1)};
        for (Vec3& p : shape.points) {
            const float t = highest > lowest ? (p.y - lowest) / (highest - lowest) : 0;
            p.x *= lerp(1.f, both.empty() ? 1 : both.front(), t);
            p.z *= lerp(1.f, both.empty() ? 1 : both.back(), t);
        }
    }
    if (node.has("lump")) {
        const std::vector<float> lump = node.numbers("lump");
        if (lump.size() < 2) return;
        const float seed = lump.size() > 2 ? lump[2] * 7.1f : 0;
        const auto move = [&](Vec3 p, float axis) {
            return 2 * lump[0] * (valueNoise(p * lump[1] + Vec3{seed + axis, seed, seed}) - 0.5f);
        };
        for (Vec3& p : shape.points) p += {move(p, 35), move(p, 37), move(p, 60)};
    }
}

Shape makeShape(NodeReader& node, float detail) {
    const std::string kind = node.text("shape");
    Steps steps{node, detail, node.has("facet") || node.has("crease")};
    Shape shape = kind == "box"        ? makeBox(steps)
                  : kind == "sphere"   ? makeSphere(steps)
                  : kind == "capsule"  ? makeCapsule(steps)
                  : kind == "cylinder" ? makeCylinder(steps, false)
                  : kind == "cone"     ? makeCylinder(steps, true)
                  : kind == "torus"    ? makeTorus(steps)
                  : kind == "lathe"    ? makeLathe(steps)
                  : kind == "extrude"  ? makeExtrude(steps)
                  : kind == "tube"     ? makeTube(steps)
                                       : Shape();
    if (shape.triangles.empty()) {
        node.mistake(node.member("shape"), format("there is no shape '{}'", kind));
        return makeBox(steps);
    }
    changeShape(node, shape);
    return shape;
}
