#pragma once
#include <compare>

#include "core/util/Numbers.h"

// A tick is 100 ns. The game clock counts in ticks; many durations are in seconds instead, as a double.

inline constexpr int64_t TicksPerSecond = 10'000'000;
inline constexpr int64_t TicksPerDay = 86'400 * TicksPerSecond;

constexpr double TicksToSeconds(int64_t ticks) { return double(ticks) / TicksPerSecond; }
constexpr double TicksToMilliseconds(int64_t ticks) { return double(ticks) / 10'000; }
template <class Number>
constexpr int64_t SecondsToTicks(Number seconds) {
    // A float is multiplied in single precision, so that 0.7f gives 7,000,000 and not 6,999,999.
    return Truncate<int64_t>(seconds * TicksPerSecond);
}
constexpr int64_t HoursToTicks(double hours) { return SecondsToTicks(hours * 3600); }
constexpr int64_t HoursToSeconds(double hours) { return Truncate<int64_t>(hours * 3600); }
constexpr double SecondsToHours(double seconds) { return seconds / 3600; }
constexpr double SecondsToMins(double seconds) { return seconds / 60; }

// Clamps a calculated number of ticks to the range of int64_t.
constexpr int64_t LimitTicks(__int128 ticks) {
    return ticks < INT64_MIN ? INT64_MIN : ticks > INT64_MAX ? INT64_MAX : static_cast<int64_t>(ticks);
}

struct TimeSpan {
    int64_t Ticks = 0;

    static constexpr TimeSpan FromSeconds(double seconds) { return {SecondsToTicks(seconds)}; }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    constexpr double TotalSeconds() const { return TicksToSeconds(Ticks); }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }

    // The components of the duration: for 3 days, 2 hours and 5 minutes, Hours() returns 2.
    constexpr int Days() const { return int(Ticks / TicksPerDay); }
    constexpr int Hours() const { return int(Ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return int(Ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return int(Ticks / TicksPerSecond % 60); }

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {LimitTicks(__int128(a.Ticks) + b.Ticks)}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {LimitTicks(__int128(a.Ticks) - b.Ticks)}; }
};
