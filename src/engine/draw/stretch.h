#pragma once
#include "engine/math/math.h"

// The three parts of a picture along one side: where they begin and end, and which pixels of a texture they show. Only
// the middle part is stretched.
struct StretchedSide {
    float at[4], pixel[4];

    float start() const { return at[0]; }
    float end() const { return at[3]; }
    void cut(float share);  // keeps only this share of the length
};

// The length and the borders of a sprite along one side, in canvas units.
struct SpriteSide {
    float length, lowBorder, highBorder;
};

// Lays a sprite between two places. `pixels` are its ends in the texture; `unit` is the size of a canvas unit, measured
// like the places. The sprite shows `margin` more pixels at both ends.
StretchedSide stretch(const SpriteSide& sprite, Vec2 places, Vec2 pixels, float unit, float margin);
