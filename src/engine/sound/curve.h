#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

// A piecewise linear curve, for example over time. Files contain a constant, such as 5, or a list of points, such as
// [[0, 5], [0.2, 1]]. The value is constant before the first point and after the last one.
struct SoundCurve {
    std::vector<Vec2> points;

    bool isEmpty() const { return points.empty(); }
    float at(float x) const;

    Json toJson() const { return ::toJson(points); }
    bool fromJson(const Json& json);
};
