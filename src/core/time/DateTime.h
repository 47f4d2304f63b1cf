#pragma once
#include "core/time/TimeSpan.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// A date and time in the years 1 to 9999. Comparisons ignore the kind: two dates are equal if they show the same time.
// Serialised as ISO 8601 text, such as "2021-10-26T14:07:00.5Z".
class DateTime {
public:
    constexpr DateTime() = default;
    // `ticks` are units of 100 ns since the start of year 1, and are clamped to the years 1 to 9999.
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

    // Parses a time at the start of `text`, and removes it from there. `form` is the format, such as "dd/MM/yy";
    // two-digit years mean 2000 to 2099. Returns false and changes nothing if the text does not match the format or the
    // time does not exist.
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
