#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

// A value that depends on another one, such as time. A file writes 5, or [[0, 5], [0.2, 1]]: straight lines between
// these points, and level before and after them.
struct SoundCurve {
    std::vector<Vec2> points;

    bool isEmpty() const { return points.empty(); }
    float at(float x) const;

    Json toJson() const { return ::toJson(points); }
    bool fromJson(const Json& json);
};
