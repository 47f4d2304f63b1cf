#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

class SceneObject;

// An obstacle's cell, and a cell next to it that no obstacle covers. There may already be a worker on that cell.
struct WorkPosition {
    GridVector ObstaclePos, WorkPos;
    double HealthLeft = 0;
};

// Finds obstacles for workers to dig at. An obstacle can be looked up by any cell that it covers.
class ITargetInfoProvider {
public:
    virtual bool IsViableTargetAt(GridVector cell) const = 0;
    virtual std::vector<WorkPosition> GetAllAvailableWorkPositions() const = 0;
    // Returns the cell that a worker at `workerPos` should dig at: the neighbour in the direction `targetDir` if it is
    // a viable target, otherwise the neighbouring target with the least health left.
    virtual std::optional<GridVector> TryGetAdjacentTargetForPosition(GridVector workerPos,
                                                                      GridVector targetDir) const = 0;
    // Returns the cell next to `workerPos` that belongs to the obstacle at `target`. Returns an empty optional if there
    // is none, or if workers cannot dig at that obstacle.
    virtual std::optional<GridVector> TryGetSideOfTarget(GridVector target, GridVector workerPos) const = 0;
    // Returns the scene object of the obstacle on a cell, or null.
    virtual SceneObject* TryGetObstacleAtTransform(GridVector cell) const = 0;
    virtual bool ShouldAlwaysCritOnHit(GridVector cell) const = 0;
    // Returns the number of cells that the obstacle covers.
    virtual std::optional<int> TryGetObstacleGroupCount(GridVector cell) const = 0;
    virtual bool IsFinalGateObstacleAlive() const = 0;
    virtual void DestroyObstacle(GridVector cell) = 0;
    virtual bool IsObstacleActive(GridVector cell) const = 0;

protected:
    ~ITargetInfoProvider() = default;
};
