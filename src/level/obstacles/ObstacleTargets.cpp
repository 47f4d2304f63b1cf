#include <algorithm>

#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"

// The part of ObstacleFactory that finds obstacles for workers to dig at.

static constexpr auto& SearchDirections = LevelGridShape::ADJACENT_SEARCH_DIRECTIONS;

bool ObstacleFactory::IsViableTargetAt(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    return obstacle && obstacle->HealthLeft() > 0 && obstacle->IsTargetable();
}

bool ObstacleFactory::IsViableDestructableTargetAt(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    return obstacle && obstacle->HealthLeft() > 0 && obstacle->IsDestructible();
}

double ObstacleFactory::GetObstacleHealthAt(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    return obstacle ? std::max(obstacle->HealthLeft(), 0.0) : 0;
}

std::optional<GridVector> ObstacleFactory::TryGetAdjacentTargetForPosition(GridVector workerPos,
                                                                           GridVector targetDir) const {
    if (ForceTargetGateObstacles) {
        for (const GridVector side : SearchDirections) {
            const ObstacleInstance* obstacle = TryGetAtPosition(workerPos + side);
            if (obstacle && obstacle->HealthLeft() > 0 && obstacle->ObstacleLevelData.Kind() == ObstacleKinds::Gate)
                return workerPos + side;
        }
    }
    const bool wanted = std::ranges::find(SearchDirections, targetDir) != std::end(SearchDirections);
    if (wanted && IsViableTargetAt(workerPos + targetDir)) return workerPos + targetDir;
    return TryGetLowestViableTargets(workerPos);
}

std::optional<GridVector> ObstacleFactory::TryGetSideOfTarget(GridVector target, GridVector workerPos) const {
    if (!IsViableTargetAt(target)) return {};
    for (const GridVector side : SearchDirections) {
        if (TryGetAtPosition(workerPos + side) == TryGetAtPosition(target)) return workerPos + side;
    }
    return {};
}

std::optional<GridVector> ObstacleFactory::TryGetLowestViableTargets(GridVector workerPos) const {
    std::optional<GridVector> lowest;
    for (const GridVector side : SearchDirections) {
        const GridVector cell = workerPos + side;
        if (!IsViableTargetAt(cell)) continue;
        if (!lowest || TryGetAtPosition(cell)->HealthLeft() < TryGetAtPosition(*lowest)->HealthLeft()) lowest = cell;
    }
    return lowest;
}

std::vector<WorkPosition> ObstacleFactory::GetAllAvailableWorkPositions() const {
    std::vector<WorkPosition> positions;
    for (const ObstacleInstance* obstacle : _remaining) {
        if (obstacle->HealthLeft() <= 0) continue;
        for (const GridVector cell : obstacle->OccupyingGridPositions()) {
            for (const GridVector side : SearchDirections) {
                if (!_gridStateInfoProvider->IsGridPositionEmpty(cell + side)) continue;
                positions.push_back({cell, cell + side, obstacle->HealthLeft()});
            }
        }
    }
    return positions;
}

SceneObject* ObstacleFactory::TryGetObstacleAtTransform(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    return obstacle && obstacle->Model() ? &obstacle->Model()->object() : nullptr;
}

bool ObstacleFactory::ShouldAlwaysCritOnHit(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    return obstacle && obstacle->AlwaysCritOnHit;
}

std::optional<int> ObstacleFactory::TryGetObstacleGroupCount(GridVector cell) const {
    const ObstacleInstance* obstacle = TryGetAtPosition(cell);
    if (!obstacle) return {};
    return int(obstacle->OccupyingGridPositions().size());
}
