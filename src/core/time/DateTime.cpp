#include "core/time/DateTime.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "outside/DeviceClock.h"

static constexpr int64_t secondsBefore1970 = DeviceClock::SecondsBefore1970;
static constexpr std::chrono::sys_days firstDay = std::chrono::year(1) / 1 / 1;  // the day from which ticks are counted

static std::chrono::year_month_day dateOf(int64_t ticks) { return firstDay + std::chrono::days(ticks / TicksPerDay); }

// Returns the offset of the device's time zone from UTC at the given time, in ticks. `local` means that the time is in
// the device's time zone instead of UTC.
static int64_t zoneTicks(int64_t ticks, bool local) {
    std::time_t seconds = ticks / TicksPerSecond - secondsBefore1970;
    std::tm parts;
    if (local) {
        gmtime_r(&seconds, &parts);
        parts.tm_isdst = -1;
        seconds = std::mktime(&parts);
    }
    localtime_r(&seconds, &parts);
    return parts.tm_gmtoff * TicksPerSecond;
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
    // Counts months from January of year 0, so that months beyond December carry over into the next years.
    const int months = clamp(year * 12 + month - 1, 0, 10'000 * 12);
    const std::chrono::sys_days first = std::chrono::year(months / 12) / (months % 12 + 1) / 1;
    const int64_t days = (first - firstDay).count() + day - 1;
    const int64_t seconds = days * 86'400 + hour * 3600 + minute * 60 + second;
    return DateTime(LimitTicks(__int128(seconds) * TicksPerSecond), kind);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    return DateTime(LimitTicks((__int128(seconds) + secondsBefore1970) * TicksPerSecond), DateTimeKind::Utc);
}

int64_t DateTime::ToUnixSeconds() const { return ToUniversalTime()._ticks / TicksPerSecond - secondsBefore1970; }

DateTime DateTime::ToUniversalTime() const {
    return DateTime(_kind == DateTimeKind::Local ? _ticks - zoneTicks(_ticks, true) : _ticks, DateTimeKind::Utc);
}

DateTime DateTime::ToLocalTime() const {
    if (_kind == DateTimeKind::Local) return *this;
    return DateTime(_ticks + zoneTicks(_ticks, false), DateTimeKind::Local);
}

int DateTime::Year() const { return int(dateOf(_ticks).year()); }
int DateTime::Month() const { return int(unsigned(dateOf(_ticks).month())); }
int DateTime::Day() const { return int(unsigned(dateOf(_ticks).day())); }

std::string DateTime::ToIsoText() const {
    std::string text =
        format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", Year(), Month(), Day(), Hour(), Minute(), Second());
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

bool DateTime::Take(std::string_view& text, std::string_view form, DateTime& time) {
    static constexpr std::string_view letters = "yMdHms";
    int parts[] = {1, 1, 1, 0, 0, 0};
    auto& [year, month, day, hour, minute, second] = parts;
    if (text.size() < form.size()) return false;
    for (size_t i = 0; i < form.size(); ++i) {
        const size_t part = letters.find(form[i]);
        if (part == letters.npos) {
            if (text[i] != form[i]) return false;
            continue;
        }
        if (text[i] < '0' || text[i] > '9') return false;
        const bool begins = i == 0 || form[i - 1] != form[i];
        parts[part] = (begins ? 0 : parts[part] * 10) + text[i] - '0';
    }
    if (form.find("yy") != form.npos && form.find("yyyy") == form.npos) year += 2000;
    const DateTime read = Of(year, month, day, hour, minute, second, DateTimeKind::Unspecified);
    if (read.Year() != year || read.Month() != month || read.Day() != day || read.Hour() != hour ||
        read.Minute() != minute || read.Second() != second) {
        return false;  // the date or time does not exist, such as 30 February
    }
    text.remove_prefix(form.size());
    time = read;
    return true;
}

bool DateTime::FromIsoText(std::string_view text, DateTime& time) {
    DateTime read;
    if (!Take(text, "yyyy-MM-ddTHH:mm:ss", read)) return false;
    int64_t ticks = read._ticks;
    if (text.starts_with('.')) {
        size_t digits = 1;
        for (int64_t unit = TicksPerSecond / 10; digits < text.size() && text[digits] >= '0' && text[digits] <= '9';
             ++digits) {
            ticks += (text[digits] - '0') * unit;
            unit /= 10;
        }
        if (digits == 1) return false;
        text.remove_prefix(digits);
    }
    if (text.empty()) {
        time = DateTime(ticks);
    } else if (text == "Z") {
        time = DateTime(ticks, DateTimeKind::Utc);
    } else {
        const bool ahead = text[0] == '+';
        if (!ahead && text[0] != '-') return false;
        text.remove_prefix(1);
        DateTime offset;
        if (!Take(text, "HH:mm", offset) || !text.empty()) return false;
        time = DateTime(ahead ? ticks - offset._ticks : ticks + offset._ticks, DateTimeKind::Utc).ToLocalTime();
    }
    return true;
}

bool DateTime::fromJson(const Json& json) { return json.isNull() || FromIsoText(json.asText(), *this); }
