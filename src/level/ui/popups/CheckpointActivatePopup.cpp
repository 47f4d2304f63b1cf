#include "abilities/api/AbilityUtility.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/text/StatText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivatableSettings.h"
#include "level/api/LevelPanelIds.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/CheckPointStatSettings.h"
#include "level/gates/GateController.h"
#include "level/gates/GateInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/ui/popups/BaseActivatePopup.h"
#include "level/ui/popups/PopupRows.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/api/CameraMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Opens a checkpoint, which is a gate within the level. Lists the gate's bonuses, grants a chest, and then triggers the
// abilities that respond to an opened gate.
class CheckpointActivatePopup : public RewardingActivatePopup {
public:
    void OnShowPopup(const UIShowCheckpointActivatePopupEvent& message);

protected:
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Checkpoint; }
    bool IsActivated() const override;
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

    InjectFromLevel<CheckPointStatService> _checkPointStats;
    InjectFromLevel<GateController> _gates;
    InjectFromLevel<LevelGridState> _grid;
    InjectFromLevel<IRewardGrantingService> _rewardGranting;
    InjectFromLevel<AbilityUtility> _abilities;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    std::string _manualCardUnlocked;
};
}  // namespace

CONTENT(CheckpointActivatePopup, BASE(RewardingActivatePopup), _lock, _chestContentsPreviewUI, petBoneRaceGroup,
        consumableExtraRoot, _checkPointsStatUI)
OPENED_BY(CheckpointActivatePopup, POPUP_CHECKPOINT_ACTIVATE, UIShowCheckpointActivatePopupEvent)

void CheckpointActivatePopup::OnShowPopup(const UIShowCheckpointActivatePopupEvent& message) {
    _manualCardUnlocked = message.ManualCardUnlocked;
    petBoneRaceGroup->ShowCheckpoint(_grid->GetCheckpointIndex(message.IdPos) + 1);
    _lock->Show(message.IdPos, message.CanOpen);
    _chestContentsPreviewUI->ShowChestContentsForCurrentStage(
        {.ChestType = Payout().Settings.CheckpointChestReward,
         .ProgressionLevel = _campaignProgress->CurrentRewardProgressionIncrementedLevel()});
    ShowStats();
    consumableExtraRoot->Show(false);
    ShowFor(message.IdPos);
}

void CheckpointActivatePopup::OnHidden() { petBoneRaceGroup->StopFollowing(); }

void CheckpointActivatePopup::ShowStats() {
    const auto& stats = _configService->NeedDynamicConfig<CheckPointStatSettings>().AllCheckPointStats;
    const bool hasLauncher = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers);
    _checkPointsStatUI->Clear();
    for (const CheckPointStatData& stat : stats) {
        if (stat.StatType == CheckPointStatTypes::CheckPointWorkerSpawnTimeReduction && !hasLauncher) continue;
        SceneObject& row = _checkPointsStatUI->Add();
        const double value = _checkPointStats->GetAdjustedVisualCheckPointValue(stat.StatType, stat.Value);
        LocSubstring text = GetCheckPointStatValueText(stat.StatType, value);
        if (stat.StatType == CheckPointStatTypes::CheckPointWorkerCostReduction)
            text = LocStruct(LocID("Treat_CheaperValue"), {text});
        row.getBelow<UILocLabelTextMesh>()->Set({LocID("Checkpoint_Stat"), {stat.DisplayName, text}});
        row.getBelow<AddressableImage>()->SetSprite(stat.IconAddress);
    }
}

bool CheckpointActivatePopup::IsActivated() const {
    const GateInstance* gate = _gates ? _gates->TryGetGate(idPos) : nullptr;
    return gate && gate->Opened();
}

Task<> CheckpointActivatePopup::GiveActivationReward(SaveLock lock, RewardResultsList won) {
    const GridVector gate = idPos;
    if (_abilities) {
        using enum AbilityTurns;
        _abilities->Promise({SodaWave, DragonsBreath, NervousPace});
    }
    RewardResultsList results;
    Payout().UnlockCard(_manualCardUnlocked, results);
    Payout().GrantChest({.ChestType = Payout().Settings.CheckpointChestReward, .GridPos = gate}, results);
    GrantItems(results);
    results.insert(results.end(), won.begin(), won.end());
    co_await ShowRewards(std::move(results));

    publish(MoveCameraToPosEvent{.Pos = gate});
    co_await TryUseAbilitiesAsync();
    UnlockAndSave(lock, "ActivateCheckpoint", gate);
}

void CheckpointActivatePopup::GrantItems(RewardResultsList& results) {
    const auto items = consumableExtraRoot->RewardOf(false);
    if (!items || !_rewardGranting) return;
    _rewardGranting->GrantForScreen(std::make_shared<RewardConsumable>(items->VariantId, items->Quantity), results, {},
                                    {.gridVector = idPos});
}

Task<> CheckpointActivatePopup::TryUseAbilitiesAsync() {
    if (!_grid) co_return;  // the level has ended
    const Ref<AbilityUtility> abilities = _abilities.get();
    if (!abilities) {
        logError("[CheckpointActivatePopup] Unable to find the IAbilityService provider for processing ability states");
        co_return;
    }
    const auto& panels = object().scope().get<TollmarkUIPanelService>();
    const std::vector<PanelID> allowed{TollmarkPanelIds::HUD};
    std::vector<PanelID> seen;
    co_await until([&] { return !abilities || panels.NotShowingPanels(allowed, &seen); });
    if (!abilities) co_return;
    co_await abilities->TryTriggerAbilitieSequenceAsync();
}
