#pragma once
#include "engine/base/attempt.h"

// Runs `action`, and returns false if it throws. The exception is logged as an error, prefixed with `objective`. While
// the game starts, such errors are also sent to the crash reporter.
template <class Action>
bool Guarded(std::string_view objective, const Action& action, SourceLocation location = SourceLocation::here()) {
    return attempt(action, [&](const std::exception& error) {
        logLine(LogLevel::Error, format("{}: {}", objective, error.what()), location);
    });
}
