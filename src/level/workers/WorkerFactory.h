#pragma once
#include <climits>

#include "engine/living.h"

// The workers of the level. There are none yet.
class WorkerFactory : public Living {
public:
    int TotalActiveWorkers() const { return 0; }
    double GetNextWorkerCost() const { return 8; }
    bool HasAnyToMerge(int) const { return false; }
    int GetLowestActiveWorkerLevelIndex() const { return INT_MAX; }
    int CurrentSpawnerLevelIndex() const { return 0; }
    float GetNormalisedSpawnerProgressToNextLevel() const { return 0; }
};
