#pragma once
#include "core/time/DateTime.h"

// The player has seen an event, or started it.
struct LTEAnalyticsUpdatedEvent {
    bool Entered = false;
    class DateTime DateTime;  // its hard start
};
