#pragma once
#include "engine/base/log.h"

// Does something whose failure must not keep others from going on. The error is logged, in the name of `who`.
template <class Step>
void attempt(const Step& step, std::string_view who = "", SourcePlace caught = SourcePlace::here()) {
    try {
        step();
    } catch (const std::exception& error) {
        logException(error, who, caught);
    }
}
