#include "engine/world/models/ambient_occlusion.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/base/parallel_for.h"
#include "engine/draw/bounding_box.h"
#include "engine/world/models/model.h"

static constexpr float farthest = 0.67f;

namespace {

// The model's surface, approximated by discs. Each value has its own array, so that the loop over the discs can be
// vectorised (SIMD).
struct Discs {
    std::vector<float> x, y, z, normalX, normalY, normalZ, area;

    void resize(size_t count) {
        for (std::vector<float>* list : {&x, &y, &z, &normalX, &normalY, &normalZ, &area}) list->resize(count);
    }
};

}  // namespace

static int mainDirection(Vec3 n) {
    const float x = std::abs(n.x), y = std::abs(n.y), z = std::abs(n.z);
    return x >= y && x >= z ? (n.x < 0) : y >= z ? 2 + (n.y < 0) : 4 + (n.z < 0);
}

// Merges the triangles into discs: at most one for each grid cell and each of the six axis directions.
static Discs gatherDiscs(const std::vector<Vec3>& points, const std::vector<uint32_t>& indexes) {
    BoundingBox extent;
    for (const Vec3& point : points) extent.include(point);
    const Vec3 low = extent.low, high = extent.high;
    static constexpr int side = 24;  // cells along each axis
    const float cell = std::max(0.05f, length(high - low) / 22);
    const auto cellOf = [cell](float at) { return clamp(int(at / cell), 0, side - 1); };

    struct Sum {
        Vec3 center, normal;
        float area = 0;
    };
    std::vector<Sum> sums;
    std::vector<int> places(side * side * side * 6, -1);
    for (size_t i = 0; i < indexes.size(); i += 3) {
        const Vec3 a = points[indexes[i]], b = points[indexes[i + 1]], c = points[indexes[i + 2]];
        const Vec3 normal = cross(b - a, c - a) * 0.5f;
        const float area = length(normal);
        if (area == 0) continue;
        const int direction = mainDirection(normal);
        const float longest = std::max({length(b - a), length(c - b), length(a - c)});
        const int steps = clamp(int(std::ceil(2 * longest / cell)), 1, 64);
        const float share = 1.f / float(steps * steps);
        const auto add = [&](float u, float v) {
            const Vec3 at = a + (b - a) * (u / steps) + (c - a) * (v / steps), inside = at - low;
            const int place = ((cellOf(inside.x) * side + cellOf(inside.y)) * side + cellOf(inside.z)) * 6;
            int& index = places[size_t(place + direction)];
            if (index < 0) {
                index = int(sums.size());
                sums.emplace_back();
            }
            Sum& sum = sums[size_t(index)];
            sum.center += at * (area * share);
            sum.normal += normal * share;
            sum.area += area * share;
        };
        // Subdivide the triangle, and add the centre of each small triangle, both upright and inverted ones.
        for (int u = 0; u < steps; ++u) {
            for (int v = 0; u + v < steps; ++v) {
                add(u + 1 / 3.f, v + 1 / 3.f);
                if (u + v + 1 < steps) add(u + 2 / 3.f, v + 2 / 3.f);
            }
        }
    }
    Discs discs;
    discs.resize(sums.size());
    for (size_t i = 0; i < sums.size(); ++i) {
        const Vec3 center = sums[i].center / sums[i].area, normal = normalized(sums[i].normal);
        discs.x[i] = center.x, discs.y[i] = center.y, discs.z[i] = center.z;
        discs.normalX[i] = normal.x, discs.normalY[i] = normal.y, discs.normalZ[i] = normal.z;
        discs.area[i] = sums[i].area;
    }
    return discs;
}

// Returns how much the discs occlude a point with this normal.
static float covered(const Discs& discs, Vec3 at, Vec3 n) {
#pragma clang fp reassociate(on)
    const size_t count = discs.x.size();
    const float *x = discs.x.data(), *y = discs.y.data(), *z = discs.z.data(), *area = discs.area.data();
    const float *normalX = discs.normalX.data(), *normalY = discs.normalY.data(), *normalZ = discs.normalZ.data();
    float sum = 0;
    for (size_t i = 0; i < count; ++i) {
        const float dx = x[i] - at.x, dy = y[i] - at.y, dz = z[i] - at.z;
        const float square = dx * dx + dy * dy + dz * dz + 1e-9f;
        const float near = 1 / std::sqrt(square);
        const float facing = (n.x * dx + n.y * dy + n.z * dz) * near;
        const float turned = std::abs(normalX[i] * dx + normalY[i] * dy + normalZ[i] * dz) * near;
        const float part =
            facing * (0.35f + 0.65f * turned) * area[i] / (3.14159265f * square + area[i]) * (1 - square / 0.45f);
        sum += facing > 0.08f && square < farthest * farthest ? part : 0;
    }
    return sum;
}

void AmbientOcclusion::bake(Model& model) {
    if (model.occlusion <= 0) return;
    std::vector<Matrix> places;
    placeJoints(model, {}, places);
    std::vector<Vec3> points, normals;
    for (const ModelVertex& vertex : model.vertices) {
        const Matrix& m = places[vertex.joint];
        const Vec3 n = unpackNormal(vertex.normal);
        points.push_back(m.point(vertex.at));
        normals.push_back(normalized(cross(m.y, m.z) * n.x + cross(m.z, m.x) * n.y + cross(m.x, m.y) * n.z));
    }
    const std::string_view shape(reinterpret_cast<const char*>(points.data()), points.size() * sizeof(Vec3));
    std::vector<uint8_t>& ao = _baked[std::hash<std::string_view>()(shape) ^ std::hash<float>()(model.occlusion)];
    if (ao.size() != points.size()) {
        static constexpr size_t portion = 128;  // points per parallel task
        ao.resize(points.size());
        const Discs discs = gatherDiscs(points, model.indexes);
        parallelFor((points.size() + portion - 1) / portion, [&](size_t part) {
            for (size_t i = part * portion; i < std::min(points.size(), (part + 1) * portion); ++i) {
                const float share = 1 - model.occlusion * covered(discs, points[i] + normals[i] * 0.012f, normals[i]);
                ao[i] = uint8_t(std::lround(clamp(share, 0.12f, 1.f) * 255));
            }
        });
    }
    for (size_t i = 0; i < points.size(); ++i) model.vertices[i].ao = ao[i];
}
