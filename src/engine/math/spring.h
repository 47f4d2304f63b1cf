#pragma once
#include <cmath>

// Returns how far a critically damped spring moves in `seconds` towards a target at this distance. Starting at rest, it
// covers about 60 % of the distance in `time` seconds, and never overshoots. Pass the same `velocity` to the next call.
inline float spring(float distance, float& velocity, float time, float seconds) {
    const float pull = 2 / time, fade = std::exp(-pull * seconds), drive = velocity - pull * distance;
    velocity = (velocity - pull * drive * seconds) * fade;
    return distance + (drive * seconds - distance) * fade;
}
