#pragma once
#include "core/types/LevelObjectTypes.h"

// Asks everything that goes by the clock to look at it again, after putting its own times back by so many seconds.
struct TriggerTimeSkipEvent {
    double SecondsToSkip = 0;
    TimeSkipMethodTypes TimeSkipMethod = TimeSkipMethodTypes::Offline;
};

// The time is earlier than it was a moment ago: the clock had been ahead.
struct ClockSetBackEvent {};
struct ClockSetForwardEvent {};  // it is later than the frames have counted

// Lets testers take the time from the device.
struct DebugUseLocalTimeEvent {
    bool UseLocalTime = false;
};
