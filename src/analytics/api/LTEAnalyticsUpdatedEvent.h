#pragma once
#include "core/time/DateTime.h"

// Announces the current or next limited-time event. If `Entered` is set, the player has just started it.
struct LTEAnalyticsUpdatedEvent {
    bool Entered = false;
    class DateTime DateTime;  // the scheduled start of the event
};

// These messages report to third-party services that the player has started an event or claimed its rewards. They are
// not published for testers.
struct LTEStartedAnalyticEvent {};
struct LTEClaimedAnalyticEvent {};
