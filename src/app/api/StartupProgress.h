#pragma once
#include "engine/base/living_object.h"

// Holds how far the start has come. The splash screen shows it, and a report to the support names it.
struct StartupProgress {
    static inline PerGame<int> CurrentLoadingStep = 0;  // from 0 to LastLoadingStep
    static constexpr int LastLoadingStep = 12;
};
