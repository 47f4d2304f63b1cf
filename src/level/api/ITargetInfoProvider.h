#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

class SceneObject;

// A free cell from which an obstacle can be reached.
struct WorkPosition {
    GridVector ObstaclePos, WorkPos;
    double HealthLeft = 0;
};

// What there is to dig at. A cell is any that an obstacle covers.
class ITargetInfoProvider {
public:
    virtual bool IsViableTargetAt(GridVector cell) const = 0;
    virtual std::vector<WorkPosition> GetAllAvailableWorkPositions() const = 0;
    // The cell beside a worker that it digs at: in the wanted direction, else the one with the least health left.
    virtual std::optional<GridVector> TryGetAdjacentTargetForPosition(GridVector workerPos,
                                                                      GridVector targetDir) const = 0;
    // Where a worker digs at the obstacle that covers `target`: the cell of it that he stands beside, if he does.
    virtual std::optional<GridVector> TryGetSideOfTarget(GridVector target, GridVector workerPos) const = 0;
    // What shows the obstacle on a cell; null without one.
    virtual SceneObject* TryGetObstacleAtTransform(GridVector cell) const = 0;
    virtual bool ShouldAlwaysCritOnHit(GridVector cell) const = 0;
    virtual std::optional<int> TryGetObstacleGroupCount(GridVector cell) const = 0;  // cells that it covers
    virtual bool IsFinalGateObstacleAlive() const = 0;
    virtual void DestroyObstacle(GridVector cell) = 0;
    virtual bool IsObstacleActive(GridVector cell) const = 0;

protected:
    ~ITargetInfoProvider() = default;
};
