#include "engine/sound/curve.h"

float SoundCurve::at(float x) const {
    if (points.empty()) return 0;
    if (x <= points.front().x) return points.front().y;
    for (size_t i = 1; i < points.size(); ++i)
        if (x < points[i].x)
            return lerp(points[i - 1].y, points[i].y, (x - points[i - 1].x) / (points[i].x - points[i - 1].x));
    return points.back().y;
}

bool SoundCurve::fromJson(const Json& json) {
    points.clear();
    if (json.isNumber()) points.push_back({0, float(json.asReal())});
    for (const Json& point : json.items()) {
        const Vec2 next{float(point[0].asReal()), float(point[1].asReal())};
        if (point.size() != 2 || (!points.empty() && next.x <= points.back().x)) return false;
        points.push_back(next);
    }
    return !points.empty();
}
