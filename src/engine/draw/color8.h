#pragma once
#include <cstdint>

#include "engine/math/math.h"

// A colour with 8 bits per channel, as used in vertices and pixels.
struct Color8 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color8() = default;
    constexpr Color8(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr Color8(const Color& c) : r(channel(c.r)), g(channel(c.g)), b(channel(c.b)), a(channel(c.a)) {}
    friend constexpr bool operator==(Color8, Color8) = default;

    constexpr Color8 withAlpha(uint8_t alpha) const { return {r, g, b, alpha}; }

private:
    static constexpr uint8_t channel(float share) { return uint8_t(clamp(share, 0.f, 1.f) * 255 + 0.5f); }
};
