#pragma once
#include "engine/data/fields.h"

struct ConsumableParameters {
    std::string consumableName, consumableID;
    double consumableValue = 0;  // minutes skipped by one item; 0 for items that skip no time
    std::string consumableMetric, targetNode, source, type;
    int64_t quantity = 0;
    FIELDS(consumableName, consumableID, consumableValue, consumableMetric, targetNode, source, type, quantity)
};

// The player has used items.
struct ConsumableAnalyticEvent {
    struct ConsumableParameters ConsumableParameters;
};
