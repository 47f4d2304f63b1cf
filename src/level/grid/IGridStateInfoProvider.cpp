#include "level/grid/IGridStateInfoProvider.h"

#include <algorithm>

#include "level/grid/LevelGridShape.h"

bool IGridStateInfoProvider::IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin,
                                                                               GridVector destination,
                                                                               GroupType groupsToCheck,
                                                                               bool restrictToCurrentPlayArea) const {
    const auto isClearTo = [&](GridVector cell) {
        return IsClearPathBetweenGridPositions(origin, cell, groupsToCheck, restrictToCurrentPlayArea);
    };
    return isClearTo(destination) ||
           std::ranges::any_of(LevelGridShape::ADJACENT_SEARCH_DIRECTIONS,
                               [&](GridVector side) { return isClearTo(destination + side); });
}

bool IGridStateInfoProvider::IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(
    GridVector origin, const std::vector<GridVector>& destinations, GroupType groupsToCheck) const {
    return std::ranges::any_of(destinations, [&](GridVector destination) {
        return IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(origin, destination, groupsToCheck);
    });
}

bool IGridStateInfoProvider::HasRoom(GridVector pos, const LivingObject* marker) const {
    return !IsOccupiedBy(GroupType::Boxes, pos) && !TryGetMarkerAt(pos, marker);
}

bool IGridStateInfoProvider::HasRoomToMakeWay(GridVector pos, const LivingObject* marker) const {
    return HasRoom(pos, marker) && !IsOccupiedBy(GroupType::LevelChests | GroupType::LevelTreatBoxes, pos);
}

std::optional<GridVector> IGridStateInfoProvider::TryGetRoomNear(GridVector pos) const {
    if (const auto free = TryGetNearestAvailableSpawnLocation(pos, {}, true)) return free;
    return TryGetNearestPassableGridPosition(pos, [this](GridVector cell) { return HasRoom(cell); });
}
