#include "level/workers/AutomatedWorkerBehavior.h"

#include <algorithm>

#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactoryBase.h"

void AutomatedWorkerBehavior::RefreshTargets(WorkerFactoryBase& workerFactory) {
    WorkerInstanceBase* lead = workerFactory.GetHighestLevelWorker();
    if (!lead) return;
    if (!TrySetOnPathToClearNextGate(*lead) && !TrySetOnPathToClosestLockedIncomeGenerator(*lead))
        AssignToLowestLevelIncompleteObstacle(*lead);
    for (int i = 0; i < workerFactory.TotalActiveWorkers(); ++i) {
        WorkerInstanceBase& worker = workerFactory[i];
        if (&worker != lead && !TrySetOnPathToClosestLockedIncomeGenerator(worker))
            AssignToLowestLevelIncompleteObstacle(worker);
    }
}

void AutomatedWorkerBehavior::RefreshTarget(WorkerInstanceBase& worker) {
    AssignToLowestLevelIncompleteObstacle(worker);
}

std::vector<GridVector> AutomatedWorkerBehavior::FindPath(const WorkerInstanceBase& worker,
                                                          const std::vector<GridVector>& to) const {
    return _gridStateInfoProvider->GetPathThroughObstacles(
        worker.Pos(), to, [this](GridVector cell) { return _obstacles->IsViableDestructableTargetAt(cell); },
        [this](GridVector cell) { return _obstacles->GetObstacleHealthAt(cell); });
}

bool AutomatedWorkerBehavior::TrySetOnPathToClearNextGate(WorkerInstanceBase& worker) {
    if (_criticalPathPositions.empty()) _criticalPathPositions = FindPath(worker, _gates->GetNextGatePositions());
    for (size_t i = 1; i < _criticalPathPositions.size(); ++i) {
        if (!_obstacles->IsViableTargetAt(_criticalPathPositions[i])) continue;
        AssignWorkerPositionAndTarget(worker, _criticalPathPositions[i - 1], _criticalPathPositions[i]);
        return true;
    }
    return false;
}

bool AutomatedWorkerBehavior::TrySetOnPathToClosestLockedIncomeGenerator(WorkerInstanceBase& worker) {
    const std::vector<GridVector> path = FindPath(worker, _incomeGenerators->GetUnlockablePositions());
    for (size_t i = 1; i < path.size(); ++i) {
        const GridVector cell = path[i];
        if (_gridStateInfoProvider->IsGridPositionEmpty(cell)) continue;
        for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS) {
            if (IsAssigned(worker, cell + side, cell)) return true;
            if (!CanStandAt(worker, cell + side)) continue;
            AssignWorkerPositionAndTarget(worker, cell + side, cell);
            return true;
        }
    }
    return false;
}

void AutomatedWorkerBehavior::AssignToLowestLevelIncompleteObstacle(WorkerInstanceBase& worker) {
    std::vector<WorkPosition> candidates = _obstacles->GetAllAvailableWorkPositions();
    std::erase_if(candidates, [&](const WorkPosition& each) {
        return !_gridStateInfoProvider->IsClearPathBetweenGridPositions(worker.Pos(), each.WorkPos);
    });
    const auto isBetter = [&](const WorkPosition& a, const WorkPosition& b) {
        if (a.HealthLeft != b.HealthLeft) return a.HealthLeft < b.HealthLeft;
        if (a.ObstaclePos.z != b.ObstaclePos.z) return a.ObstaclePos.z > b.ObstaclePos.z;
        return (a.WorkPos - worker.Pos()).sqrMagnitude() < (b.WorkPos - worker.Pos()).sqrMagnitude();
    };
    while (!candidates.empty()) {
        const auto best = std::ranges::min_element(candidates, isBetter);
        if (IsAssigned(worker, best->WorkPos, best->ObstaclePos)) return;
        if (!_gridStateInfoProvider->TryGetMarkerAt(best->WorkPos))
            return AssignWorkerPositionAndTarget(worker, best->WorkPos, best->ObstaclePos);
        candidates.erase(best);
    }
}

void AutomatedWorkerBehavior::AssignWorkerPositionAndTarget(WorkerInstanceBase& worker, GridVector workerPos,
                                                            GridVector obstaclePos) {
    worker.SetPositionAndTarget(workerPos, obstaclePos, false);
    worker.SetModelPosition(workerPos);
}

bool AutomatedWorkerBehavior::IsAssigned(const WorkerInstanceBase& worker, GridVector workerPos,
                                         GridVector obstaclePos) const {
    return worker.Pos() == workerPos && worker.TargetPos() == obstaclePos && _obstacles->IsViableTargetAt(obstaclePos);
}

bool AutomatedWorkerBehavior::CanStandAt(const WorkerInstanceBase& worker, GridVector workerPos) const {
    const IGridStateInfoProvider& grid = *_gridStateInfoProvider;
    if (!grid.IsGridPositionWithinBounds(workerPos)) return false;
    if (workerPos == worker.Pos()) return true;
    return grid.IsGridPositionEmpty(workerPos) && !grid.TryGetMarkerAt(workerPos) &&
           grid.IsClearPathBetweenGridPositions(worker.Pos(), workerPos);
}
