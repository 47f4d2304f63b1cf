#pragma once
#include <memory>

#include "core/save/data/PickupData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/grid/IGridBaseOccupiedGroup.h"

class BoxModel;
class ConfigService;
class IGridStateInfoProvider;
class LevelKit;
struct BoxSettings;
struct SpawnBoxEvent;

// A box on the grid: its saved record and its model.
struct BoxInstance {
    Saved<BoxedRewardData> StateData;
    Ref<BoxModel> Model;

    int Id() const { return StateData->Id; }
    int RewardId() const { return StateData->RewardId; }
    RewardTypes RewardType() const { return StateData->RewardType; }
    RewardBoxTypes RewardBoxType() const { return StateData->RewardBoxType; }
    GridVector Pos() const { return StateData->Pos; }
    Vec3 ModelPos() const;
};

// Owns the boxes on the grid, which stay there until the player taps them. Other services provide the contents, and
// receive a message when a box opens. When a checkpoint opens, the boxes move along with the workers' base.
class BoxFactory : public LivingObject, public IGridBaseOccupiedGroup {
public:
    BoxFactory();

    int TotalAvailableBoxesCount() const { return int(_boxes.size()); }
    const BoxInstance& operator[](int index) const { return _boxes[size_t(index)]; }
    const std::vector<BoxInstance>& Boxes() const { return _boxes; }
    const BoxInstance* TryGetBoxById(int id) const;  // Adding or removing a box invalidates the pointer.
    bool HasBonusBoxActive() const;
    bool HasBoxAtPosition(GridVector cell) const;

    void TryReleaseAllWorkers();              // Opens all boxes that contain workers.
    void RemoveBoxesOf(RewardTypes content);  // Also removes the boxes from the save. Nothing is granted.
    void RemoveAllBoxes();                    // Removes all boxes from the level, but not from the save.

    GroupType GetGroupType() const override { return GroupType::Boxes; }
    bool IsPositionOccupied(GridVector pos, int, bool) const override { return HasBoxAtPosition(pos); }
    int TotalOccupiedBaseSlots() const override { return 0; }

private:
    void RegisterStateData();
    void CreateNewBoxInstance(const SpawnBoxEvent& request);
    void CreateBoxInstance(const Saved<BoxedRewardData>& record, bool launch);
    void OnBoxTapped(int id);
    void Remove(int id);
    static void HandOverContent(const BoxedRewardData& box, Vec3 place);
    Task<> MoveAllBoxesToNextCheckPoint();

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    const BoxSettings& _settings;
    std::vector<BoxInstance> _boxes;
    Saved<BoxData> _boxData;
};
