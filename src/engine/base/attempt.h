#pragma once
#include "engine/base/log.h"

// Runs `step`. Catches std::exception and passes it to `report`. Returns true if nothing was thrown.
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

// Runs `step`. Catches std::exception and logs it under the name `who`. Returns true if nothing was thrown.
template <class Step>
bool attempt(const Step& step, std::string_view who = "", SourceLocation caught = SourceLocation::here()) {
    return attempt(step, [&](const std::exception& error) { logException(error, who, caught); });
}
