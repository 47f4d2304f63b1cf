#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/game.h"

// Keeps log lines from the start of the game, and logs them again once the testers' console is there.
class DelayedLogging {
public:
    static void AddNewDelayedLog(std::string log);  // logs the line now, and keeps it for PrintDelayedLogs
    static void PrintDelayedLogs();

private:
    static inline PerGame<std::vector<std::pair<std::string, DateTime>>> _delayedLogs;
};
