#pragma once
#include <optional>

#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/data/fields.h"

class ObstacleInstance;

// The parameters that describe an obstacle in events.
struct NodeParameters {
    NodeParameters(const ObstacleInstance* obstacle, DateTime now);  // null leaves the placeholders below as they are
    // Returns the parameters of the level's obstacle on that cell, even if it is destroyed.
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
