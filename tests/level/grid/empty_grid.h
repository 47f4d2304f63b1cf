#pragma once
#include "engine/base/living_object.h"
#include "level/grid/IGridStateInfoProvider.h"

// A fake grid: unlimited, and always empty.
struct EmptyGrid : LivingObject, IGridStateInfoProvider {
    bool IsGridPositionEmpty(GridVector) const override { return true; }
    bool IsGridPositionWithinBounds(GridVector) const override { return true; }
    bool IsGridPositionAccessible(GridVector) const override { return true; }
    bool IsNextToUnOccupiedPosition(GridVector) const override { return true; }
    bool IsClearPathBetweenGridPositions(GridVector, GridVector, GroupType, bool) const override { return true; }
    std::optional<GridVector> TryGetNearestPassableGridPosition(GridVector pos, FunctionRef<bool(GridVector)>,
                                                                bool) const override {
        return pos;
    }
    std::vector<GridVector> GetPathThroughObstacles(std::optional<GridVector>, const std::vector<GridVector>&,
                                                    FunctionRef<bool(GridVector)>,
                                                    FunctionRef<double(GridVector)>) const override {
        return {};
    }
    bool CheckSpawnPosition(GridVector, const std::vector<GridVector>&) const override { return true; }
    std::optional<GridVector> TryGetNearestAvailableSpawnLocation(GridVector pos, const std::vector<GridVector>&,
                                                                  bool) const override {
        return pos;
    }
    std::optional<GridVector> TryGetAvailableSpawnLocation(const std::vector<GridVector>&, bool, int) const override {
        return GridVector();
    }
    bool HasFreeSpawnSlots() const override { return true; }
    int MaxBaseOccupiedLimit() const override { return 10; }
    bool IsOccupiedBy(GroupType, GridVector) const override { return false; }
    MovableMarkerInstanceBase* TryGetMarkerAt(GridVector, const LivingObject*) const override { return nullptr; }
    void RegisterOccupiedGroup(const IGridBaseOccupiedGroup&) override {}
    void RegisterTemporaryOccupiedGroup(const IGridBaseOccupiedGroup&) override {}
    void AddGateOpened(int) override {}
    int TotalGatesOpened() const override { return 0; }
    int CurrentBasePositionZ() const override { return 0; }
    int MaxOccupiedZ() const override { return 100; }
    int FurthestOccupiedZ() const override { return 100; }
};
