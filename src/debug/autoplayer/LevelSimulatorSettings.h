#pragma once
#include "engine/data/content.h"

// How a simulated player plays levels.
struct LevelSimulatorSettings : AssetObject {
    int PlayLevelIndex = 0;
    bool PlayFullGame = false;  // go on after the first level
    bool MergeWorkers = true;
    // He saves for a worker so long at most, by the number of his buildings; else they are upgraded.
    std::vector<float> MaxSecondsToSaveForWorkerPerBuilding{5, 15, 30, 60, 120};
    int PreviousBuildingsToLevelIfMilestone = 3;

    double GetMaxSecondsToSaveForWorkerPerBuilding(int buildings) const;
};
