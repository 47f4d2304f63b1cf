#pragma once
#include "core/save/data/LevelStateData.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "level/grid/GridCellSet.h"
#include "level/grid/IGridStateInfoProvider.h"

class CheckPointStatService;
class ConfigService;
class ICardInfo;
class LevelKit;
class TreatBoxService;
struct GateOpenedEvent;
struct GridObjectChangedEvent;
struct LevelGridSettings;

// Tracks which cells are occupied. Level objects report changes with GridObjectChangedEvent. Also moves the workers'
// base, which takes up two rows at the most recently opened checkpoint.
class LevelGridState : public LivingObject, public IGridStateInfoProvider {
public:
    LevelGridState();

    bool IsGridPositionEmpty(GridVector pos) const override;
    bool IsGridPositionPassable(GridVector pos) const;  // Returns whether the cell is empty and not part of the base.
    bool IsGridPositionWithinBounds(GridVector pos) const override;
    bool IsGridPositionAccessible(GridVector pos) const override;
    bool IsNextToUnOccupiedPosition(GridVector pos) const override;
    bool IsClearPathBetweenGridPositions(GridVector origin, GridVector destination,
                                         GroupType groupsToCheck = GroupType::All,
                                         bool restrictToCurrentPlayArea = true) const override;
    std::optional<GridVector> TryGetNearestPassableGridPosition(GridVector targetDestination,
                                                                FunctionRef<bool(GridVector)> accept = {},
                                                                bool limitArea = false) const override;
    std::vector<GridVector> GetPathThroughObstacles(std::optional<GridVector> origin,
                                                    const std::vector<GridVector>& destinations,
                                                    FunctionRef<bool(GridVector)> canBreak,
                                                    FunctionRef<double(GridVector)> getCost) const override;

    bool CheckSpawnPosition(GridVector pos, const std::vector<GridVector>& ignorePositions = {}) const override;
    std::optional<GridVector> TryGetNearestAvailableSpawnLocation(GridVector nearTo,
                                                                  const std::vector<GridVector>& ignorePositions = {},
                                                                  bool ignoreSpawnLimit = false) const override;
    std::optional<GridVector> TryGetAvailableSpawnLocation(const std::vector<GridVector>& ignorePositions = {},
                                                           bool ignoreSpawnLimit = false,
                                                           int skipCount = 0) const override;
    int FirstSpawnRow() const;  // Returns the first row that is searched for a spawn cell.
    bool HasFreeSpawnSlots() const override { return TotalBaseOccupiedSlots() < MaxBaseOccupiedLimit(); }
    int MaxBaseOccupiedLimit() const override;
    int TotalBaseOccupiedSlots() const;
    bool IsOccupiedBy(GroupType groups, GridVector pos) const override;
    MovableMarkerInstanceBase* TryGetMarkerAt(GridVector pos, const LivingObject* except = nullptr) const override;
    void RegisterOccupiedGroup(const IGridBaseOccupiedGroup& group) override { _occupiedGroups.push_back(&group); }
    void RegisterTemporaryOccupiedGroup(const IGridBaseOccupiedGroup& group) override {
        _temporaryOccupiedGroups.push_back(&group);
    }
    bool PositionOccupied(GridVector pos, int id, bool checkAll) const;  // Returns whether any group occupies the cell.

    // Registers the IdPos of each gate, nearest gate first. Called once, when the level is built.
    void RegisterGatePositionGroup(std::vector<GridVector> gates);
    const std::vector<GridVector>& AllGatePositions() const { return _gates; }
    int GetCheckpointIndex(GridVector gate) const;  // Returns -1 if there is no such gate.
    void AddGateOpened(int gatesOpened) override;
    int TotalGatesOpened() const override { return _gatesOpened; }
    int CurrentBasePositionZ() const override { return _levelStateData ? _levelStateData->BaseGridPosition.z : 0; }
    int MaxOccupiedZ() const override { return _maxOccupiedZ; }
    int FurthestOccupiedZ() const override { return _furthestOccupiedZ; }

private:
    void OnGridObjectChanged(const GridObjectChangedEvent& change);
    void OnGateOpened(const GateOpenedEvent& gate);
    void MoveWorkerBase(GridVector pos);
    void AddFreeRow(int z);
    void UpdateMaxPosition();
    void UpdateAllFreeSpaces(bool checkWholeLevel);
    int LastRow() const { return std::max(_furthestOccupiedZ, _furthestUnOccupiedZ); }
    bool CanSpawn(bool ignoreSpawnLimit) const;

    GridCellSet _occupied, _blocked, _base;
    std::vector<const IGridBaseOccupiedGroup*> _occupiedGroups, _temporaryOccupiedGroups;
    std::vector<GridVector> _gates;
    int _gatesOpened = 0;
    int _furthestOccupiedZ = 0;
    int _furthestUnOccupiedZ = 0;  // the furthest row that is free or counts as free; see UpdateAllFreeSpaces
    bool _hasFreeRows = false;
    int _maxOccupiedZ = 0;

    Inject<CheckPointStatService> _checkPointStatService;
    Inject<ConfigService> _configService;
    Inject<ICardInfo> _cardInfo;
    Inject<LevelKit> _levelKit;
    Inject<TreatBoxService> _treatBoxService;
    const LevelGridSettings& _levelGridSettings;
    Saved<LevelStateData> _levelStateData;
};
