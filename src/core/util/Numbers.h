#pragma once
#include <cstdint>

// Whole numbers from real ones. What lies beyond the range gives its end and NaN gives 0, where a plain cast could give
// anything.

template <class Whole>
constexpr Whole Truncate(double number) {
    constexpr double end = 2.0 * (Whole(1) << (sizeof(Whole) * 8 - 2));
    if (number != number) return 0;
    if (number >= end) return static_cast<Whole>(~(Whole(1) << (sizeof(Whole) * 8 - 1)));
    if (number <= -end) return static_cast<Whole>(Whole(1) << (sizeof(Whole) * 8 - 1));
    return static_cast<Whole>(number);
}

// 2.5 gives 2, 3.5 gives 4.
inline double RoundHalfEven(double number) { return __builtin_nearbyint(number); }
