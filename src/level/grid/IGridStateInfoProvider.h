#pragma once
#include <optional>
#include <vector>

#include "core/util/FunctionRef.h"
#include "level/grid/IGridBaseOccupiedGroup.h"

// Answers questions about the cells of the level's grid; see LevelGridShape for its shape.
class IGridStateInfoProvider {
public:
    // A cell is empty when no level object covers or blocks it. The base of the workers is empty too, but nothing may
    // be put there.
    virtual bool IsGridPositionEmpty(GridVector pos) const = 0;
    virtual bool IsGridPositionWithinBounds(GridVector pos) const = 0;
    // Tells whether the cell is in play and beside an empty cell.
    virtual bool IsGridPositionAccessible(GridVector pos) const = 0;
    // Tells whether the cell is beside an empty cell or a barrier.
    virtual bool IsNextToUnOccupiedPosition(GridVector pos) const = 0;

    // Tells whether a marker can be moved from one cell to another. Markers fly, so the cells between do not matter.
    virtual bool IsClearPathBetweenGridPositions(GridVector origin, GridVector destination,
                                                 GroupType groupsToCheck = GroupType::All,
                                                 bool restrictToCurrentPlayArea = true) const = 0;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin, GridVector destination,
                                                           GroupType groupsToCheck = GroupType::All,
                                                           bool restrictToCurrentPlayArea = true) const;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin,
                                                           const std::vector<GridVector>& destinations,
                                                           GroupType groupsToCheck = GroupType::All) const;
    // Returns the nearest passable cell in play. With `accept`, it is the nearest one to which that function agrees.
    // With `limitArea`, only cells near by count.
    virtual std::optional<GridVector> TryGetNearestPassableGridPosition(GridVector targetDestination,
                                                                        FunctionRef<bool(GridVector)> accept = {},
                                                                        bool limitArea = false) const = 0;
    // Returns the cheapest way to any of the destinations, which leads through the obstacles that `canBreak` allows.
    // Without an origin, the way begins at the start of the level. The list is empty if there is no way.
    virtual std::vector<GridVector> GetPathThroughObstacles(std::optional<GridVector> origin,
                                                            const std::vector<GridVector>& destinations,
                                                            FunctionRef<bool(GridVector)> canBreak,
                                                            FunctionRef<double(GridVector)> getCost) const = 0;

    // These functions find cells for new workers and boxes. When the crew is full, a search finds none, unless
    // `ignoreSpawnLimit` is true.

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
    // Returns the marker that stands on a cell, whatever its kind. A marker that is dragged keeps its cell until it
    // lands.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector pos, const LivingObject* except = nullptr) const = 0;
    // HasRoom tells whether a marker can stand on the cell: neither another marker nor a box is there. HasRoomToMakeWay
    // is for markers that the player does not put there himself. They must not hide a chest or a treat box either.
    bool HasRoom(GridVector pos, const LivingObject* marker = nullptr) const;
    bool HasRoomToMakeWay(GridVector pos, const LivingObject* marker = nullptr) const;
    // Returns a cell for a marker whose own cell is taken. Cells where nothing lies come first, then cells where the
    // marker has room.
    std::optional<GridVector> TryGetRoomNear(GridVector pos) const;
    virtual void RegisterOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;
    // Registers a group on whose cells no marker may land.
    virtual void RegisterTemporaryOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;

    // These functions keep track of the player's progress through the level.

    virtual void AddGateOpened(int gatesOpened) = 0;
    virtual int TotalGatesOpened() const = 0;
    virtual int CurrentBasePositionZ() const = 0;
    virtual int MaxOccupiedZ() const = 0;       // Returns the row of the next closed gate, or else the last row.
    virtual int FurthestOccupiedZ() const = 0;  // Returns the last occupied row of the whole level.

protected:
    ~IGridStateInfoProvider() = default;
};
