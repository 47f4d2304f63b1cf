#pragma once
#include "core/time/TimeSpan.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// A date and time of day from the year 1 to 9999. Two dates are equal when they show the same time, whatever their
// kind. In files a date is a text like "2021-10-26T14:07:00.5Z".
class DateTime {
public:
    constexpr DateTime() = default;
    // `ticks` are counted from the first day of year 1. A time outside the years 1 to 9999 becomes the nearest one
    // within them.
    constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
        : _ticks(clamp<int64_t>(ticks, 0, MaxTicks)), _kind(kind) {}
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                       DateTimeKind kind = DateTimeKind::Utc);
    static DateTime FromUnixSeconds(int64_t seconds);

    constexpr int64_t Ticks() const { return _ticks; }
    constexpr DateTimeKind Kind() const { return _kind; }
    int64_t ToUnixSeconds() const;
    // These functions return the same moment in UTC or in the device's time zone. An unspecified time counts as UTC.
    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;

    int Year() const;
    int Month() const;
    int Day() const;
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    constexpr TimeSpan TimeOfDay() const { return {_ticks % TicksPerDay}; }

    // Reads a time from the beginning of a text, and removes it there. `form` says how it is written, such as
    // "dd/MM/yy". Two digits of a year mean this century. Returns false and changes nothing when the text has another
    // form or there is no such time.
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
