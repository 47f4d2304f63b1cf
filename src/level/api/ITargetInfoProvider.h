#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

class SceneObject;

// An obstacle's cell, and a free cell beside it from which a worker can dig.
struct WorkPosition {
    GridVector ObstaclePos, WorkPos;
    double HealthLeft = 0;
};

// Tells what workers can dig at. An obstacle is found by any of the cells that it covers.
class ITargetInfoProvider {
public:
    virtual bool IsViableTargetAt(GridVector cell) const = 0;
    virtual std::vector<WorkPosition> GetAllAvailableWorkPositions() const = 0;
    // Returns the cell at which a worker on `workerPos` digs. That is the next cell in the direction `targetDir`, if
    // workers can dig there. Otherwise it is the neighbouring cell whose obstacle has the least health left.
    virtual std::optional<GridVector> TryGetAdjacentTargetForPosition(GridVector workerPos,
                                                                      GridVector targetDir) const = 0;
    // Returns the cell beside the worker that belongs to the obstacle at `target`, if there is one.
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
