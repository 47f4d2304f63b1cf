#include "abilities/framework/ObstacleSearch.h"

#include <utility>

#include "core/util/SortStably.h"
#include "level/api/IWorker.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleUtility.h"

std::vector<int> ObstacleSearch::GateRows() const {
    std::vector<int> gateRows;
    for (const GridVector gate : _gateFactory->GetAllGatePositions()) gateRows.push_back(gate.z);
    return gateRows;
}

std::vector<ObstacleInstance*> ObstacleSearch::Find(const TargetQuery& query) const {
    using enum TargetQuery::Sections;
    const std::vector<int> gateRows = GateRows();
    const std::vector<GridVector> workers = WorkerCells(query);
    const int own = GetSectionIndex(query.From.z, gateRows);
    if (query.In == Own) return FindInSection(own, gateRows, workers, query);

    std::vector<ObstacleInstance*> targets;
    for (int section = query.In == All ? 0 : own; section < int(gateRows.size()); ++section) {
        const std::vector<ObstacleInstance*> found = FindInSection(section, gateRows, workers, query);
        targets.insert(targets.end(), found.begin(), found.end());
        if (query.In == FirstWithAny && !targets.empty()) break;
    }
    return targets;
}

std::vector<GridVector> ObstacleSearch::WorkerCells(const TargetQuery& query) const {
    std::vector<GridVector> cells = GetAllWorkerPositions(_scope->all<IWorkerInfoProviderBase>());
    if (cells.empty() && query.FallbackWorkerCell) cells.push_back(*query.FallbackWorkerCell);
    if (query.ExtraWorker) cells.push_back(*query.ExtraWorker);
    return cells;
}

std::vector<ObstacleInstance*> ObstacleSearch::FindInSection(int section, const std::vector<int>& gateRows,
                                                             const std::vector<GridVector>& workers,
                                                             const TargetQuery& query) const {
    using Reach = TargetQuery::Reach;
    using Order = TargetQuery::Order;
    const auto isTarget = [&](const ObstacleInstance& obstacle) {
        if (!obstacle.IsTargetable() || (query.NeedsHealth && obstacle.HasNoHealthRemaining())) return false;
        if (query.Accept && !query.Accept(obstacle)) return false;
        return query.Reached == Reach::Any ||
               IsObstacleAccessible(obstacle, workers, *_gridState, query.Reached == Reach::FromWorkersInPlayArea);
    };
    std::vector<ObstacleInstance*> targets = GetObstaclesInSameSection(section, *_obstacleFactory, gateRows);
    std::erase_if(targets, [&](const ObstacleInstance* obstacle) { return !isTarget(*obstacle); });
    if (query.Ordered == Order::AsListed) return targets;
    SortStably(targets, [&](const ObstacleInstance* obstacle) {
        const GridVector cell = obstacle->IdPos();
        const int distance = query.Ordered == Order::FrontThenWeakest ? cell.z : (cell - query.From).sqrMagnitude();
        return std::pair(distance, obstacle->HealthLeft());
    });
    return targets;
}
