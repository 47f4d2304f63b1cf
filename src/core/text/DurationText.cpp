#include "core/text/DurationText.h"

#include <algorithm>
#include <cmath>

#include "core/text/NumberAndTimeSymbols.h"

using Options = TimeFormatOptions;

static constexpr int64_t minute = 60, hour = 3600, day = 86'400, week = 7 * day, year = 52 * week;

namespace {
// A duration split into units, and which of them are shown.
struct Parts {
    enum Unit { Years, Weeks, Days, Hours, Minutes, Seconds, Count };
    int64_t values[Count] = {};
    bool shown[Count] = {};

    // Adds one to this unit, and sets all smaller units to 0.
    void ceilTo(Unit unit) {
        ++values[unit];
        std::fill(values + unit + 1, values + Count, 0);
    }
    void carry() {
        static constexpr int64_t full[Count] = {0, 52, 7, 24, 60, 60};
        for (int unit = Seconds; unit > Years; --unit) {
            values[unit - 1] += values[unit] / full[unit];
            values[unit] %= full[unit];
        }
    }
    int firstShown() const { return int(std::find(shown, shown + Count, true) - shown); }
    void hideFrom(int unit) {
        if (unit < Count) std::fill(shown + unit, shown + Count, false);
    }
};
}  // namespace

static int64_t divide(int64_t amount, int64_t unit, bool up) {
    const double units = double(amount) / unit;
    return int64_t(up ? std::ceil(units) : std::floor(units));
}

static Parts partsOf(int64_t total, int64_t wholeHours, Options options, bool roundUp, bool daysMax) {
    Parts parts;
    auto& [years, weeks, days, hours, minutes, seconds] = parts.values;
    int64_t rest = total;
    if (!daysMax) {
        years = rest / year;
        weeks = rest % year / week;
        rest = rest % year % week;
    }
    roundUp = roundUp && total > minute;
    days = divide(rest, day, roundUp && wholeHours >= 23);
    hours = divide(rest - days * day, hour, roundUp && wholeHours > 10);
    rest -= days * day + hours * hour;
    minutes = divide(rest, minute, roundUp);
    seconds = rest - minutes * minute;
    if (minutes == 60) {
        minutes = 0;
        ++hours;
    }
    // Rounding up a unit can make the smaller ones negative.
    for (int64_t& value : parts.values) value = std::max<int64_t>(value, 0);

    static constexpr struct {
        Options option;
        Parts::Unit unit;
    } coarser[] = {{Options::WeeksOnlyIfBelow1Year, Parts::Years},
                   {Options::DaysOnlyIfBelow1Week, Parts::Weeks},
                   {Options::HoursOnlyIfBelow1Day, Parts::Days},
                   {Options::MinutesOnlyIfBelow1Hour, Parts::Hours}};
    for (const auto& [option, unit] : coarser) {
        if (!Contains(options, option) || !parts.values[unit]) continue;
        parts.ceilTo(unit);
        parts.carry();
        break;
    }
    return parts;
}

static void choose(Parts& parts, int64_t total, int64_t wholeHours, Options options) {
    bool begun = Contains(options, Options::ForceShowAllTimeSections);
    for (int unit = 0; unit < Parts::Count; ++unit) {
        parts.shown[unit] = begun || parts.values[unit];
        if (Contains(options, Options::ZeroedSequentialNumbersAreOkay)) begun |= parts.shown[unit];
    }
    if (Contains(options, Options::NoSeconds)) {
        parts.shown[Parts::Minutes] = true;
        parts.shown[Parts::Seconds] = false;
    }
    const bool low = Contains(options, Options::LowPrecision);
    if ((low || Contains(options, Options::MostSignificantNumberOnly)) && total > minute) {
        parts.hideFrom(low && wholeHours < 10 ? Parts::Seconds : parts.firstShown() + 1);
    } else if (Contains(options, Options::SequentialNumbersOnly)) {
        int unit = parts.firstShown();
        while (unit < Parts::Count && parts.shown[unit]) ++unit;
        parts.hideFrom(unit);
    }
}

std::string GetFormattedTimeFromSeconds(float time, Options options, int maxNumberOfUnits, bool roundUp, bool daysMax) {
    if (ForceShowUnformattedTime) {
        options = Options::ZeroedSequentialNumbersAreOkay;
        maxNumberOfUnits = Parts::Count;
        roundUp = daysMax = false;
    }
    int64_t total = std::max(Truncate<int32_t>(time), 1);
    const int64_t wholeHours = total / hour;
    if (Contains(options, Options::NoSeconds)) total = (total + minute - 1) / minute * minute;

    Parts parts = partsOf(total, wholeHours, options, roundUp, daysMax);
    choose(parts, total, wholeHours, options);
    std::string text;
    for (int unit = 0; unit < Parts::Count && maxNumberOfUnits > 0; ++unit) {
        if (!parts.shown[unit]) continue;
        if (!text.empty()) text += ' ';
        text += std::to_string(parts.values[unit]) + PlayersSymbols->TimeUnits[unit];
        --maxNumberOfUnits;
    }
    return text;
}

std::string CountdownText(double seconds) {
    const int units = seconds < 100 * day ? 2 : 1;
    // Rounds up, like CountdownLabel. Converts to float first, so that a tiny rounding error does not add a whole
    // second.
    return GetFormattedTimeFromSeconds(std::ceil(float(seconds)), Options::SequentialNumbersOnly, units, false, true);
}

// Only letters directly after a digit are units.
std::string UnitsForPlayers(std::string text) {
    for (size_t at = text.size(); at-- > 1;) {
        if (text[at - 1] < '0' || text[at - 1] > '9') continue;
        const size_t unit = std::string_view("ywdhms").find(text[at]);
        if (unit != text.npos) text.replace(at, 1, PlayersSymbols->TimeUnits[unit]);
    }
    return text;
}

std::string GetFormattedTimeFromTicks(int64_t ticks, Options options, int maxNumberOfUnits, bool roundUp,
                                      bool daysMax) {
    return GetFormattedTimeFromSeconds(float(TicksToSeconds(ticks)), options, maxNumberOfUnits, roundUp, daysMax);
}

std::string ToTimeString(TimeSpan duration, int hierarchyCount) {
    const int values[] = {duration.Days(), duration.Hours(), duration.Minutes(), duration.Seconds()};
    int unit = hierarchyCount > 1 ? 2 : 3;  // below a minute, two units are "00m 07s", one is "07s"
    for (int i = 2; i >= 0; --i) {
        if (values[i]) unit = i;
    }
    std::string text;
    for (const int end = std::min(unit + std::max(hierarchyCount, 1), 4); unit < end; ++unit) {
        if (!text.empty()) text += ' ';
        text += format("{:02}{}", values[unit], "dhms"[unit]);
    }
    return text;
}

std::string TimeToDynamicString(TimeSpan duration) {
    if (duration.Days()) return TimeToDisplayString(duration);
    return ToTimeString(duration, duration.TotalMinutes() < 1 ? 1 : 2);
}

std::string TimeToDisplayString(TimeSpan duration) {
    if (duration.Days()) return format("{:2}D {:2}H", duration.Days(), duration.Hours());
    return format("{:2}:{:2}H", duration.Hours(), duration.Minutes());
}

int64_t ConvertTimeToSeconds(std::string_view text) {
    static constexpr struct {
        char name;
        int64_t seconds;
    } units[] = {{'d', day}, {'h', hour}, {'m', minute}, {'s', 1}};
    int64_t sum = 0;
    for (const auto& [name, seconds] : units) {
        text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
        const size_t end = std::min(text.find_first_not_of("0123456789"), text.size());
        if (end == 0 || end == text.size() || text[end] != name) continue;
        int64_t amount = 0;
        for (char digit : text.substr(0, end)) amount = std::min<int64_t>(amount * 10 + (digit - '0'), INT32_MAX);
        sum += amount * seconds;
        text.remove_prefix(end + 1);
    }
    return sum;
}
