#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "level/workers/WorkerBehavior.h"

class GateFactory;
class IGridStateInfoProvider;
class IncomeGeneratorFactory;
class ObstacleFactory;

// Lets the workers choose their work by themselves. The strongest worker digs its way to the next gate, the others dig
// their way to a building. A worker that finds no way, or whose obstacle has broken, takes the weakest obstacle.
class AutomatedWorkerBehavior : public WorkerBehavior {
public:
    ~AutomatedWorkerBehavior() override { end(); }
    void RefreshTargets(WorkerFactoryBase& workerFactory) override;
    void RefreshTarget(WorkerInstanceBase& worker) override;

private:
    std::vector<GridVector> FindPath(const WorkerInstanceBase& worker, const std::vector<GridVector>& to) const;
    bool TrySetOnPathToClearNextGate(WorkerInstanceBase& worker);
    bool TrySetOnPathToClosestLockedIncomeGenerator(WorkerInstanceBase& worker);
    void AssignToLowestLevelIncompleteObstacle(WorkerInstanceBase& worker);
    void AssignWorkerPositionAndTarget(WorkerInstanceBase& worker, GridVector workerPos, GridVector obstaclePos);
    bool IsAssigned(const WorkerInstanceBase& worker, GridVector workerPos, GridVector obstaclePos) const;
    bool CanStandAt(const WorkerInstanceBase& worker, GridVector workerPos) const;

    Inject<ObstacleFactory> _obstacles;
    Inject<IncomeGeneratorFactory> _incomeGenerators;
    Inject<GateFactory> _gates;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    std::vector<GridVector> _criticalPathPositions;  // the way to the next gate, which is found once
};
