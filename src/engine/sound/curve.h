#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

// A value that follows another one, such as time. In files 5, or [[0, 5], [0.2, 1]]: straight lines between points,
// level before and after them.
struct SoundCurve {
    std::vector<Vec2> points;

    bool isEmpty() const { return points.empty(); }
    float at(float x) const;

    Json toJson() const { return ::toJson(points); }
    bool fromJson(const Json& json);
};
