#include "level/paths/FindOptimalPath.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <unordered_map>

namespace {
// The open list of the search: cells that have been found but not yet searched. Ties go to the cell in the lowest slot,
// and a new cell reuses the slot that was freed most recently. This decides which of several equally good paths is
// found.
class OpenCells {
public:
    struct Entry {
        GridVector cell;
        double promise;
        bool taken;
    };
    bool Empty() const { return _count == 0; }
    void Put(GridVector cell, double promise) {
        const auto place = std::ranges::find_if(_places, [&](const Entry& e) { return e.taken && e.cell == cell; });
        if (place != _places.end()) {
            place->promise = promise;
            return;
        }
        ++_count;
        if (_freed.empty()) return _places.push_back({cell, promise, true});
        _places[_freed.back()] = {cell, promise, true};
        _freed.pop_back();
    }
    GridVector TakeBest() {
        size_t best = _places.size();
        for (size_t i = 0; i < _places.size(); ++i) {
            if (_places[i].taken && (best == _places.size() || _places[i].promise < _places[best].promise)) best = i;
        }
        _places[best].taken = false;
        _freed.push_back(best);
        const GridVector cell = _places[best].cell;
        if (--_count == 0) {
            _places.clear();
            _freed.clear();
        }
        return cell;
    }

private:
    std::vector<Entry> _places;
    std::vector<size_t> _freed;
    int _count = 0;
};

class Search {
public:
    Search(FunctionRef<bool(GridVector)> canEnter, FunctionRef<double(GridVector)> getCost)
        : _canEnter(canEnter), _getCost(getCost) {}

    std::vector<GridVector> FindPath(GridVector start, GridVector goal) {
        struct Step {
            GridVector from;
            double cost = 0;
            bool closed = false;
        };
        std::unordered_map<GridVector, Step> steps{{start, {start}}};
        OpenCells open;
        open.Put(start, 0);
        while (!open.Empty()) {
            const GridVector cell = open.TakeBest();
            if (cell == goal) {
                std::vector<GridVector> path{goal};
                while (path.back() != start) path.push_back(steps[path.back()].from);
                std::ranges::reverse(path);
                return path;
            }
            steps[cell].closed = true;
            const double costSoFar = steps[cell].cost;
            for (const GridVector side : {GridVector{1, 0}, {0, 1}, {0, -1}, {-1, 0}}) {
                const GridVector next = cell + side;
                if (next != goal && !CanEnter(next)) continue;
                const double cost = costSoFar + Cost(next);
                const auto [known, isNew] = steps.try_emplace(next, Step{cell, cost});
                if (!isNew) {
                    if (known->second.closed || cost >= known->second.cost) continue;
                    known->second = {cell, cost};
                }
                // Distance is only a tie-breaker between paths of equal cost.
                open.Put(next, cost + 0.0001 * (std::abs(next.x - goal.x) + std::abs(next.z - goal.z)));
            }
        }
        return {};
    }

    double Cost(GridVector cell) {
        std::optional<double>& cost = _asked[cell].cost;
        if (!cost) cost = _getCost(cell);
        return *cost;
    }

private:
    bool CanEnter(GridVector cell) {
        std::optional<bool>& canEnter = _asked[cell].canEnter;
        if (!canEnter) canEnter = _canEnter(cell);
        return *canEnter;
    }

    struct Answers {
        std::optional<bool> canEnter;
        std::optional<double> cost;
    };
    FunctionRef<bool(GridVector)> _canEnter;
    FunctionRef<double(GridVector)> _getCost;
    // Caches the results of `_canEnter` and `_getCost`, so that each is called only once per cell.
    std::unordered_map<GridVector, Answers> _asked;
};
}  // namespace

std::vector<GridVector> FindOptimalPath(GridVector start, const std::vector<GridVector>& destinations,
                                        FunctionRef<bool(GridVector)> canEnter,
                                        FunctionRef<double(GridVector)> getCost) {
    Search search(canEnter, getCost);
    std::vector<GridVector> best;
    double bestCost = 0;
    for (const GridVector destination : destinations) {
        std::vector<GridVector> path = search.FindPath(start, destination);
        if (path.empty()) continue;
        double cost = 0;
        for (const GridVector cell : path) cost += search.Cost(cell);
        if (!best.empty() && (cost > bestCost || (cost == bestCost && path.size() >= best.size()))) continue;
        best = std::move(path);
        bestCost = cost;
    }
    return best;
}
