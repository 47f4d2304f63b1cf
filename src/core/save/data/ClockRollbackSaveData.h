#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

// Stores data from before the clock went back. Either the clock was ahead then, or it is behind now. There is no way to
// tell, so the data is kept in case the clock moves forward again.
struct ClockRollbackSaveData {
    DateTime Since;                                 // when the clock went back, by the current clock
    int64_t TicksBehind = 0;                        // the minimum amount by which the clock went back
    std::map<int64_t, int64_t> Dates;               // maps a moved date to its old value, in ticks
    Saved<struct ActiveLTEData> Event;              // a shelved event, usually one that has not started yet
    Saved<struct RollingLTEStartData> EventsEntry;  // shelved with the event
    FIELDS(Since, TicksBehind, Dates, Event, EventsEntry)
};
