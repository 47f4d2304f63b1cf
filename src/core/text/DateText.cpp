#include "core/text/DateText.h"

#include "engine/base/log.h"

std::string ToExactTimeString(DateTime time) {
    return format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", time.Day(), time.Month(), time.Year(), time.Hour(),
                  time.Minute(), time.Second());
}

static bool convert(std::string_view text, std::string_view form, DateTime& time) {
    const bool works = DateTime::Take(text, form, time) && text.empty();
    time = DateTime(works ? time.Ticks() : 0, DateTimeKind::Utc);
    if (!works) logError("Failed to parse date and time.");
    return works;
}

bool TryConvertFullDateTime(std::string_view text, DateTime& time) {
    if (!convert(text, "dd/MM/yyyy HH:mm:ss", time)) return false;
    logInfo("Parsed date and time: {}", ToExactTimeString(time));
    return true;
}

bool TryConvertDateTime(std::string_view text, DateTime& time) { return convert(text, "dd/MM/yy HH:mm", time); }

std::string ToUnixTimeStampString(DateTime time) {
    if (time.Year() < 51) return "";
    if (time.Year() > 9000) time = DateTime::Of(1000, 1, 1);
    return std::to_string(time.ToUnixSeconds());
}
