#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// How something looks that is hit: it leans, turns white for a moment and wobbles.
struct HitableTweenData {
    Vec3 Offset;                                   // degrees that it leans by
    float Duration = 0;                            // seconds of that
    float Strength = 0;                            // how white it turns, from 0 to 1
    float WobbleEndValue = 0, WobbleDuration = 0;  // how far, and the seconds to get there
    int WobbleLoops = 0;                           // there and back
    std::string WobbleDeformString;                // the clip in content/models/ that it wobbles by
    FIELDS(Offset, Duration, Strength, WobbleEndValue, WobbleDuration, WobbleLoops, WobbleDeformString)
};
