#pragma once
#include <string>
#include <vector>

#include "engine/base/game.h"

// Shows where the time goes while the game starts and loads.
class LoadingTimeTracking {
public:
    static inline PerGame<bool> AllowLoadingTracking = false;

    // Notes the time since the previous note or, at first, since the program began. Does nothing unless
    // AllowLoadingTracking is set.
    static void AddLoadingTime(std::string_view label);
    static void PrintLoadingTimes();  // logs all lines and forgets them

private:
    static inline PerGame<std::vector<std::string>> AllLoadingTimes;
    static inline PerGame<double> LastTimeStamp = 0;
};
