#pragma once
#include "core/time/DateTime.h"

// Reports which limited-time event the calendar offers or, if `Entered` is set, which one the player has started.
struct LTEAnalyticsUpdatedEvent {
    bool Entered = false;
    class DateTime DateTime;  // when the event starts by the calendar
};

// These tell the makers' partners that the player has started an event or has claimed its rewards. Testers' games
// publish neither.
struct LTEStartedAnalyticEvent {};
struct LTEClaimedAnalyticEvent {};
