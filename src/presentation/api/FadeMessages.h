#pragma once
#include "engine/math/math.h"

// The whole screen turns to a colour, or comes back from it.
struct FadeScreenInEvent {
    float Duration = 0;
    ::Color Color;
};
struct FadeScreenOutEvent {
    float Delay = 0, Duration = 0;
    ::Color Color;
};
