#pragma once
#include <vector>

#include "core/time/DateTime.h"

// Calendars that never run out: an entry with `repeatEveryHours` comes again and again, and is unrolled into the few
// dates around the present.
//     _dates = UnrollCalendar(entries, now);
//     if (!_dates.Covers(now)) …    // in each update: time to unroll again

struct CalendarEntry {
    size_t Index = 0;  // the index of this entry in the caller's own list
    DateTime Start;
    int RepeatEveryHours = 0;  // 0 if the entry happens once
};

struct UnrolledCalendar {
    std::vector<CalendarEntry> Dates;  // sorted by their starts
    DateTime From, Until = DateTime(INT64_MAX);

    // Returns false once the clock nears the last date of a repeating entry, or was set back before its first.
    bool Covers(DateTime now) const { return From <= now && now < Until; }
};

// Returns a few dates of each repeating entry around the present: up to two that have begun, and at least two to come.
// Entries that happen once are kept, however far away they lie.
UnrolledCalendar UnrollCalendar(const std::vector<CalendarEntry>& entries, DateTime now);
