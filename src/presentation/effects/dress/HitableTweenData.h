#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// Defines how a level object reacts to a hit: it wobbles and flashes white, and obstacles also lean.
struct HitableTweenData {
    Vec3 Offset;           // how far an obstacle leans, in degrees
    float Duration = 0;    // seconds for each of three moves: to one side, to the other, and back
    float Strength = 0;    // strength of the white flash, from 0 to 1
    float FlashPause = 0;  // minimum seconds between two flashes
    float WobbleEndValue = 0, WobbleDuration = 0;  // wobble amplitude, and the seconds to reach it
    int WobbleLoops = 0;                           // maximum number of wobbles back and forth
    std::string WobbleDeformString;                // the wobble's clip in content/models/
    FIELDS(Offset, Duration, Strength, FlashPause, WobbleEndValue, WobbleDuration, WobbleLoops, WobbleDeformString)
};
