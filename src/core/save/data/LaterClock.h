#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

// What the save had by a clock that was later than the present one. Either that one was ahead, or the present one is
// behind. Nobody can tell, so all of this waits until the clock comes forward again.
struct LaterClock {
    DateTime Since;                                 // the first moment by the present clock
    int64_t TicksBehind = 0;                        // how far the present clock is behind the later one, at least
    std::map<int64_t, int64_t> Dates;               // in ticks: what a date is now, and what it was
    Saved<struct ActiveLTEData> Event;              // one that has not begun yet
    Saved<struct RollingLTEStartData> EventsEntry;  // and when the player has entered it early
    FIELDS(Since, TicksBehind, Dates, Event, EventsEntry)
};
