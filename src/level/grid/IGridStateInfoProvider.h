#pragma once
#include <optional>
#include <vector>

#include "core/util/FunctionRef.h"
#include "level/grid/IGridBaseOccupiedGroup.h"

// What is where on the grid of the level; see LevelGrid for its shape.
class IGridStateInfoProvider {
public:
    // A cell is empty when no level object covers or blocks it. The base of the workers is empty too, but nothing may
    // be put there.
    virtual bool IsGridPositionEmpty(GridVector pos) const = 0;
    virtual bool IsGridPositionWithinBounds(GridVector pos) const = 0;
    virtual bool IsGridPositionAccessible(GridVector pos) const = 0;    // in play, with an empty cell beside it
    virtual bool IsNextToUnOccupiedPosition(GridVector pos) const = 0;  // where also a barrier counts as free

    // Whether somebody can be put from one cell to another. They fly, so what lies between does not matter.
    virtual bool IsClearPathBetweenGridPositions(GridVector origin, GridVector destination,
                                                 GroupType groupsToCheck = GroupType::All,
                                                 bool restrictToCurrentPlayArea = true) const = 0;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin, GridVector destination,
                                                           GroupType groupsToCheck = GroupType::All,
                                                           bool restrictToCurrentPlayArea = true) const;
    bool IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(GridVector origin,
                                                           const std::vector<GridVector>& destinations,
                                                           GroupType groupsToCheck = GroupType::All) const;
    // The nearest one that `accept` agrees to, if it is given; in all of the rows in play, or only near by.
    virtual std::optional<GridVector> TryGetNearestPassableGridPosition(GridVector targetDestination,
                                                                        FunctionRef<bool(GridVector)> accept = {},
                                                                        bool limitArea = false) const = 0;
    // The cheapest way to any of the destinations, through obstacles where `canBreak` says so; from the start of the
    // level if there is no origin. Empty when there is none.
    virtual std::vector<GridVector> GetPathThroughObstacles(std::optional<GridVector> origin,
                                                            const std::vector<GridVector>& destinations,
                                                            FunctionRef<bool(GridVector)> canBreak,
                                                            FunctionRef<double(GridVector)> getCost) const = 0;

    // Places for new workers and boxes. There are only so many, unless the limit is ignored.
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
    // Who stands on a cell, whatever kind of marker it is. One that is dragged keeps its own until it lands, and one
    // that is still in the air has none.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector pos, const Living* except = nullptr) const = 0;
    // A marker can stand where nobody else does and no box is, whose taps it would take. One that the player does not
    // put there hides no chest or treat box either.
    bool HasRoom(GridVector pos, const Living* marker = nullptr) const;
    bool HasRoomToMakeWay(GridVector pos, const Living* marker = nullptr) const;
    // For one whose cell is taken: where nothing lies, or else where it has room.
    std::optional<GridVector> TryGetRoomNear(GridVector pos) const;
    virtual void RegisterOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;
    virtual void RegisterTemporaryOccupiedGroup(const IGridBaseOccupiedGroup& group) = 0;  // they also bar the way

    // How far the player is.
    virtual void AddGateOpened(int gatesOpened) = 0;
    virtual int TotalGatesOpened() const = 0;
    virtual int CurrentBasePositionZ() const = 0;
    virtual int MaxOccupiedZ() const = 0;       // the row of the next closed gate, or else the last one
    virtual int FurthestOccupiedZ() const = 0;  // of the whole level

protected:
    ~IGridStateInfoProvider() = default;
};
