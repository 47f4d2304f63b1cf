#pragma once
#include <cmath>

// A spring draws a thing over a distance, without swinging past the end. Returns how far the thing gets in these
// seconds. `velocity` is the thing's own, for the next call too; `time` is about how long the whole way takes.
inline float spring(float distance, float& velocity, float time, float seconds) {
    const float pull = 2 / time, fade = std::exp(-pull * seconds), drive = velocity - pull * distance;
    velocity = (velocity - pull * drive * seconds) * fade;
    return distance + (drive * seconds - distance) * fade;
}
