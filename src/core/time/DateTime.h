#pragma once
#include "core/time/TimeSpan.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// A date and time of day from the year 1 to 9999. Two are equal when they show the same, whatever their kind. In files
// it is a text like "2021-10-26T14:07:00.5Z".
class DateTime {
public:
    constexpr DateTime() = default;
    // Ticks since the first day of year 1; what lies outside the years stops at their end.
    constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
        : _ticks(clamp<int64_t>(ticks, 0, MaxTicks)), _kind(kind) {}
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

    // Takes a time off the beginning of a text that is written like `form`: "dd/MM/yyyy HH:mm:ss". Two digits of a year
    // mean this century. False, and nothing else changed, when it is written otherwise or there is no such time.
    static bool Take(std::string_view& text, std::string_view form, DateTime& time);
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
    static constexpr int64_t MaxTicks = 3'652'059 * TicksPerDay - 1;  // the end of the year 9999
    int64_t _ticks = 0;
    DateTimeKind _kind = DateTimeKind::Unspecified;
};
