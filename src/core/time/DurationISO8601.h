#pragma once
#include "core/time/DateTime.h"
#include "engine/base/result.h"

// A calendar duration: adding one month to the 5th gives the 5th of the next month. Units are not normalised, so 90
// minutes stay 90 minutes. The text form is like ISO 8601, but minutes are "N" and there is no "T": "P1M90N".
struct DurationISO8601 {
    uint16_t Years = 0, Months = 0, Weeks = 0, Days = 0, Hours = 0, Minutes = 0, Seconds = 0;

    std::string ToString() const;
    static Result<DurationISO8601> Parse(std::string_view text);
    // Infers the duration between two dates: whole years if they fit, else months, else weeks, else days.
    static DurationISO8601 Infer(DateTime start, DateTime end);

    // Saves store the duration as these two numbers, with 16 bits per unit.
    uint64_t Data00() const { return uint64_t(Years) << 48 | uint64_t(Months) << 32 | uint64_t(Weeks) << 16 | Days; }
    uint64_t Data01() const { return uint64_t(Hours) << 32 | uint64_t(Minutes) << 16 | Seconds; }
    static DurationISO8601 FromData(uint64_t data00, uint64_t data01);

    Json toJson() const { return ToString(); }
    bool fromJson(const Json& json);

    friend constexpr bool operator==(const DurationISO8601&, const DurationISO8601&) = default;
    friend DateTime operator+(DateTime date, const DurationISO8601& duration);
    friend DateTime operator-(DateTime date, const DurationISO8601& duration);
};
