#pragma once
#include "engine/base/scope.h"
#include "rewards/wheel/ILevelInfoForWheel.h"

class IGridStateInfoProvider;
class IIncomeGeneratorInfoProvider;
class WorkerFactory;
class WorkerMergeResolutionHandler;

// Provides the reward wheel with data from the level's services.
class LevelInfoForWheel : public LivingObject, public ILevelInfoForWheel {
public:
    double IncomePerSecond() const override;
    int SpawnerLevelIndex() const override;
    int LowestWorkerLevelIndex() const override;
    int NextWorkerId() const override;
    std::optional<GridVector> FreeSpawnCell() const override;

private:
    Inject<IGridStateInfoProvider> _grid;
    Inject<IIncomeGeneratorInfoProvider> _incomeGenerators;
    Inject<WorkerFactory> _workerFactory;
    Inject<WorkerMergeResolutionHandler> _allWorkers;
};
