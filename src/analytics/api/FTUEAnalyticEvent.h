#pragma once
#include <cstdint>
#include <string>

#include "engine/data/fields.h"

struct FTUEParameters {
    std::string ftueName;  // the name of the section
    std::string ftueID;    // the id of the section, the same for all players of one version
    std::string step;
    std::string status;            // "STARTED" or "COMPLETED"
    std::string stepTimestamp;     // Unix seconds
    int64_t seq = 0;               // the number of the step, from 1
    std::string mapID, featureID;  // GeneralAnalyticsReporter fills them in
    FIELDS(ftueName, ftueID, step, status, stepTimestamp, seq, mapID, featureID)
};

// A step of the tutorial begins or ends.
struct FTUEAnalyticEvent {
    struct FTUEParameters FTUEParameters;
};
