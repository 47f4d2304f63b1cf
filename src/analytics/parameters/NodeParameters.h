#pragma once
#include <optional>

#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/data/fields.h"

class ObstacleInstance;

// Analytics parameters that describe an obstacle.
struct NodeParameters {
    NodeParameters(const ObstacleInstance* obstacle, DateTime now);  // if null, only actionTimestamp is set
    // Returns the parameters of the obstacle at `cell`, even if it is destroyed, or the defaults if there is none.
    static NodeParameters At(std::optional<GridVector> cell, DateTime now);

    std::string xLoc = "0", yLoc = "0", actionTimestamp, name = "N/A";
    int64_t obstacleLv = 1;
    std::string id = "N/A", totalHealth = "0", totalSplashed = "0", healthRemainingAtEvent = "0";
    int64_t timeActive = 0;
    Json rewardValue = 0.;
    std::string rewardType = "N/A";
    FIELDS(xLoc, yLoc, actionTimestamp, name, obstacleLv, id, totalHealth, totalSplashed, healthRemainingAtEvent,
           timeActive, rewardValue, rewardType)
};
