#include <algorithm>

#include "level/grid/LevelGridSettings.h"
#include "level/grid/LevelGridState.h"
#include "level/paths/FindOptimalPath.h"

// This file contains most of LevelGridState's cell queries, and its searches for free cells and paths.

bool LevelGridState::IsGridPositionEmpty(GridVector pos) const {
    return !_occupied.Contains(pos) && !_blocked.Contains(pos);
}

bool LevelGridState::IsGridPositionPassable(GridVector pos) const {
    return IsGridPositionEmpty(pos) && !_base.Contains(pos);
}

bool LevelGridState::IsGridPositionWithinBounds(GridVector pos) const {
    return pos.x >= 0 && pos.x < LevelGridShape::Columns && pos.z >= LevelGridShape::FirstRow && pos.z <= LastRow();
}

bool LevelGridState::IsGridPositionAccessible(GridVector pos) const {
    return pos.z <= _maxOccupiedZ &&
           std::ranges::any_of(LevelGridShape::ADJACENT_SEARCH_DIRECTIONS, [&](GridVector side) {
               return IsGridPositionEmpty(pos + side) && IsGridPositionWithinBounds(pos + side);
           });
}

bool LevelGridState::IsNextToUnOccupiedPosition(GridVector pos) const {
    return std::ranges::any_of(LevelGridShape::ADJACENT_SEARCH_DIRECTIONS, [&](GridVector side) {
        return IsGridPositionWithinBounds(pos + side) && !_occupied.Contains(pos + side);
    });
}

bool LevelGridState::IsClearPathBetweenGridPositions(GridVector origin, GridVector destination, GroupType groupsToCheck,
                                                     bool restrictToCurrentPlayArea) const {
    if (origin == destination) return true;
    if (!IsGridPositionWithinBounds(destination) || !IsGridPositionPassable(destination)) return false;
    for (const IGridBaseOccupiedGroup* group : _temporaryOccupiedGroups) {
        if (Contains(groupsToCheck, group->GetGroupType()) && group->IsPositionOccupied(destination, 0, true))
            return false;
    }
    return _gates.empty() || !restrictToCurrentPlayArea || destination.z <= _maxOccupiedZ;
}

std::optional<GridVector> LevelGridState::TryGetNearestPassableGridPosition(GridVector targetDestination,
                                                                            FunctionRef<bool(GridVector)> accept,
                                                                            bool limitArea) const {
    const int x = targetDestination.x, z = std::min(_furthestUnOccupiedZ, targetDestination.z);
    const int rows = limitArea ? 3 : 20;
    const int firstColumn = limitArea ? std::max(x - 3, 0) : 0;
    const int endColumn = limitArea ? std::min(x + 3, LevelGridShape::Columns) : LevelGridShape::Columns;
    std::optional<GridVector> best;
    int bestDistance = 0;
    for (int column = firstColumn; column < endColumn; ++column) {
        for (int row = std::max(z - rows, LevelGridShape::FirstRow); row <= std::min(_maxOccupiedZ, z + rows); ++row) {
            const GridVector cell{column, row};
            const int distance = (cell - GridVector{x, z}).sqrMagnitude();
            if (best && distance >= bestDistance) continue;
            if (!IsGridPositionPassable(cell) || !IsGridPositionWithinBounds(cell) || (accept && !accept(cell)))
                continue;
            best = cell;
            bestDistance = distance;
        }
    }
    return best;
}

std::vector<GridVector> LevelGridState::GetPathThroughObstacles(std::optional<GridVector> origin,
                                                                const std::vector<GridVector>& destinations,
                                                                FunctionRef<bool(GridVector)> canBreak,
                                                                FunctionRef<double(GridVector)> getCost) const {
    constexpr GridVector start{3, LevelGridShape::FirstRow};
    constexpr int lastRow = 100;
    return FindOptimalPath(
        origin.value_or(start), destinations,
        [&](GridVector cell) {
            return cell.z >= LevelGridShape::FirstRow && cell.z <= lastRow && cell.x >= 0 &&
                   cell.x < LevelGridShape::Columns && !_blocked.Contains(cell) &&
                   (!_occupied.Contains(cell) || canBreak(cell));
        },
        getCost);
}

bool LevelGridState::CheckSpawnPosition(GridVector pos, const std::vector<GridVector>& ignorePositions) const {
    return std::ranges::find(ignorePositions, pos) == ignorePositions.end() && IsGridPositionWithinBounds(pos) &&
           IsGridPositionPassable(pos) && !PositionOccupied(pos, -1, true);
}

bool LevelGridState::CanSpawn(bool ignoreSpawnLimit) const {
    return _levelStateData && (ignoreSpawnLimit || HasFreeSpawnSlots());
}

int LevelGridState::FirstSpawnRow() const {
    const int base = CurrentBasePositionZ();
    return _levelGridSettings.MaxBaseOccupiedSpawnLocalOffsetZ + (base > 0 ? base + 4 : 0);
}

std::optional<GridVector> LevelGridState::TryGetAvailableSpawnLocation(const std::vector<GridVector>& ignorePositions,
                                                                       bool ignoreSpawnLimit, int skipCount) const {
    if (!CanSpawn(ignoreSpawnLimit)) return {};
    bool toTheRight = true;
    for (int z = FirstSpawnRow(); z < _maxOccupiedZ; ++z, toTheRight = !toTheRight) {
        for (int i = 0; i < LevelGridShape::Columns; ++i) {
            const GridVector cell{toTheRight ? i : LevelGridShape::Columns - 1 - i, z};
            if (CheckSpawnPosition(cell, ignorePositions) && skipCount-- == 0) return cell;
        }
    }
    return {};
}

std::optional<GridVector> LevelGridState::TryGetNearestAvailableSpawnLocation(
    GridVector nearTo, const std::vector<GridVector>& ignorePositions, bool ignoreSpawnLimit) const {
    if (!CanSpawn(ignoreSpawnLimit)) return {};
    constexpr GridVector around[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
    const int firstRow = FirstSpawnRow();
    std::vector<GridVector> queue{nearTo};
    GridCellSet queued;
    queued.Add(nearTo);
    for (size_t next = 0; next < queue.size(); ++next) {
        const GridVector cell = queue[next];
        if (CheckSpawnPosition(cell, ignorePositions)) return cell;
        for (const GridVector side : around) {
            const GridVector neighbour = cell + side;
            if (neighbour.z < firstRow || neighbour.z >= _maxOccupiedZ || neighbour.x < 0 ||
                neighbour.x >= LevelGridShape::Columns || queued.Contains(neighbour))
                continue;
            queued.Add(neighbour);
            queue.push_back(neighbour);
        }
    }
    return {};
}
