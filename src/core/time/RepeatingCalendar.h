#pragma once
#include <vector>

#include "core/time/DateTime.h"

// Calendars with repeating entries. An entry with `RepeatEveryHours` is unrolled into the few dates around the present:
//     _dates = UnrollCalendar(entries, now);
//     if (!_dates.Covers(now)) _dates = UnrollCalendar(entries, now);  // in each update

struct CalendarEntry {
    size_t Index = 0;  // the index of this entry in the caller's own list
    DateTime Start;
    int RepeatEveryHours = 0;  // 0 if the entry happens once
};

struct UnrolledCalendar {
    std::vector<CalendarEntry> Dates;  // sorted by start
    DateTime From, Until = DateTime(INT64_MAX);

    // Returns whether the dates are still current. If not, unroll the calendar again.
    bool Covers(DateTime now) const { return From <= now && now < Until; }
};

// Unrolls each repeating entry into a few dates: up to two that have begun, and at least two upcoming ones. One-time
// entries are kept, no matter how far away they are.
UnrolledCalendar UnrollCalendar(const std::vector<CalendarEntry>& entries, DateTime now);
