#include "core/application/ErrorLogger.h"

#include <atomic>

#include "engine/base/log.h"

// There is one log for the whole program, and errors come from any thread.
static std::atomic<bool> hasErrors = false;
static LogListener nextListener = nullptr;

static void hear(LogLevel level, std::string_view text) {
    if (level == LogLevel::Error) hasErrors = true;
    if (nextListener) nextListener(level, text);
}

ErrorLogger::ErrorLogger() {
    hasErrors = false;
    nextListener = setLogListener(hear);
}

ErrorLogger::~ErrorLogger() { setLogListener(nextListener); }

bool ErrorLogger::HasErrorLogs() const { return hasErrors; }
