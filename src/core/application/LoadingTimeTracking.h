#pragma once
#include <string>
#include <vector>

#include "engine/base/game.h"

// Measures how long the steps of startup and loading take.
class LoadingTimeTracking {
public:
    static inline PerGame<bool> AllowLoadingTracking = false;

    // Records the time since the previous call. The first call counts from the start of the program. Does nothing
    // unless AllowLoadingTracking is set.
    static void AddLoadingTime(std::string_view label);
    static void PrintLoadingTimes();  // logs all recorded times and clears them

private:
    static inline PerGame<std::vector<std::string>> AllLoadingTimes;
    static inline PerGame<double> LastTimeStamp = 0;
};
