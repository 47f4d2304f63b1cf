#pragma once
#include <cstdint>

// Converts real numbers to whole ones. A number beyond the range gives the end of the range, and NaN gives 0; a plain
// cast could give anything.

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
