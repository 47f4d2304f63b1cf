#pragma once
#include "core/time/DateTime.h"

// The player has seen an event, or started it.
struct LTEAnalyticsUpdatedEvent {
    bool Entered = false;
    class DateTime DateTime;  // its hard start
};

// For the makers' partners: "LTE_Started" and "LTE_Claimed". Testers' games publish neither.
struct LTEStartedAnalyticEvent {};
struct LTEClaimedAnalyticEvent {};
