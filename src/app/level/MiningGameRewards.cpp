#include "abilities/api/AbilityUtility.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/api/SodaWaveAbility.h"
#include "app/level/MiningGameService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "ui/TollmarkUIPanelService.h"

// What the player is given when a level begins.

void MiningGameService::ShowGift() {
    if (!_playfabService->GiftedRewardData) return;
    publish(UIShowGiftingPopupEvent());
    _playfabService->GiftedRewardData.reset();
}

// Of a mini-game that was left before its end. Each leaves the list before it is given, because giving it may save. The
// reward screen then shows them.
void MiningGameService::GrantMissingMiniGameRewards() {
    std::vector<SerializedRewardData>& owed = Campaign().CurrentLevelState->MissingRewardsFromMiniGame;
    RewardResultsList given;
    while (!owed.empty()) {
        const SerializedRewardData reward = std::move(owed.front());
        owed.erase(owed.begin());
        try {
            GrantOwedReward(reward, given);
        } catch (const std::exception& error) {
            logError("[MiningGameService] Dropped the owed reward '{}': {}", reward.RewardType, error.what());
        }
    }
    if (!given.empty()) publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(given)});
    publish(SaveGameEvent{.EndOfFrame = true});
}

void MiningGameService::GrantOwedReward(const SerializedRewardData& owed, RewardResultsList& given) {
    const std::shared_ptr<RewardData> reward = _rewardGrantingService->CreateRewardInstance(owed);
    if (!reward) throw Error("this kind cannot be given");
    for (auto& result : _rewardGrantingService->GetRewardResults(reward)) {
        _rewardGrantingService->PublishReward(*result, {.ignoreVisuals = true});
        given.push_back(std::move(result));
    }
}

// They are to be seen, so they wait until nothing lies over the level.
Task<> MiningGameService::TestLevelStartAbilitiesAsync() {
    const std::vector<PanelID> allowed{TollmarkPanelIds::HUD};
    std::vector<PanelID> seen;
    co_await until([&] { return _panelService->NotShowingPanels(allowed, &seen); });
    co_await _abilityUtility->TryTriggerAbilitieSequenceAsync(
        {&typeid(SodaWaveAbility), &typeid(DragonsBreathAbility)});
}
