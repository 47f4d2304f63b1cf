#pragma once
#include <optional>

#include "core/types/GridVector.h"

// What the wheel asks of the level whose gold and workers it pays.
class IWheelLevel {
public:
    virtual double IncomePerSecond() const = 0;
    virtual int SpawnerLevelIndex() const = 0;
    virtual int LowestWorkerLevelIndex() const = 0;  // the largest int without workers
    virtual int NextWorkerId() const = 0;
    virtual std::optional<GridVector> FreeSpawnCell() const = 0;

protected:
    ~IWheelLevel() = default;
};
