#pragma once
#include "engine/base/game.h"

// Whether the services that listen to analytics messages have been created. Messages published before that are lost.
struct AnalyticsInitialized {
    static inline PerGame<bool> Initialized = false;
};
