#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// Says how a thing looks when it is hit: it leans and wobbles, and a white glow fades from it.
struct HitableTweenData {
    Vec3 Offset;                                   // degrees that it leans by
    float Duration = 0;                            // seconds of each move: to one side, to the other, and back
    float Strength = 0;                            // how white it turns, from 0 to 1
    float FlashPause = 0;                          // seconds from one glow to the next, however often it is hit
    float WobbleEndValue = 0, WobbleDuration = 0;  // how far it wobbles, and the seconds to get there
    int WobbleLoops = 0;                           // how often it wobbles there and back, at most
    std::string WobbleDeformString;                // the clip in content/models/ that it wobbles by
    FIELDS(Offset, Duration, Strength, FlashPause, WobbleEndValue, WobbleDuration, WobbleLoops, WobbleDeformString)
};
