#include "engine/draw/stretch.h"

#include <cmath>

void StretchedSide::cut(float share) {
    const float last = lerp(at[0], at[3], clamp(share, 0.f, 1.f));
    for (int i = 1; i < 4; ++i) {
        if (at[i] <= last) continue;
        pixel[i] = lerp(pixel[i - 1], pixel[i], (last - at[i - 1]) / (at[i] - at[i - 1]));
        at[i] = last;
    }
}

StretchedSide stretch(const SpriteSide& sprite, Vec2 places, Vec2 pixels, float unit, float margin) {
    const float room = places.y - places.x, borders = (sprite.lowBorder + sprite.highBorder) * unit;
    const float border = borders > room ? unit * room / borders : unit;  // borders shrink only where they have no room
    const float low = sprite.lowBorder / sprite.length, high = sprite.highBorder / sprite.length;
    StretchedSide side{
        {places.x, places.x + sprite.lowBorder * border, places.y - sprite.highBorder * border, places.y},
        {pixels.x, lerp(pixels.x, pixels.y, low), lerp(pixels.y, pixels.x, high), pixels.y}};

    const float direction = pixels.y > pixels.x ? 1 : -1;
    const float pixel = (borders > 0 ? sprite.length * unit : room) / std::abs(pixels.y - pixels.x);
    if (margin > 0) {
        side.at[0] -= pixel * margin;
        side.at[3] += pixel * margin;
        side.pixel[0] -= direction * margin;
        side.pixel[3] += direction * margin;
    } else if (borders == 0 && pixel > 1) {
        // When the picture is enlarged, its edge would fade into the clear pixel beside it.
        const float inset = (0.5f - 0.5f / pixel) * direction;
        side.pixel[0] = side.pixel[1] = pixels.x + inset;
        side.pixel[2] = side.pixel[3] = pixels.y - inset;
    }
    return side;
}
