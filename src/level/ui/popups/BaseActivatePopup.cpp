#include "level/ui/popups/BaseActivatePopup.h"

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/scene/prefab.h"
#include "level/api/ActivatableSettings.h"
#include "level/ui/popups/PopupRows.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/ChestFactory.h"

CONTENT(BaseActivatePopup, BASE(UIPanel_Popup), timeSkipShortcut, ACTION(Btn_OpenInventoryUse))
CONTENT(RewardingActivatePopup, BASE(BaseActivatePopup), ACTION(Btn_Activate))

void BaseActivatePopup::ShowFor(GridVector target) {
    idPos = target;
    timeSkipShortcut->UpdateTargetInventoryDisplay(idPos);
    ShowPopup();
}

void BaseActivatePopup::Btn_OpenInventoryUse() {
    timeSkipShortcut->OpenInventoryUse();
    UI_ClosePopup_Cancel();
}

RewardResultsList BaseActivatePopup::PublishActivation() {
    RewardResultsList won;
    publish(PreActivationFromUiEvent{idPos, ActivationObjectType(), won});
    publish(ActivationFromUiEvent{idPos, ActivationObjectType(), won});
    return won;
}

void RewardingActivatePopup::Btn_Activate() {
    if (IsActivated()) return UI_ClosePopup_Cancel();
    SaveLock lock = SaveLock::Take();
    const SaveTransaction together(SaveGameEvent{.ForceSave = true, .HasPlayed = true, .Source = "Activate"});
    RewardResultsList won = PublishActivation();
    ReturnGameState();
    // If the activation fails, the player can try again. So grant the chest only if it succeeds.
    if (IsActivated()) run(GiveActivationReward(std::move(lock), std::move(won)));
    UI_ClosePopup_Cancel();
}

ActivationRewardPayout RewardingActivatePopup::Payout() const {
    return {*_chestFactory, _configService->NeedDynamicConfig<ActivatableSettings>(), *_campaignProgress};
}

Task<> RewardingActivatePopup::ShowRewards(RewardResultsList results) {
    const int number = ++_rewardsShown;
    publishOrThrow(UIShowMultiRewardPopupEvent{
        .AllResults = std::move(results),
        .OnFinished = callback([this, number] { _rewardsSeen = std::max(_rewardsSeen, number); })});
    co_await until([this, number] { return _rewardsSeen >= number; });
}

void RewardingActivatePopup::UnlockAndSave(SaveLock& lock, std::string_view source, GridVector activated) {
    lock = {};
    publish(SaveGameEvent{.Source = format("{}_({}, {})", source, activated.x, activated.z)});
}
