#include "engine/draw/nine_slice.h"

#include <cmath>

void NineSliceAxis::cut(float share) {
    const float last = lerp(at[0], at[3], clamp(share, 0.f, 1.f));
    for (int i = 1; i < 4; ++i) {
        if (at[i] <= last) continue;
        texel[i] = lerp(texel[i - 1], texel[i], (last - at[i - 1]) / (at[i] - at[i - 1]));
        at[i] = last;
    }
}

NineSliceAxis stretch(const NineSliceAxisSize& sprite, Vec2 places, Vec2 texels, float unit, float margin) {
    const float room = places.y - places.x, borders = (sprite.lowBorder + sprite.highBorder) * unit;
    const float border = borders > room ? unit * room / borders : unit;  // borders shrink only if they do not fit
    const float low = sprite.lowBorder / sprite.length, high = sprite.highBorder / sprite.length;
    NineSliceAxis axis{
        {places.x, places.x + sprite.lowBorder * border, places.y - sprite.highBorder * border, places.y},
        {texels.x, lerp(texels.x, texels.y, low), lerp(texels.y, texels.x, high), texels.y}};

    const float direction = texels.y > texels.x ? 1 : -1;
    const float texel = (borders > 0 ? sprite.length * unit : room) / std::abs(texels.y - texels.x);
    if (margin > 0) {
        axis.at[0] -= texel * margin;
        axis.at[3] += texel * margin;
        axis.texel[0] -= direction * margin;
        axis.texel[3] += direction * margin;
    } else if (borders == 0 && texel > 1) {
        // Keeps the edge of an enlarged image from blending with the transparent texel beside it.
        const float inset = (0.5f - 0.5f / texel) * direction;
        axis.texel[0] = axis.texel[1] = texels.x + inset;
        axis.texel[2] = axis.texel[3] = texels.y - inset;
    }
    return axis;
}
