#pragma once
#include "engine/base/game.h"

// Says whether the services that listen to analytics messages exist. Until they do, such messages are lost.
struct AnalyticsInitialized {
    static inline PerGame<bool> Initialized = false;
};
