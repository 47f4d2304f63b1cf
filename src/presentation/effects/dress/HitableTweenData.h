#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// Says how a thing looks when it is hit: it leans and wobbles, and a white glow fades from it.
struct HitableTweenData {
    Vec3 Offset;                                   // how far the thing leans, in degrees
    float Duration = 0;                            // seconds of each move: to one side, to the other, and back
    float Strength = 0;                            // how white the thing turns, from 0 to 1
    float FlashPause = 0;                          // the fewest seconds from one glow to the next
    float WobbleEndValue = 0, WobbleDuration = 0;  // how far the thing wobbles, and the seconds to get there
    int WobbleLoops = 0;                           // how often the thing wobbles there and back, at most
    std::string WobbleDeformString;                // the clip in content/models/ that shows the wobble
    FIELDS(Offset, Duration, Strength, FlashPause, WobbleEndValue, WobbleDuration, WobbleLoops, WobbleDeformString)
};
