#pragma once
#include "engine/math/math.h"

// FadeScreenInEvent turns the whole screen to a colour, and FadeScreenOutEvent brings the picture back.
struct FadeScreenInEvent {
    float Duration = 0;
    ::Color Color;
};
struct FadeScreenOutEvent {
    float Delay = 0, Duration = 0;
    ::Color Color;
};
