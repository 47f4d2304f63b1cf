#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"

class ObstacleInstance;

// A way through the level, both ends included, and the health of the obstacles in it.
struct ObstaclePath {
    double totalHealth = 0;
    std::vector<GridVector> path;
};

// Finds ways through the obstacles of the level. A free cell costs nothing. An obstacle costs its health, or what
// `adjustCost` returns. Barriers, buildings and magic obstacles bar the way. Throws if the start or the end is outside
// the level.
class IPathfinder {
public:
    using AdjustCost = FunctionRef<double(const ObstacleInstance&)>;

    // Tells whether the cell is inside the level, whatever stands there.
    virtual bool IsPositionValid(GridVector position) const = 0;
    // Among weak obstacles, prefers a straight way to a cheap one.
    virtual std::optional<ObstaclePath> GetPathBetweenPoints(GridVector start, GridVector end,
                                                             AdjustCost adjustCost = {}) = 0;

    struct CostQuery {
        GridVector start;
        double targetCost = 0;
        int maxPoints = 0;
        double tolerance = std::numeric_limits<double>::max();
        std::optional<int> minDepthBounds, maxDepthBounds;  // the first row, and the row after the last
    };
    // Returns the cells that cost about `targetCost` to reach, the closest to it first. Cells that cost nothing do not
    // count.
    virtual std::vector<GridVector> TryGetClosestToCost(const CostQuery& query, AdjustCost adjustCost = {}) = 0;

protected:
    ~IPathfinder() = default;
};
