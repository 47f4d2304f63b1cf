#pragma once
#include <string>
#include <vector>

#include "engine/base/game.h"

// Shows where the time goes while the game starts and loads.
class LoadingTimeTracking {
public:
    static inline PerGame<bool> AllowLoadingTracking = false;

    // Notes how long it is since the last label, the first one since the program began.
    static void AddLoadingTime(std::string_view label);
    static void PrintLoadingTimes();  // logs all lines and begins anew

private:
    static inline PerGame<std::vector<std::string>> AllLoadingTimes;
    static inline PerGame<double> LastTimeStamp = 0;
};
