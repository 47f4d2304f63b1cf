#pragma once
#include <cmath>

// Returns how far a critically damped spring moves a thing towards a place at this distance, in `seconds`. A thing that
// starts at rest covers about 60 % of the way in `time` seconds, and never swings past the end. Keep its `velocity` for
// the next call.
inline float spring(float distance, float& velocity, float time, float seconds) {
    const float pull = 2 / time, fade = std::exp(-pull * seconds), drive = velocity - pull * distance;
    velocity = (velocity - pull * drive * seconds) * fade;
    return distance + (drive * seconds - distance) * fade;
}
