#include "core/time/RepeatingCalendar.h"

#include <algorithm>
#include <utility>

UnrolledCalendar UnrollCalendar(const std::vector<CalendarEntry>& entries, DateTime now) {
    UnrolledCalendar calendar;
    for (const CalendarEntry& entry : entries) {
        if (entry.RepeatEveryHours <= 0) {
            calendar.Dates.push_back(entry);
            continue;
        }
        // The period is a whole number of ticks, because start and end times are compared for equality.
        const int64_t period = LimitTicks(__int128(entry.RepeatEveryHours) * 3600 * TicksPerSecond);
        const auto startOf = [&](int64_t round) {
            return entry.Start + TimeSpan{LimitTicks(__int128(round) * period)};
        };
        const int64_t current = std::max<int64_t>((now - entry.Start).Ticks / period, 0);
        for (int64_t round = std::max<int64_t>(current - 1, 0); round <= current + 2; ++round)
            calendar.Dates.push_back({entry.Index, startOf(round), entry.RepeatEveryHours});
        if (current > 0) calendar.From = std::max(calendar.From, startOf(current));
        calendar.Until = std::min(calendar.Until, startOf(current + 1));
    }
    std::ranges::sort(calendar.Dates, {}, [](const CalendarEntry& date) { return std::pair(date.Start, date.Index); });
    return calendar;
}
