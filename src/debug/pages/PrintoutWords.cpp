#include "debug/pages/PrintoutWords.h"

#include "localisation/LocManager.h"

std::string TextOr(LocID text, std::string_view otherwise) {
    std::string found;
    return text && LocManager::TryGetTextViaLocHashID(text, found) == LocStatus::Success ? found
                                                                                         : std::string(otherwise);
}

std::string ClockText(TimeSpan duration) {
    if (duration.Ticks < 0) return "-" + ClockText(TimeSpan() - duration);
    std::string text = duration.Days() ? format("{}.", duration.Days()) : "";
    text += format("{:02}:{:02}:{:02}", duration.Hours(), duration.Minutes(), duration.Seconds());
    if (const int64_t rest = duration.Ticks % TicksPerSecond) text += format(".{:07}", rest);
    return text;
}
