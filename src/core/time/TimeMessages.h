#pragma once
#include "core/types/LevelObjectTypes.h"

// Makes the level catch up with the clock, as if `SecondsToSkip` more seconds had passed.
struct TriggerTimeSkipEvent {
    double SecondsToSkip = 0;
    TimeSkipMethodTypes TimeSkipMethod = TimeSkipMethodTypes::Offline;
};

// Published when the clock has been set to an earlier time, because it had been ahead.
struct ClockSetBackEvent {};
struct ClockSetForwardEvent {};  // published when the clock has been set to a later time

// Lets testers use the device's clock instead of the server's.
struct DebugUseLocalTimeEvent {
    bool UseLocalTime = false;
};
