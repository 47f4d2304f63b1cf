#pragma once
#include <string>

#include "engine/data/fields.h"

struct SpawnParameters {
    std::string id;
    double value = 0;
    std::string currency;  // the unit of `value`, such as "Level"
    int xLoc = 0, yLoc = 0;
    FIELDS(id, value, currency, xLoc, yLoc)
};

// A bonus box has given the player a worker, or offered one.
struct SpawnAnalyticEvent {
    std::string SpawnSource;
    struct SpawnParameters SpawnParameters;
};
