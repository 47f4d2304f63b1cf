#pragma once
#include "engine/data/json.h"

// One event, on its way from the reporters to the TollmarkAnalyticsService.
struct AnalyticEvent {
    std::string AnalyticEventName;
    Json AnalyticParams;  // the events' format fixes the order and spelling of its keys
};
