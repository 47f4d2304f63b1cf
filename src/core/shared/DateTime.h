#pragma once
#include "engine/fields.h"

// Durations and dates that saves, servers and calendars hold: ticks of 100 ns. What only passes in the game is seconds
// in a double.

inline constexpr int64_t TicksPerSecond = 10'000'000;
inline constexpr int64_t TicksPerDay = 86'400 * TicksPerSecond;

// A sum or difference of ticks; one that is too large stops at the end of the range.
constexpr int64_t LimitTicks(__int128 ticks) {
    return ticks < INT64_MIN ? INT64_MIN : ticks > INT64_MAX ? INT64_MAX : static_cast<int64_t>(ticks);
}

struct TimeSpan {
    int64_t Ticks = 0;

    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    constexpr double TotalSeconds() const { return double(Ticks) / TicksPerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }

    // The parts of "3 days, 2 hours, 5 minutes, 1 second".
    constexpr int Days() const { return int(Ticks / TicksPerDay); }
    constexpr int Hours() const { return int(Ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return int(Ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return int(Ticks / TicksPerSecond % 60); }

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {LimitTicks(__int128(a.Ticks) + b.Ticks)}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {LimitTicks(__int128(a.Ticks) - b.Ticks)}; }
};

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// A date and time of day from the year 1 to 9999. Two are equal when they show the same, whatever their kind. In files
// it is a text like "2021-10-26T14:07:00.5Z".
class DateTime {
public:
    constexpr DateTime() = default;
    // Ticks since the first day of year 1; what lies outside the years stops at their end.
    constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
        : _ticks(ticks < 0          ? 0
                 : ticks > MaxTicks ? MaxTicks
                                    : ticks),
          _kind(kind) {}
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                       DateTimeKind kind = DateTimeKind::Utc);
    static DateTime FromUnixSeconds(int64_t seconds);

    constexpr int64_t Ticks() const { return _ticks; }
    constexpr DateTimeKind Kind() const { return _kind; }
    int64_t ToUnixSeconds() const;
    // In UTC, and in the device's time zone. An unspecified time counts as UTC.
    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;

    int Year() const;
    int Month() const;
    int Day() const;
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    constexpr TimeSpan TimeOfDay() const { return {_ticks % TicksPerDay}; }

    std::string ToIsoText() const;
    static bool FromIsoText(std::string_view text, DateTime& time);
    Json toJson() const { return ToIsoText(); }
    bool fromJson(const Json& json);

    friend constexpr bool operator==(DateTime a, DateTime b) { return a._ticks == b._ticks; }
    friend constexpr auto operator<=>(DateTime a, DateTime b) { return a._ticks <=> b._ticks; }
    friend constexpr DateTime operator+(DateTime a, TimeSpan b) {
        return DateTime(LimitTicks(__int128(a._ticks) + b.Ticks), a._kind);
    }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) {
        return DateTime(LimitTicks(__int128(a._ticks) - b.Ticks), a._kind);
    }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a._ticks - b._ticks}; }

private:
    static constexpr int64_t MaxTicks = 3'652'059 * TicksPerDay - 1;
    int64_t _ticks = 0;
    DateTimeKind _kind = DateTimeKind::Unspecified;
};
