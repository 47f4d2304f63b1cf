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

// A box on the grid: its record in the save, and its view.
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

// Keeps the boxes that stand on cells until the player taps them. The content of a box belongs to the service that
// asked for the box with SpawnBoxEvent. That service gets a message when the box opens. When a checkpoint opens, the
// boxes move on with the base.
class BoxFactory : public LivingObject, public IGridBaseOccupiedGroup {
public:
    BoxFactory();

    int TotalAvailableBoxesCount() const { return int(_boxes.size()); }
    const BoxInstance& operator[](int index) const { return _boxes[size_t(index)]; }
    const std::vector<BoxInstance>& Boxes() const { return _boxes; }
    const BoxInstance* TryGetBoxById(int id) const;  // The pointer is valid until the next box comes or goes.
    bool HasBonusBoxActive() const;
    bool HasBoxAtPosition(GridVector cell) const;

    void TryReleaseAllWorkers();              // Opens all boxes with workers.
    void RemoveBoxesOf(RewardTypes content);  // Removes the boxes from the save too. The player gets nothing.
    void RemoveAllBoxes();                    // Removes all boxes, but keeps their records.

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
