#pragma once
#include "engine/base/log.h"

// Does something whose failure must not keep others from going on, and says whether it came to its end. `report` hears
// the error.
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

// The error is logged, in the name of `who`.
template <class Step>
bool attempt(const Step& step, std::string_view who = "", SourcePlace caught = SourcePlace::here()) {
    return attempt(step, [&](const std::exception& error) { logException(error, who, caught); });
}
