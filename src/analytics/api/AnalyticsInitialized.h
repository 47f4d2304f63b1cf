#pragma once
#include "engine/base/game.h"

// Until this is set, nobody hears what is reported.
struct AnalyticsInitialized {
    static inline PerGame<bool> Initialized = false;
};
