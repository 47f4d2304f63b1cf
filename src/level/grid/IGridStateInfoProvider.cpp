#include "level/grid/IGridStateInfoProvider.h"

#include <algorithm>

bool IGridStateInfoProvider::IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin,
                                                                               GridVector destination,
                                                                               GroupType groupsToCheck,
                                                                               bool restrictToCurrentPlayArea) const {
    const GridVector cells[] = {{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    return std::ranges::any_of(cells, [&](GridVector offset) {
        return IsClearPathBetweenGridPositions(origin, destination + offset, groupsToCheck, restrictToCurrentPlayArea);
    });
}

bool IGridStateInfoProvider::IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(
    GridVector origin, const std::vector<GridVector>& destinations, GroupType groupsToCheck) const {
    return std::ranges::any_of(destinations, [&](GridVector destination) {
        return IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(origin, destination, groupsToCheck);
    });
}
