#pragma once
#include "engine/math/math.h"

// The three parts of a nine-slice along one axis: where they begin and end, and which texels they show. Only the middle
// part is stretched.
struct NineSliceAxis {
    float at[4], texel[4];

    float start() const { return at[0]; }
    float end() const { return at[3]; }
    void cut(float share);  // keeps only this fraction of the length, from the start
};

// The length and the borders of a sprite along one axis, in canvas units.
struct NineSliceAxisSize {
    float length, lowBorder, highBorder;
};

// Fits a sprite between two positions along one axis. `texels` are the sprite's ends in the texture. `unit` is the size
// of a canvas unit, in the same unit as the positions. `margin` extends the sprite by that many texels at both ends.
NineSliceAxis stretch(const NineSliceAxisSize& sprite, Vec2 places, Vec2 texels, float unit, float margin);
