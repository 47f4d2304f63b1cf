#pragma once
#include "engine/base/log.h"

// Runs a step. An exception goes to `report`, so that the caller can go on. Returns true when nothing was thrown.
template <class Step, class Report>
    requires std::is_invocable_v<Report, const std::exception&>
bool attempt(const Step& step, const Report& report) {
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        report(error);
        return false;
    }
}

// Runs a step. An exception is logged in the name of `who`. Returns true when nothing was thrown.
template <class Step>
bool attempt(const Step& step, std::string_view who = "", SourceLocation caught = SourceLocation::here()) {
    return attempt(step, [&](const std::exception& error) { logException(error, who, caught); });
}
