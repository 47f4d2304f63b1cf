#pragma once
#include <cmath>

// A spring that does not swing draws it over a distance; `time` is about how long that takes. It answers how
// far it gets in these seconds.
inline float spring(float distance, float& velocity, float time, float seconds) {
    const float pull = 2 / time, fade = std::exp(-pull * seconds), drive = velocity - pull * distance;
    velocity = (velocity - pull * drive * seconds) * fade;
    return distance + (drive * seconds - distance) * fade;
}
