#pragma once
#include "engine/base/living.h"

// How far the start has come. The splash screen shows it, and a ticket for the support names it.
struct LoadingSteps {
    static inline PerGame<int> CurrentLoadingStep = 0;  // of LastLoadingStep
    static constexpr int LastLoadingStep = 12;
};
