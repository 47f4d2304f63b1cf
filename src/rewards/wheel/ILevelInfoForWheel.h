#pragma once
#include <optional>

#include "core/types/GridVector.h"

// Provides the level data that the reward wheel needs to grant gold and workers.
class ILevelInfoForWheel {
public:
    virtual double IncomePerSecond() const = 0;
    virtual int SpawnerLevelIndex() const = 0;
    virtual int LowestWorkerLevelIndex() const = 0;  // INT_MAX if there are no workers
    virtual int NextWorkerId() const = 0;
    virtual std::optional<GridVector> FreeSpawnCell() const = 0;

protected:
    ~ILevelInfoForWheel() = default;
};
