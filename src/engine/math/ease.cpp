#include "engine/math/ease.h"

#include <cmath>

static float outBounce(float t) {
    static constexpr float steps = 2.75f, height = 7.5625f;
    if (t < 1 / steps) return height * t * t;
    if (t < 2 / steps) return height * (t - 1.5f / steps) * (t - 1.5f / steps) + 0.75f;
    if (t < 2.5f / steps) return height * (t - 2.25f / steps) * (t - 2.25f / steps) + 0.9375f;
    return height * (t - 2.625f / steps) * (t - 2.625f / steps) + 0.984375f;
}

static float elastic(float t, float period) {
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * float(M_PI) / period);
}

static float back(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

// Returns the value of an ease-in curve at `t` (0…1). `isHalf` means that it is one half of an ease-in-out curve.
static float speedUp(Ease kind, float t, bool isHalf) {
    switch (kind) {
        case Ease::InSine: return 1 - std::cos(t * float(M_PI) / 2);
        case Ease::InQuad: return t * t;
        case Ease::InCubic: return t * t * t;
        case Ease::InQuart: return t * t * t * t;
        case Ease::InQuint: return t * t * t * t * t;
        case Ease::InExpo: return std::exp2(10 * (t - 1));
        case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
        case Ease::InElastic: return t == 0 || t == 1 ? t : elastic(t, isHalf ? 0.45f : 0.3f);
        case Ease::InBack: return back(t, isHalf ? 1.70158f * 1.525f : 1.70158f);
        case Ease::InBounce: return 1 - outBounce(1 - t);
        default: return t;
    }
}

float ease(Ease ease, float share) {
    if (ease == Ease::Snap) return share > 0.5f;
    if (ease <= Ease::Linear || ease > Ease::InOutBounce) return share;
    const int place = int(ease) - int(Ease::InSine);
    const auto in = Ease(int(Ease::InSine) + place / 3 * 3);
    switch (place % 3) {
        case 0: return speedUp(in, share, false);
        case 1: return 1 - speedUp(in, 1 - share, false);
        default: return share < 0.5f ? speedUp(in, share * 2, true) / 2 : 1 - speedUp(in, 2 - share * 2, true) / 2;
    }
}
