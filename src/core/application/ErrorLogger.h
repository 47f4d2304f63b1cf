#pragma once
#include <atomic>

#include "engine/base/living.h"
#include "engine/base/log.h"

class Json;

// Knows whether something went wrong since the game began.
class ErrorLogger : public Living {
public:
    bool HasErrorLogs() const { return _hasErrors; }
    // For a ticket to the support. No errors are kept yet, so both tell of none.
    Json GetErrors(int maxErrors) const;
    std::string GetCompressedJson() const;

    bool SendErrorsToCrashlytics = false;  // while the game starts

private:
    std::atomic<bool> _hasErrors = false;  // they come from any thread
    LogListener _listener{[this](const LogEntry& entry) {
        if (entry.isError()) _hasErrors = true;
    }};
};
