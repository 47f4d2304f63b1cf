#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

// Keeps what the save held while the clock showed a later time than now. Either the clock was ahead then, or it is
// behind now. Nobody can tell, so all of this waits until the clock comes forward again.
struct ClockRollbackSaveData {
    DateTime Since;                                 // the first moment by the present clock
    int64_t TicksBehind = 0;                        // how far the present clock is behind the later one, at least
    std::map<int64_t, int64_t> Dates;               // in ticks: what a date is now, and what it was
    Saved<struct ActiveLTEData> Event;              // put aside, as it has not begun yet
    Saved<struct RollingLTEStartData> EventsEntry;  // put aside with the event
    FIELDS(Since, TicksBehind, Dates, Event, EventsEntry)
};
