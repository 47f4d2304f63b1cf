#pragma once
#include "engine/base/attempt.h"

// An attempt whose error is logged as one, behind `objective`, so that it is also forwarded to the partners.
template <class Action>
bool Guarded(std::string_view objective, const Action& action, SourcePlace place = SourcePlace::here()) {
    return attempt(action, [&](const std::exception& error) {
        logLine(LogLevel::Error, format("{}: {}", objective, error.what()), place);
    });
}
