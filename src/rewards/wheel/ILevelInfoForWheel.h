#pragma once
#include <optional>

#include "core/types/GridVector.h"

// Tells the wheel what it needs to know about the level to pay gold and workers.
class ILevelInfoForWheel {
public:
    virtual double IncomePerSecond() const = 0;
    virtual int SpawnerLevelIndex() const = 0;
    virtual int LowestWorkerLevelIndex() const = 0;  // the largest int if there are no workers
    virtual int NextWorkerId() const = 0;
    virtual std::optional<GridVector> FreeSpawnCell() const = 0;

protected:
    ~ILevelInfoForWheel() = default;
};
