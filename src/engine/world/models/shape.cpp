#include "engine/world/models/shape.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/world/models/shape_making.h"

int TessellationReader::read(const char* name, int otherwise, int least) {
    return clamp(int(std::lround(float(node.count(name, otherwise, most)) * detail)), least, most);
}

int TessellationReader::segments(int otherwise) {
    return fixed ? std::max(3, node.count("segments", otherwise, most)) : read("segments", otherwise, 3);
}

int TessellationReader::stepsBetweenPoints() {
    if (!node.has("smooth")) return 1;
    // Rounded up, because a curve with only one segment between points would lose its shape at low detail.
    return clamp(int(std::ceil(float(node.count("smooth", 1, most)) * detail)), 1, most);
}

static Shape makeBox(TessellationReader steps) {
    const Vec3 size = steps.node.vector("size", {1, 1, 1});
    const Vec3 half = {std::abs(size.x) / 2, std::abs(size.y) / 2, std::abs(size.z) / 2};
    const int segments = steps.read("bevelSegments", 1);
    const float bevel = clamp(steps.node.number("bevel", 0), 0.f, std::min({half.x, half.y, half.z}));
    const int rows = bevel > 0 ? segments : 0;

    // Each half of the box consists of rows of points, from its flat face to the sides. The first row has one point at
    // each of the four corners. Each further row has one more point per corner.
    Shape shape;
    const auto addHalf = [&](float up) {
        for (int i = 0; i <= rows; ++i) {
            const float rise = rows ? fullTurn / 4 * i / rows : 0;
            for (int corner = 0; corner < 4; ++corner) {
                for (int k = 0; k <= i; ++k) {
                    const float angle = fullTurn / 4 * (corner + (i ? float(k) / i : 0.5f));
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
                // The quad that leads to the next corner needs a second triangle.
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

// Returns value noise: smoothly interpolates between random values from 0 to 1 at integer coordinates.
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

// Applies the keys "pivot", "taper" and "lump" to a finished shape.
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
    TessellationReader steps{node, detail, node.has("facet") || node.has("crease")};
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
