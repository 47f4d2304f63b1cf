#pragma once
#include <cstdint>
#include <string>

#include "engine/data/fields.h"

struct FTUEParameters {
    std::string ftueName;  // the name of the tutorial section
    std::string ftueID;    // the ID of the section; changes with each version of the game
    std::string step;
    std::string status;            // "STARTED" or "COMPLETED"
    std::string stepTimestamp;     // Unix seconds
    int64_t seq = 0;               // step number, starting at 1
    std::string mapID, featureID;  // filled in by GeneralAnalyticsReporter
    FIELDS(ftueName, ftueID, step, status, stepTimestamp, seq, mapID, featureID)
};

// A tutorial step has started or ended. Interrupted steps are reported as completed.
struct FTUEAnalyticEvent {
    struct FTUEParameters FTUEParameters;
};
