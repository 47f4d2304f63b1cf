#include "level/paths/AStarPathfinder.h"

#include <algorithm>
#include <cmath>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/paths/LevelDistribution.h"

static constexpr double Impassable = std::numeric_limits<double>::max();

bool AStarPathfinder::IsPositionValid(GridVector position) const {
    return position.x >= 0 && position.x < _levelDistribution->Width() && position.z >= LevelGridShape::FirstRow &&
           position.z < _levelDistribution->Depth();
}

int AStarPathfinder::IndexOf(GridVector cell) const {
    return cell.x + _levelDistribution->Width() * (cell.z - LevelGridShape::FirstRow);
}

GridVector AStarPathfinder::CellOf(int index) const {
    const int width = _levelDistribution->Width();
    return {index % width, index / width + LevelGridShape::FirstRow};
}

double AStarPathfinder::PriceOf(GridVector cell, const Search& search) {
    double& price = _nodes[IndexOf(cell)].price;
    if (price >= 0) return price;
    switch ((*_levelDistribution)[cell]) {
        case CellType::None: return price = 0;
        case CellType::Obstacle: {
            const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
            if (!obstacle) return price = 0;
            return price = std::max(0.0, search.adjustCost ? search.adjustCost(*obstacle) : obstacle->HealthLeft());
        }
        default: return price = Impassable;
    }
}

int AStarPathfinder::TakeCheapest() {
    const auto cheapest = std::ranges::min_element(_open, {}, [this](int index) { return _nodes[index].FinalCost(); });
    const int index = *cheapest;
    *cheapest = _open.back();
    _open.pop_back();
    return index;
}

// Searches from the start to the end or, without an end, through all reachable cells. Returns false if the map has no
// cells, the start is blocked or the end cannot be reached.
bool AStarPathfinder::Run(const Search& search) {
    const int width = _levelDistribution->Width();
    _nodes.assign(width * (_levelDistribution->Depth() - LevelGridShape::FirstRow), GridNode());
    if (_nodes.empty()) return false;
    if (!IsPositionValid(search.start)) throw Error("The start {} is outside the level", search.start.ToString());
    if (search.end && !IsPositionValid(*search.end))
        throw Error("The end {} is outside the level", search.end->ToString());
    if (PriceOf(search.start, search) == Impassable) {
        logError("[AStarPathfinder] Unable to find {}, starting point is impassable", search.end ? "path" : "points");
        return false;
    }

    // The heuristic overestimates the cost of weak obstacles, so paths through them are direct rather than cheap.
    const auto estimate = [&](GridVector cell) {
        return search.end ? 1000.0 * (std::abs(cell.x - search.end->x) + std::abs(cell.z - search.end->z)) : 0;
    };
    const int start = IndexOf(search.start);
    _nodes[start] = {true, -1, _nodes[start].price, _nodes[start].price, estimate(search.start)};
    _open = {start};
    while (!_open.empty()) {
        const int index = TakeCheapest();
        const GridVector cell = CellOf(index);
        if (search.end == cell) return true;
        for (const GridVector side : {GridVector{0, 1}, {-1, 0}, {1, 0}, {0, -1}}) {
            const GridVector next = cell + side;
            if (!IsPositionValid(next) || next.z < search.firstRow || next.z >= search.endRow) continue;
            const double price = PriceOf(next, search);
            if (price == Impassable) continue;
            GridNode& node = _nodes[IndexOf(next)];
            const double cost = _nodes[index].runningCost + price;
            if (node.isReached && cost >= node.runningCost) continue;
            if (!node.isReached) _open.push_back(IndexOf(next));
            node = {true, index, price, cost, estimate(next)};
        }
    }
    return !search.end;
}

std::optional<ObstaclePath> AStarPathfinder::GetPathBetweenPoints(GridVector start, GridVector end,
                                                                  AdjustCost adjustCost) {
    if (!Run({start, end, LevelGridShape::FirstRow, _levelDistribution->Depth(), adjustCost})) return {};
    ObstaclePath way;
    for (int index = IndexOf(end); index >= 0; index = _nodes[index].previous) {
        way.path.push_back(CellOf(index));
        way.totalHealth += _nodes[index].price;
    }
    std::ranges::reverse(way.path);
    return way;
}

std::vector<GridVector> AStarPathfinder::TryGetClosestToCost(const CostQuery& query, AdjustCost adjustCost) {
    if (!Run({query.start,
              {},
              query.minDepthBounds.value_or(LevelGridShape::FirstRow),
              query.maxDepthBounds.value_or(_levelDistribution->Depth()),
              adjustCost}))
        return {};
    std::vector<std::pair<double, int>> found;  // difference from the target cost, and node index
    for (int index = 0; index < int(_nodes.size()); ++index) {
        const double difference = std::abs(query.targetCost - _nodes[index].runningCost);
        if (_nodes[index].isReached && _nodes[index].runningCost > 0 && difference < query.tolerance)
            found.push_back({difference, index});
    }
    std::ranges::sort(found);
    std::vector<GridVector> cells;
    for (const auto& [difference, index] : found) {
        if (int(cells.size()) >= query.maxPoints) break;
        cells.push_back(CellOf(index));
    }
    return cells;
}
