#include "app/level/LevelStartRewardGranter.h"

#include "abilities/api/AbilityUtility.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SerializedRewardData.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/lte/LTERewardPayout.h"
#include "level/api/LevelMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "shop/web/XsollaService.h"
#include "ui/NewsScheduler.h"

LevelStartRewardGranter::LevelStartRewardGranter() {
    on([this](const LevelLoadedEvent& level) { BringWhatWaits(level.IsLTE); });
}

void LevelStartRewardGranter::BringWhatWaits(bool isInEvent) {
    if (!isInEvent) {
        _newsScheduler->Bring("EventsPrizes", callback([this] { _eventPayout->GrantAllLTEFlagRewards(); }));
        _newsScheduler->Bring("FirstWumbles", callback([this] { _metaWumbleService->TryBackFillData(); }));
        _newsScheduler->Bring("OperatorsGift", callback(&LevelStartRewardGranter::ShowGift));
    }
    _newsScheduler->Bring("WebOrder", callback([this] { run(_xsollaService->CheckHasRewardToClaim(false)); }));
    _newsScheduler->Bring("LastTimesPrizes", callback(&LevelStartRewardGranter::GrantMissingMiniGameRewards));
    _newsScheduler->Bring("Abilities", callback(&LevelStartRewardGranter::LetAbilitiesBegin));
}

void LevelStartRewardGranter::GrantStartingBonus(double secondsOfGold) {
    const double gold = _incomeGeneratorFactory->CurrentTotalIncomePerSecond() * secondsOfGold;
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromStartingNewLevel,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(CurrencyTypes::Gold, gold)}});
    publish(GrantCurrencyEvent{
        .Type = CurrencyTypes::Gold, .Amount = gold, .CollectionMethod = CollectionMethodTypes::None});
    _abilities->Promise({AbilityTurns::SodaWave, AbilityTurns::DragonsBreath});
}

void LevelStartRewardGranter::ShowGift() {
    if (_playfabService->GiftedRewardData) publish(UIShowGiftingPopupEvent());
}

// Grants the rewards still owed from an interrupted mini-game. The reward screen shows them after any earlier rewards
// that the player has not seen yet.
void LevelStartRewardGranter::GrantMissingMiniGameRewards() {
    const SaveTransaction save("MissingMiniGameRewards");
    const auto level = _playerDataService->Section<LevelState>();
    std::vector<SerializedRewardData>& owed = level->MissingRewardsFromMiniGame;
    RewardResultsList given = _unseenRewards->ToShowAgain();
    const bool hasOnlyPrizes = given.empty();
    while (!owed.empty()) {
        const SerializedRewardData reward = std::move(owed.front());
        owed.erase(owed.begin());
        try {
            GrantOwedReward(reward, given);
        } catch (const std::exception& error) {
            logError("[LevelStartRewardGranter] Dropped the owed reward '{}': {}", reward.RewardType, error.what());
        }
    }
    if (given.empty()) return;
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = std::move(given),
        .SourceName = LocID(hasOnlyPrizes ? "RewardScreen_MiniGame" : "RewardScreen_LastTime"),
        .SourceIcon = "gift",
        .LaysChestsOut = true,
    });
}

void LevelStartRewardGranter::GrantOwedReward(const SerializedRewardData& owed, RewardResultsList& given) {
    if (auto news = DeserializeNews(owed)) return given.push_back(std::move(news));
    const std::shared_ptr<RewardData> reward = _rewardGrantingService->CreateRewardInstance(owed);
    if (!reward) throw Error("this kind cannot be given");
    _rewardGrantingService->GrantForScreen(reward, given);
}

// Triggers the abilities that are due at the start of a new level, and those that were still pending when the game was
// closed.
void LevelStartRewardGranter::LetAbilitiesBegin(Task<>& showing) {
    _incomeGeneratorFactory->LetAbilitiesRespond();
    showing = _abilities->TryTriggerAbilitieSequenceAsync();
}
