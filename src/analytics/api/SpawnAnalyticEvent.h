#pragma once
#include <string>

#include "engine/data/fields.h"

struct SpawnParameters {
    std::string id;
    double value = 0;
    std::string currency;  // the currency in which `value` is counted
    int xLoc = 0, yLoc = 0;
    FIELDS(id, value, currency, xLoc, yLoc)
};

// Something came into the level, or was offered there.
struct SpawnAnalyticEvent {
    std::string SpawnSource;
    struct SpawnParameters SpawnParameters;
};
