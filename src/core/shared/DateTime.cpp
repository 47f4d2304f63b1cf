#include "core/shared/DateTime.h"

#include <cstdlib>
#include <ctime>

#include "core/shared/Numbers.h"

// Days are counted from the first day of year 1, in the Gregorian calendar. Inside, years begin with March, so that the
// leap day is the last one.
struct Date {
    int year, month, day;
};
static constexpr int64_t unixEpoch = 719'162 * TicksPerDay;
static constexpr int daysBeforeMarch = 306;  // of year 0

static int64_t daysOf(int64_t year, int month, int day) {
    month -= 3;
    year += (month < 0 ? month - 11 : month) / 12;
    month = (month % 12 + 12) % 12;
    const int64_t leapDays = year / 4 - year / 100 + year / 400;
    return year * 365 + leapDays + (month * 153 + 2) / 5 + day - 1 - daysBeforeMarch;
}

static Date dateOf(int64_t ticks) {
    const int64_t day = ticks / TicksPerDay + daysBeforeMarch;
    const int64_t era = day / 146'097, inEra = day % 146'097;
    const int64_t yearOfEra = (inEra - inEra / 1460 + inEra / 36'524 - inEra / 146'096) / 365;
    const int inYear = int(inEra - (yearOfEra * 365 + yearOfEra / 4 - yearOfEra / 100));
    const int month = (inYear * 5 + 2) / 153;
    return {int(era * 400 + yearOfEra) + (month > 9), month < 10 ? month + 3 : month - 9,
            inYear - (month * 153 + 2) / 5 + 1};
}

// How far the device's zone is ahead of UTC at a time that is given in either.
static int64_t zoneTicks(int64_t ticks, bool local) {
    std::time_t seconds = (ticks - unixEpoch) / TicksPerSecond;
    std::tm parts;
    if (local) {
        gmtime_r(&seconds, &parts);
        parts.tm_isdst = -1;
        seconds = std::mktime(&parts);
    }
    localtime_r(&seconds, &parts);
    return parts.tm_gmtoff * TicksPerSecond;
}

TimeSpan TimeSpan::FromSeconds(double seconds) { return {Truncate<int64_t>(seconds * TicksPerSecond)}; }

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
    const int64_t seconds = daysOf(year, month, day) * 86'400 + hour * 3600 + minute * 60 + second;
    return DateTime(LimitTicks(__int128(seconds) * TicksPerSecond), kind);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    return DateTime(LimitTicks(__int128(seconds) * TicksPerSecond + unixEpoch), DateTimeKind::Utc);
}

int64_t DateTime::ToUnixSeconds() const {
    return ToUniversalTime()._ticks / TicksPerSecond - unixEpoch / TicksPerSecond;
}

DateTime DateTime::ToUniversalTime() const {
    return DateTime(_kind == DateTimeKind::Local ? _ticks - zoneTicks(_ticks, true) : _ticks, DateTimeKind::Utc);
}

DateTime DateTime::ToLocalTime() const {
    if (_kind == DateTimeKind::Local) return *this;
    return DateTime(_ticks + zoneTicks(_ticks, false), DateTimeKind::Local);
}

int DateTime::Year() const { return dateOf(_ticks).year; }
int DateTime::Month() const { return dateOf(_ticks).month; }
int DateTime::Day() const { return dateOf(_ticks).day; }

std::string DateTime::ToIsoText() const {
    const auto [year, month, day] = dateOf(_ticks);
    std::string text = format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", year, month, day, Hour(), Minute(), Second());
    if (const int64_t fraction = _ticks % TicksPerSecond) {
        text += format(".{:07}", fraction);
        text.erase(text.find_last_not_of('0') + 1);
    }
    if (_kind == DateTimeKind::Utc) text += 'Z';
    if (_kind == DateTimeKind::Local) {
        const int64_t minutes = zoneTicks(_ticks, true) / (60 * TicksPerSecond);
        text += format("{}{:02}:{:02}", minutes < 0 ? '-' : '+', std::abs(minutes) / 60, std::abs(minutes) % 60);
    }
    return text;
}

// Takes a number of so many digits off the text.
static bool takeDigits(std::string_view& text, int digits, int& number) {
    if (text.size() < size_t(digits)) return false;
    number = 0;
    for (int i = 0; i < digits; ++i) {
        if (text[i] < '0' || text[i] > '9') return false;
        number = number * 10 + text[i] - '0';
    }
    text.remove_prefix(digits);
    return true;
}

static bool take(std::string_view& text, char character) {
    if (!text.starts_with(character)) return false;
    text.remove_prefix(1);
    return true;
}

bool DateTime::FromIsoText(std::string_view text, DateTime& time) {
    int year, month, day, hour, minute, second;
    if (!takeDigits(text, 4, year) || !take(text, '-') || !takeDigits(text, 2, month) || !take(text, '-') ||
        !takeDigits(text, 2, day) || !take(text, 'T') || !takeDigits(text, 2, hour) || !take(text, ':') ||
        !takeDigits(text, 2, minute) || !take(text, ':') || !takeDigits(text, 2, second)) {
        return false;
    }
    const DateTime whole = Of(year, month, day, hour, minute, second, DateTimeKind::Unspecified);
    if (whole.Year() != year || whole.Month() != month || whole.Day() != day || whole.Hour() != hour ||
        whole.Minute() != minute || whole.Second() != second) {
        return false;  // there is no such day or time
    }
    int64_t ticks = whole._ticks;
    if (take(text, '.')) {
        int digit;
        if (!takeDigits(text, 1, digit)) return false;
        int64_t unit = TicksPerSecond;
        do ticks += digit * (unit /= 10);
        while (takeDigits(text, 1, digit));
    }
    if (text.empty()) {
        time = DateTime(ticks);
    } else if (text == "Z") {
        time = DateTime(ticks, DateTimeKind::Utc);
    } else {
        const int sign = text[0] == '-' ? -1 : 1;
        if (!take(text, '+') && !take(text, '-')) return false;
        if (!takeDigits(text, 2, hour) || !take(text, ':') || !takeDigits(text, 2, minute) || !text.empty())
            return false;
        time = DateTime(ticks - sign * (hour * 60 + minute) * 60 * TicksPerSecond, DateTimeKind::Utc).ToLocalTime();
    }
    return true;
}

bool DateTime::fromJson(const Json& json) { return json.isNull() || FromIsoText(json.asText(), *this); }
