#pragma once
#include "engine/math/math.h"

namespace Mathd {
// Unlike the engine's lerp, this one clamps `share` to 0…1.
constexpr double Lerp(double from, double to, float share) { return from + (to - from) * clamp(share, 0.f, 1.f); }
}  // namespace Mathd
