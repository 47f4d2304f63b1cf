#pragma once
#include <cstdint>

// Converts a floating-point number to an integer, rounding towards zero. Clamps it to the integer's range, and returns
// 0 for NaN. A plain cast would be undefined behaviour in these cases.

template <class Whole>
constexpr Whole Truncate(double number) {
    constexpr double end = 2.0 * (Whole(1) << (sizeof(Whole) * 8 - 2));
    if (number != number) return 0;
    if (number >= end) return static_cast<Whole>(~(Whole(1) << (sizeof(Whole) * 8 - 1)));
    if (number <= -end) return static_cast<Whole>(Whole(1) << (sizeof(Whole) * 8 - 1));
    return static_cast<Whole>(number);
}

// Rounds to the nearest whole number, and halves to the even one: 2.5 gives 2, 3.5 gives 4.
inline double RoundHalfEven(double number) { return __builtin_nearbyint(number); }
