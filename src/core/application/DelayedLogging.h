#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/game.h"

// Stores log lines from startup, and logs them again once the debug console is available.
class DelayedLogging {
public:
    static void AddNewDelayedLog(std::string log);  // logs the line now, and keeps it for PrintDelayedLogs
    static void PrintDelayedLogs();

private:
    static inline PerGame<std::vector<std::pair<std::string, DateTime>>> _delayedLogs;
};
