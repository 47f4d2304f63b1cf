#include "engine/sound/curve.h"

#include <cmath>

float SoundCurve::at(float x) const {
    if (points.empty()) return 0;
    if (x <= points.front().x) return points.front().y;
    for (size_t i = 1; i < points.size(); ++i)
        if (x < points[i].x)
            return lerp(points[i - 1].y, points[i].y, (x - points[i - 1].x) / (points[i].x - points[i - 1].x));
    return points.back().y;
}

bool SoundCurve::fromJson(const Json& json) {
    std::vector<Vec2> read;
    if (json.isNumber()) read.push_back({0, float(json.asReal())});
    for (const Json& point : json.items()) {
        read.push_back({float(point[0].asReal()), float(point[1].asReal())});
        if (point.size() != 2 || (read.size() > 1 && read.back().x <= read[read.size() - 2].x)) return false;
    }
    for (const Vec2& point : read)
        if (!std::isfinite(point.x) || !std::isfinite(point.y)) return false;
    if (!read.empty()) points = std::move(read);
    return !points.empty();
}
