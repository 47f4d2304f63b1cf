#pragma once
#include "engine/base/living_object.h"

// The current step of the startup sequence. Shown on the splash screen, and included in support reports.
struct StartupProgress {
    static inline PerGame<int> CurrentLoadingStep = 0;  // from 0 to LastLoadingStep
    static constexpr int LastLoadingStep = 12;
};
