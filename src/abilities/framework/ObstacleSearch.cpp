#include "abilities/framework/ObstacleSearch.h"

#include <utility>

#include "core/util/SortStably.h"
#include "level/api/IWorker.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleUtility.h"

std::vector<int> ObstacleSearch::GateMarkers() const {
    std::vector<int> markers;
    for (const GridVector gate : _gateFactory->GetAllGatePositions()) markers.push_back(gate.z);
    return markers;
}

std::vector<ObstacleInstance*> ObstacleSearch::Find(const TargetQuery& query) const {
    using enum TargetQuery::Sections;
    const std::vector<int> markers = GateMarkers();
    const std::vector<GridVector> workers = WorkerCells(query);
    const int own = GetSectionIndex(query.From.z, markers);
    if (query.In == Own) return FindInSection(own, markers, workers, query);

    std::vector<ObstacleInstance*> targets;
    for (int section = query.In == All ? 0 : own; section < int(markers.size()); ++section) {
        const std::vector<ObstacleInstance*> found = FindInSection(section, markers, workers, query);
        targets.insert(targets.end(), found.begin(), found.end());
        if (query.In == FirstWithAny && !targets.empty()) break;
    }
    return targets;
}

std::vector<GridVector> ObstacleSearch::WorkerCells(const TargetQuery& query) const {
    std::vector<GridVector> cells = GetAllWorkerPositions(_scope->all<IWorkerInfoProviderBase>());
    if (cells.empty() && query.WithoutWorkers) cells.push_back(*query.WithoutWorkers);
    if (query.ExtraWorker) cells.push_back(*query.ExtraWorker);
    return cells;
}

std::vector<ObstacleInstance*> ObstacleSearch::FindInSection(int section, const std::vector<int>& markers,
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
    std::vector<ObstacleInstance*> targets = GetObstaclesInSameSection(section, *_obstacleFactory, markers);
    std::erase_if(targets, [&](const ObstacleInstance* obstacle) { return !isTarget(*obstacle); });
    if (query.Ordered == Order::AsListed) return targets;
    SortStably(targets, [&](const ObstacleInstance* obstacle) {
        const GridVector cell = obstacle->IdPos();
        const int distance = query.Ordered == Order::FrontThenWeakest ? cell.z : (cell - query.From).sqrMagnitude();
        return std::pair(distance, obstacle->HealthLeft());
    });
    return targets;
}
