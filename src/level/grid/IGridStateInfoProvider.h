#pragma once
#include <optional>
#include <vector>

#include "core/util/FunctionRef.h"
#include "level/grid/IGridBaseOccupiedGroup.h"

// Provides the state of the cells of the level's grid. LevelGridShape has the grid's dimensions.
class IGridStateInfoProvider {
public:
    // Returns whether no obstacle, building, closed gate or barrier covers the cell. Workers, boxes and pickups are
    // ignored. The workers' base counts as empty, but nothing may be placed on it.
    virtual bool IsGridPositionEmpty(GridVector pos) const = 0;
    virtual bool IsGridPositionWithinBounds(GridVector pos) const = 0;
    // Returns whether the cell is in the current play area and next to an empty cell.
    virtual bool IsGridPositionAccessible(GridVector pos) const = 0;
    // Returns whether the cell is next to an empty cell or a barrier.
    virtual bool IsNextToUnOccupiedPosition(GridVector pos) const = 0;

    // Returns whether a marker (worker, pet or bomb) can be moved from one cell to another. Markers fly, so the cells
    // in between do not matter.
    virtual bool IsClearPathBetweenGridPositions(GridVector origin, GridVector destination,
                                                 GroupType groupsToCheck = GroupType::All,
                                                 bool restrictToCurrentPlayArea = true) const = 0;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin, GridVector destination,
                                                           GroupType groupsToCheck = GroupType::All,
                                                           bool restrictToCurrentPlayArea = true) const;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin,
                                                           const std::vector<GridVector>& destinations,
                                                           GroupType groupsToCheck = GroupType::All) const;
    // Returns the nearest passable cell in the play area. If `accept` is given, it must return true for the cell. With
    // `limitArea`, searches only nearby cells.
    virtual std::optional<GridVector> TryGetNearestPassableGridPosition(GridVector targetDestination,
                                                                        FunctionRef<bool(GridVector)> accept = {},
                                                                        bool limitArea = false) const = 0;
    // Returns the cheapest path to any of the destinations, or an empty list if there is none. The path may lead
    // through obstacles for which `canBreak` returns true. Without an origin, it begins at the start of the level.
    virtual std::vector<GridVector> GetPathThroughObstacles(std::optional<GridVector> origin,
                                                            const std::vector<GridVector>& destinations,
                                                            FunctionRef<bool(GridVector)> canBreak,
                                                            FunctionRef<double(GridVector)> getCost) const = 0;

    // These functions find cells for new workers and boxes. Once the worker limit is reached, the searches find no cell
    // unless `ignoreSpawnLimit` is true.

    virtual bool CheckSpawnPosition(GridVector pos, const std::vector<GridVector>& ignorePositions = {}) const = 0;
    virtual std::optional<GridVector> TryGetNearestAvailableSpawnLocation(
        GridVector nearTo, const std::vector<GridVector>& ignorePositions = {},
        bool ignoreSpawnLimit = false) const = 0;
    virtual std::optional<GridVector> TryGetAvailableSpawnLocation(const std::vector<GridVector>& ignorePositions = {},
                                                                   bool ignoreSpawnLimit = false,
                                                                   int skipCount = 0) const = 0;
    virtual bool HasFreeSpawnSlots() const = 0;
    virtual int MaxBaseOccupiedLimit() const = 0;

    virtual bool IsOccupiedBy(GroupType groups, GridVector pos) const = 0;
    // Returns the marker on a cell, or null. A marker that is being dragged keeps its cell until it lands.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector pos, const LivingObject* except = nullptr) const = 0;
    // HasRoom returns whether the cell has neither a box nor another marker on it. HasRoomToMakeWay is for markers that
    // the game moves automatically: they must not cover a chest or a treat box either.
    bool HasRoom(GridVector pos, const LivingObject* marker = nullptr) const;
    bool HasRoomToMakeWay(GridVector pos, const LivingObject* marker = nullptr) const;
    // Returns a cell for a marker whose own cell is taken. Prefers free cells to cells that only satisfy HasRoom.
    std::optional<GridVector> TryGetRoomNear(GridVector pos) const;
    virtual void RegisterOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;
    // Registers a group of objects that markers cannot land on, such as boxes.
    virtual void RegisterTemporaryOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;

    // These functions keep track of the player's progress through the level.

    virtual void AddGateOpened(int gatesOpened) = 0;
    virtual int TotalGatesOpened() const = 0;
    virtual int CurrentBasePositionZ() const = 0;
    // Returns the row of the next closed gate, or the last row if all gates are open.
    virtual int MaxOccupiedZ() const = 0;
    virtual int FurthestOccupiedZ() const = 0;  // Returns the last occupied row of the whole level.

protected:
    ~IGridStateInfoProvider() = default;
};
