#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"

class ObstacleInstance;

// A path through the level, including both ends, and the total cost of its cells. By default, a cell costs the health
// of the obstacle on it.
struct ObstaclePath {
    double totalHealth = 0;
    std::vector<GridVector> path;
};

// Finds paths through the obstacles of the level. Free cells cost nothing. Each cell of an obstacle costs the
// obstacle's health, or what `adjustCost` returns. Barriers, buildings and magic obstacles are impassable. Throws if
// the start or the end is outside the level.
class IPathfinder {
public:
    using AdjustCost = FunctionRef<double(const ObstacleInstance&)>;

    // Returns whether the cell is inside the level, even if it is blocked.
    virtual bool IsPositionValid(GridVector position) const = 0;
    // Returns nothing if there is no path. Where obstacles are weak, the path is direct rather than as cheap as
    // possible.
    virtual std::optional<ObstaclePath> GetPathBetweenPoints(GridVector start, GridVector end,
                                                             AdjustCost adjustCost = {}) = 0;

    struct CostQuery {
        GridVector start;
        double targetCost = 0;
        int maxPoints = 0;
        double tolerance = std::numeric_limits<double>::max();
        std::optional<int> minDepthBounds, maxDepthBounds;  // the first row, and one past the last row
    };
    // Returns up to `maxPoints` cells whose path cost is closest to `targetCost`, best match first. Ignores cells that
    // cost nothing to reach.
    virtual std::vector<GridVector> TryGetClosestToCost(const CostQuery& query, AdjustCost adjustCost = {}) = 0;

protected:
    ~IPathfinder() = default;
};
