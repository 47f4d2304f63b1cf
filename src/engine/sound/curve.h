#pragma once
#include <vector>

#include "engine/math.h"

// A value that follows another one, such as time: straight lines between points, level before and after them.
struct SoundCurve {
    std::vector<Vec2> points;

    bool isEmpty() const { return points.empty(); }
    float at(float x) const {
        if (points.empty()) return 0;
        if (x <= points.front().x) return points.front().y;
        for (size_t i = 1; i < points.size(); ++i)
            if (x < points[i].x)
                return lerp(points[i - 1].y, points[i].y, (x - points[i - 1].x) / (points[i].x - points[i - 1].x));
        return points.back().y;
    }
};
