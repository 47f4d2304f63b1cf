#pragma once
#include "engine/base/attempt.h"

// Runs `action`, and returns false if it throws. Its error is then logged behind `objective`, with the level Error:
// while the game starts, such lines also go into the crash reports.
template <class Action>
bool Guarded(std::string_view objective, const Action& action, SourceLocation location = SourceLocation::here()) {
    return attempt(action, [&](const std::exception& error) {
        logLine(LogLevel::Error, format("{}: {}", objective, error.what()), location);
    });
}
