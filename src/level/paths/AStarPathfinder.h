#pragma once
#include "engine/base/scope.h"
#include "level/paths/IPathfinder.h"

class ILevelDistribution;
class ObstacleFactory;

// A* search on the grid of the level. Reuses its buffers between searches.
class AStarPathfinder : public LivingObject, public IPathfinder {
public:
    bool IsPositionValid(GridVector position) const override;
    std::optional<ObstaclePath> GetPathBetweenPoints(GridVector start, GridVector end, AdjustCost adjustCost) override;
    std::vector<GridVector> TryGetClosestToCost(const CostQuery& query, AdjustCost adjustCost) override;

private:
    struct GridNode {
        bool isReached = false;
        int previous = -1;  // -1 for the start
        double price = -1;  // cost of entering the cell; negative until it is calculated
        double runningCost = 0, remainingEstimate = 0;
        double FinalCost() const { return runningCost + remainingEstimate; }
    };
    struct Search {
        GridVector start;
        std::optional<GridVector> end;
        int firstRow, endRow;
        AdjustCost adjustCost;
    };
    bool Run(const Search& search);
    double PriceOf(GridVector cell, const Search& search);
    int IndexOf(GridVector cell) const;
    GridVector CellOf(int index) const;
    int TakeCheapest();

    Inject<ILevelDistribution> _levelDistribution;
    Inject<ObstacleFactory> _obstacleFactory;
    std::vector<GridNode> _nodes;  // the cells of the level, row by row
    std::vector<int> _open;
};
