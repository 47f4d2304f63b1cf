#pragma once
#include "core/types/LevelObjectTypes.h"

// Asks everything that goes by the clock to catch up with the clock, as if `SecondsToSkip` more had passed.
struct TriggerTimeSkipEvent {
    double SecondsToSkip = 0;
    TimeSkipMethodTypes TimeSkipMethod = TimeSkipMethodTypes::Offline;
};

// Published when the clock has been set to an earlier time, because it had been ahead.
struct ClockSetBackEvent {};
struct ClockSetForwardEvent {};  // published when the clock has been set to a later time

// Lets testers take the time from the device.
struct DebugUseLocalTimeEvent {
    bool UseLocalTime = false;
};
