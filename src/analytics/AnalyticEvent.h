#pragma once
#include "engine/data/json.h"

// An analytics event, published for TollmarkAnalyticsService to send.
struct AnalyticEvent {
    std::string AnalyticEventName;
    Json AnalyticParams;  // the event format defines the spelling and order of the keys
};
