#pragma once
#include "level/ui/popups/BaseActivatePopup.h"

class AbilityUtility;
class BoneRaceRow;
class CheckPointStatService;
class ChestContentsPreviewUI;
class GateItemsRow;
class GateLock;
class IRewardGrantingService;
class LevelGridState;
class PooledItems;
class SystemUnlockingService;

// Opens a gate within the level. It lists the bonuses that come with it, pays a chest, and then gives the abilities
// that wait for a gate their turn.
class CheckpointActivatePopup : public RewardingActivatePopup {
public:
    void OnShowPopup(const UIShowCheckpointActivatePopupEvent& message);

protected:
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Checkpoint; }
    Task<> GiveActivationReward(SaveLock lock, RewardResultsList won) override;
    void OnHidden() override;

    Ref<GateLock> _lock;
    Ref<ChestContentsPreviewUI> _chestContentsPreviewUI;
    Ref<BoneRaceRow> petBoneRaceGroup;
    Ref<GateItemsRow> consumableExtraRoot;
    Ref<PooledItems> _checkPointsStatUI;

private:
    void ShowStats();
    void GrantItems(RewardResultsList& results);
    Task<> TryUseAbilitiesAsync();

    FromLevel<CheckPointStatService> _checkPointStats;
    FromLevel<LevelGridState> _grid;
    FromLevel<IRewardGrantingService> _rewardGranting;
    FromLevel<AbilityUtility> _abilities;
    FromLevel<SystemUnlockingService> _unlocks;
    std::string _manualCardUnlocked;
};
