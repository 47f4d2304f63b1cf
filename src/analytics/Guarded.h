#pragma once
#include "engine/base/log.h"

// Runs what must not break off the game, and says whether it came to its end. An error is logged behind `objective`.
template <class Action>
bool Guarded(std::string_view objective, const Action& action, SourcePlace place = SourcePlace::here()) {
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        logLine(LogLevel::Error, format("{}: {}", objective, error.what()), place);
        return false;
    }
}
