#include "level/obstacles/ObstacleUtility.h"

#include <algorithm>
#include <cmath>

#include "level/api/IWorker.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"

std::vector<GridVector> GetAllWorkerPositions(const std::vector<IWorkerInfoProviderBase*>& families) {
    std::vector<GridVector> positions;
    for (const IWorkerInfoProviderBase* family : families) {
        for (int i = 0; i < family->TotalActiveWorkers(); ++i) {
            const IWorker& worker = (*family)[i];
            if (worker.Locked() || std::ranges::find(positions, worker.Pos()) != positions.end()) continue;
            positions.push_back(worker.Pos());
        }
    }
    return positions;
}

bool IsObstacleAccessible(const ObstacleInstance& obstacle, const std::vector<GridVector>& workerPositions,
                          const IGridStateInfoProvider& gridState, bool restrictToCurrentPlayArea) {
    if (obstacle.IsBeingAttacked()) return true;
    for (const GridVector worker : workerPositions) {
        for (const GridVector cell : obstacle.OccupyingGridPositions()) {
            if (gridState.IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(worker, cell, GroupType::NonMarkers,
                                                                            restrictToCurrentPlayArea)) {
                return true;
            }
        }
    }
    return false;
}

float GetClosestDistanceFromPoint(const ObstacleInstance& obstacle, GridVector point) {
    float closest = std::numeric_limits<float>::max();
    for (const GridVector cell : obstacle.OccupyingGridPositions()) {
        closest = std::min(closest, float((point - cell).sqrMagnitude()));
    }
    return std::sqrt(closest);
}

int GetSectionIndex(int depth, const std::vector<int>& depthMarkers) {
    int index = int(depthMarkers.size());
    while (index > 0 && depthMarkers[index - 1] >= depth) --index;
    return index;
}

std::vector<ObstacleInstance*> GetObstaclesInSameSection(int sectionIndex, const ObstacleFactory& factory,
                                                         const std::vector<int>& depthMarkers) {
    std::vector<ObstacleInstance*> obstacles;
    for (ObstacleInstance* obstacle : factory.RemainingObstaclesByList()) {
        if (GetSectionIndex(obstacle->IdPos().z, depthMarkers) == sectionIndex) obstacles.push_back(obstacle);
    }
    return obstacles;
}
