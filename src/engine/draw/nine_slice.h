#pragma once
#include "engine/math/math.h"

// The three parts of a nine-slice along one axis: where they begin and end, and which texels they show. Only the middle
// part is stretched.
struct NineSliceAxis {
    float at[4], texel[4];

    float start() const { return at[0]; }
    float end() const { return at[3]; }
    void cut(float share);  // keeps only this share of the length
};

// The length and the borders of a sprite along one axis, in canvas units.
struct NineSliceAxisSize {
    float length, lowBorder, highBorder;
};

// Lays a sprite between two places. `texels` are its ends in the texture; `unit` is the size of a canvas unit, measured
// like the places. The sprite shows `margin` more texels at both ends.
NineSliceAxis stretch(const NineSliceAxisSize& sprite, Vec2 places, Vec2 texels, float unit, float margin);
