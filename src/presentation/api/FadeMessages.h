#pragma once
#include "engine/math/math.h"

// FadeScreenInEvent fades the screen to a colour. FadeScreenOutEvent fills the screen with a colour at once, then fades
// it out.
struct FadeScreenInEvent {
    float Duration = 0;
    ::Color Color;
};
struct FadeScreenOutEvent {
    float Delay = 0, Duration = 0;
    ::Color Color;
};
