#pragma once
#include <atomic>

#include "engine/base/living.h"
#include "engine/base/log.h"

// Knows whether something went wrong since the game began.
class ErrorLogger : public Living {
public:
    bool HasErrorLogs() const { return _hasErrors; }

private:
    std::atomic<bool> _hasErrors = false;  // they come from any thread
    LogListener _listener{[this](const LogEntry& entry) {
        if (entry.isError()) _hasErrors = true;
    }};
};
