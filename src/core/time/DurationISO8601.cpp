#include "core/time/DurationISO8601.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "core/util/Numbers.h"

namespace {
struct Unit {
    char letter;
    uint16_t DurationISO8601::* count;
};
}  // namespace

static constexpr Unit units[] = {
    {'Y', &DurationISO8601::Years},   {'M', &DurationISO8601::Months}, {'W', &DurationISO8601::Weeks},
    {'D', &DurationISO8601::Days},    {'H', &DurationISO8601::Hours},  {'N', &DurationISO8601::Minutes},
    {'S', &DurationISO8601::Seconds},
};

std::string DurationISO8601::ToString() const {
    std::string text = "P";
    for (const Unit& unit : units) {
        if (this->*unit.count) text += std::to_string(this->*unit.count) + unit.letter;
    }
    return text == "P" ? "P0D" : text;
}

Result<DurationISO8601> DurationISO8601::Parse(std::string_view text) {
    if (text.find_first_not_of(" \t\r\n") == text.npos) return fail("Invalid duration string, string is empty");
    if (text[0] != 'P') return fail("Invalid duration string, missing initial 'P' identifier");
    DurationISO8601 duration;
    const char* const end = text.data() + text.size();
    for (const char* at = text.data() + 1; at != end; ++at) {
        const char* const digits = at;
        while (at != end && *at >= '0' && *at <= '9') ++at;
        if (at == digits) {
            return fail("Invalid duration string, encountered '{}' at index {} when expecting a digit", *at,
                        at - text.data());
        }
        const std::string_view number(digits, at - digits);
        if (at == end) {
            return fail("Invalid duration string, parsed a duration of '{}' but reached the end without a type",
                        number);
        }
        const auto unit = std::ranges::find(units, *at, &Unit::letter);
        if (unit == std::end(units)) {
            return fail("Invalid duration string, received an unexpected type delineation of '{}'", *at);
        }
        if (std::from_chars(digits, at, duration.*unit->count).ec != std::errc()) {
            return fail("Invalid duration string, '{}' is too large", number);
        }
    }
    return duration;
}

DurationISO8601 DurationISO8601::Infer(DateTime start, DateTime end) {
    const double days = std::max((end - start).TotalDays(), 0.0);
    const auto nearly = [](double count, double tolerance) { return std::abs(count - std::round(count)) <= tolerance; };
    const auto whole = [](double count) { return static_cast<uint16_t>(std::min(RoundHalfEven(count), 65535.0)); };
    const double years = days / 365.25, months = days / 30.437, weeks = days / 7;
    if (nearly(years, 0.002054)) return {.Years = whole(years)};
    if (nearly(months, 0.108783)) return {.Months = whole(months)};
    if (nearly(weeks, 0)) return {.Weeks = whole(weeks)};
    return {.Days = whole(days)};
}

DurationISO8601 DurationISO8601::FromData(uint64_t data00, uint64_t data01) {
    const auto part = [](uint64_t data, int index) { return static_cast<uint16_t>(data >> index * 16); };
    return {.Years = part(data00, 3),
            .Months = part(data00, 2),
            .Weeks = part(data00, 1),
            .Days = part(data00, 0),
            .Hours = part(data01, 2),
            .Minutes = part(data01, 1),
            .Seconds = part(data01, 0)};
}

bool DurationISO8601::fromJson(const Json& json) {
    const Result<DurationISO8601> duration = Parse(json.asText());
    if (duration) *this = *duration;
    return bool(duration);
}

// Returns the same day of another month, or the last day of that month if it is shorter.
static DateTime addMonths(DateTime date, int months) {
    const DateTime first = DateTime::Of(date.Year(), date.Month() + months, 1, 0, 0, 0, date.Kind());
    DateTime day = first + TimeSpan{(date.Day() - 1) * TicksPerDay};
    if (day.Month() != first.Month()) day = day - TimeSpan{day.Day() * TicksPerDay};
    return day + date.TimeOfDay();
}

static DateTime shift(DateTime date, const DurationISO8601& duration, int sign) {
    date = addMonths(addMonths(date, sign * duration.Years * 12), sign * duration.Months);
    const int64_t seconds = (duration.Weeks * 7 + duration.Days) * 86'400ll + duration.Hours * 3600ll +
                            duration.Minutes * 60ll + duration.Seconds;
    return date + TimeSpan{sign * seconds * TicksPerSecond};
}

DateTime operator+(DateTime date, const DurationISO8601& duration) { return shift(date, duration, 1); }
DateTime operator-(DateTime date, const DurationISO8601& duration) { return shift(date, duration, -1); }
