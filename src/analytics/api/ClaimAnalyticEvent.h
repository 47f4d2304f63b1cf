#pragma once
#include "engine/data/fields.h"

ENUM(TransactionMethodTypes, SOURCE, SINK)

// The player got something, or paid for it.
struct ClaimAnalyticEvent {
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    std::string ClaimSource;
    Json ClaimSourceParameters;
    Json Rewards = nullptr;
};
