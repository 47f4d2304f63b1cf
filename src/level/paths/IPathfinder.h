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

// Finds ways through the obstacles of the level. Free cells cost nothing, an obstacle its health or what `adjustCost`
// says; barriers, buildings and magic obstacles bar the way. A start outside the level throws.
class IPathfinder {
public:
    using AdjustCost = FunctionRef<double(const ObstacleInstance&)>;

    virtual bool IsPositionValid(GridVector position) const = 0;  // whatever stands there
    // Rather straight than cheap.
    virtual std::optional<ObstaclePath> GetPathBetweenPoints(GridVector start, GridVector end,
                                                             AdjustCost adjustCost = {}) = 0;

    struct CostQuery {
        GridVector start;
        double targetCost = 0;
        int maxPoints = 0;
        double tolerance = std::numeric_limits<double>::max();
        std::optional<int> minDepthBounds, maxDepthBounds;  // rows from the first to before the second
    };
    // The cells that cost most nearly so much to reach, the nearest to it first. Those that cost nothing do not count.
    virtual std::vector<GridVector> TryGetClosestToCost(const CostQuery& query, AdjustCost adjustCost = {}) = 0;

protected:
    ~IPathfinder() = default;
};
