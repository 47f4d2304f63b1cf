#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "level/workers/WorkerBehavior.h"

class GateFactory;
class IGridStateInfoProvider;
class IncomeGeneratorFactory;
class ObstacleFactory;

// Makes workers choose their own targets. The highest-level worker digs towards the next gate, the others towards
// locked buildings. Workers that find no such path, or whose obstacle has broken, go to the reachable obstacle with the
// least health.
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
    std::vector<GridVector> _criticalPathPositions;  // the path to the next gate; not updated once it has been found
};
