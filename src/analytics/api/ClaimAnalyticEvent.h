#pragma once
#include "engine/data/fields.h"

ENUM(TransactionMethodTypes, SOURCE, SINK)

// The player has claimed or paid for something. Some screens also report taps with this event.
struct ClaimAnalyticEvent {
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    std::string ClaimSource;
    Json ClaimSourceParameters;
    Json Rewards = nullptr;
};
