#include "engine/world/models/curve.h"

#include <algorithm>
#include <cmath>

std::vector<Vec3> roundCorners(const std::vector<Vec3>& line, float radius, int steps, bool closed) {
    const int count = int(line.size());
    if (radius <= 0 || count < 3) return line;
    std::vector<Vec3> result;
    for (int i = 0; i < count; ++i) {
        const Vec3 corner = line[i];
        if (!closed && (i == 0 || i == count - 1)) {
            result.push_back(corner);
            continue;
        }
        const Vec3 before = line[(i + count - 1) % count] - corner, after = line[(i + 1) % count] - corner;
        const float reach = std::min({radius, 0.49f * length(before), 0.49f * length(after)});
        const Vec3 from = corner + normalized(before) * reach, to = corner + normalized(after) * reach;
        for (int step = 0; step <= steps; ++step) {
            const float t = float(step) / steps;
            result.push_back(from * ((1 - t) * (1 - t)) + corner * (2 * t * (1 - t)) + to * (t * t));
        }
    }
    return result;
}

std::vector<Vec3> smoothLine(const std::vector<Vec3>& line, int steps, bool closed) {
    const int count = int(line.size());
    if (steps <= 1 || count < 3) return line;
    const auto point = [&](int i) { return closed ? line[(i + count) % count] : line[clamp(i, 0, count - 1)]; };
    std::vector<Vec3> result;
    const int spans = closed ? count : count - 1;
    for (int i = 0; i < spans; ++i) {
        const Vec3 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
        for (int step = 0; step < steps; ++step) {
            const float t = float(step) / steps;
            result.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
                0.5f);
        }
    }
    if (!closed) result.push_back(line.back());
    return result;
}

std::vector<Vec3> shrinkOutline(const std::vector<Vec3>& outline, float distance) {
    const size_t count = outline.size();
    std::vector<Vec3> result(count);
    for (size_t i = 0; i < count; ++i) {
        const Vec3 before = normalized(outline[i] - outline[(i + count - 1) % count]);
        const Vec3 after = normalized(outline[(i + 1) % count] - outline[i]);
        const Vec3 inwards = Vec3{-before.y, before.x, 0} + Vec3{-after.y, after.x, 0};
        // Sharp corners move further, so that both edges move by `distance`, but only up to a limit.
        result[i] = outline[i] + inwards * (distance / std::max(0.3f, dot(inwards, inwards) / 2));
    }
    return result;
}

float outlineArea(const std::vector<Vec3>& outline) {
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) area += cross(outline[i], outline[(i + 1) % outline.size()]).z;
    return area / 2;
}

static bool contains(Vec3 a, Vec3 b, Vec3 c, Vec3 p) {
    return cross(b - a, p - a).z >= 0 && cross(c - b, p - b).z >= 0 && cross(a - c, p - c).z >= 0;
}

std::vector<unsigned> triangulate(const std::vector<Vec3>& outline) {
    std::vector<unsigned> rest(outline.size()), triangles;
    for (size_t i = 0; i < rest.size(); ++i) rest[i] = unsigned(i);
    // Ear clipping: each step cuts off the corner whose triangle is closest to equilateral and contains no other point.
    // A self-intersecting outline may have no such corner; then the first corner is cut off.
    while (rest.size() > 2) {
        const size_t count = rest.size();
        size_t best = 0;
        float bestShape = -1;
        for (size_t i = 0; i < count; ++i) {
            const unsigned before = rest[(i + count - 1) % count], here = rest[i], after = rest[(i + 1) % count];
            const Vec3 a = outline[before], b = outline[here], c = outline[after];
            const float area = cross(b - a, c - a).z;
            const float shape = area / (dot(b - a, b - a) + dot(c - b, c - b) + dot(a - c, a - c) + 1e-12f);
            if (shape <= bestShape || area <= 0) continue;
            const bool free = std::none_of(rest.begin(), rest.end(), [&](unsigned other) {
                return other != before && other != here && other != after && contains(a, b, c, outline[other]);
            });
            if (free) best = i, bestShape = shape;
        }
        triangles.insert(triangles.end(), {rest[(best + count - 1) % count], rest[best], rest[(best + 1) % count]});
        rest.erase(rest.begin() + long(best));
    }
    return triangles;
}
