#include "minigames/rewarded/StandardRewardedMiniGameManager.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "ui/TollmarkUIPanelService.h"

StandardRewardedMiniGameManager::StandardRewardedMiniGameManager()
    : _globalSettings(Inject<ConfigService>()->GetGlobalConfig<GlobalRewardedMiniGameSettings>()),
      _uiPanelService(Inject<TollmarkUIPanelService>().get()) {}

void StandardRewardedMiniGameManager::SetGameSettings(const MiniGameSourceData& source) {
    const auto* settings = dynamic_cast<const StandardRewardedMiniGameSettings*>(source.BaseMiniGameSettings.get());
    if (!settings || !settings->RewardProfile || settings->RewardProfile->Rewards.empty())
        throw Error("{} has no rewards", source.BaseMiniGameSettings.address());
    _gameSettings = settings;
    SourceData = source;
}

void StandardRewardedMiniGameManager::Update() { _durationMiniGameRunning += Game::current().frameTime(); }

void StandardRewardedMiniGameManager::ShowHud(PanelID hud) {
    _hud = hud;
    if (!_uiPanelService->ShowOnly(hud)) throw Error("it has no HUD");
}

void StandardRewardedMiniGameManager::end() {
    if (!ended() && _gameSettings) {
        Dispose();
        if (_uiPanelService && _hud) _uiPanelService->Hide(*_hud);
    }
    MiniGameManager::end();
}

MiniGamePrize StandardRewardedMiniGameManager::PrizeOf(const MiniGameRewardBase& reward) const {
    return MiniGamePrize::Of(reward, _campaignProgress->CurrentLevelIndex());
}

void StandardRewardedMiniGameManager::AddRewardCollected(const MiniGameRewardBase& reward, Vec2 screenPosition) {
    if (_gameEnded) return;  // coins may still fall after the game has ended
    const MiniGamePrize prize = PrizeOf(reward);
    _collected += prize;
    SerializeMissingRewardsFromMiniGame();
    OnRewardCollected(prize, screenPosition);
}

CardsByRarity StandardRewardedMiniGameManager::RollCards(int totalCards) const {
    const MiniGameCardDistributionSettings& distribution = *_globalSettings.CardDistributionSettings;
    OrderedMap<CardRarityTypes, std::vector<std::string>> pools;
    for (const CardDistributionData& entry : distribution.CardDistributionData)
        pools[entry.CardRarityType] = _cardService->GetAllUnlockedCardsOfRarity(entry.CardRarityType);
    CardsByRarity forced;
    if (const ChestRewardOverrideSettings* fixed = GameSettings().OverrideRewards.get()) {
        for (const auto& [card, amount] : fixed->AllChestCardOverrides) {
            if (card->Enabled) forced[card->RarityType].push_back({card.name(), amount});
        }
    }
    return RollMiniGameCards(totalCards, distribution, std::move(pools), std::move(forced));
}

std::vector<SerializedRewardData>& StandardRewardedMiniGameManager::MissingRewards() const {
    return _playerDataService->Section<LevelState>()->MissingRewardsFromMiniGame;
}

void StandardRewardedMiniGameManager::SetPoints(int total) {
    const int before = std::exchange(TotalPoints, total);
    const auto isReachedNow = [=](const JDReward& each) {
        return before < each.PointsNeeded && each.PointsNeeded <= total;
    };
    if (std::ranges::any_of(GameSettings().RewardProfile->Rewards, isReachedNow)) SerializeMissingRewardsFromMiniGame();
}

MiniGamePrize StandardRewardedMiniGameManager::WonByNow() const {
    MiniGamePrize prize = _collected;
    for (const JDReward& each : GameSettings().RewardProfile->GetAllReward(TotalPoints)) prize += PrizeOf(*each.Reward);
    return prize;
}

MiniGamePrize StandardRewardedMiniGameManager::PaidAtLeast() const {
    MiniGamePrize prize;
    if (const ChestRewardOverrideSettings* fixed = GameSettings().OverrideRewards.get()) {
        for (const auto& line : fixed->AllChestCardOverrides) prize.Cards += line.AmountToReward;
        for (const auto& line : fixed->AllChestCurrencyOverrides) {
            if (line.CurrencyTypes == CurrencyTypes::Elixir) prize.Elixir += line.CurrencyAmount;
        }
        return prize;
    }
    const auto count = size_t(std::max(0, _globalSettings.RewardsToGiveIfExited));
    for (const JDReward& each : GameSettings().RewardProfile->Rewards | std::views::take(count))
        prize += PrizeOf(*each.Reward);
    return prize;
}

MiniGamePrize StandardRewardedMiniGameManager::OwedByNow() const {
    const MiniGamePrize won = WonByNow(), least = PaidAtLeast();
    return {.Elixir = std::max(won.Elixir, least.Elixir), .Cards = std::max(won.Cards, least.Cards)};
}

// Saves the rewards that the player is owed so far. They replace those saved by earlier calls, which would otherwise be
// paid twice.
void StandardRewardedMiniGameManager::SerializeMissingRewardsFromMiniGame() {
    const MiniGamePrize prize = OwedByNow();
    std::vector<SerializedRewardData> owed{SerializeReward(RewardCurrency(CurrencyTypes::Elixir, prize.Elixir))};
    for (const auto& [rarity, cards] : RollCards(prize.Cards)) {
        for (const CardCopies& card : cards) owed.push_back(SerializeReward(RewardSpecificCard(card.Id, card.Amount)));
    }
    if (const auto item = StationReward()) owed.push_back(SerializeReward(*item));
    for (const auto& news : NewsOfNextLevel()) owed.push_back(*SerializeNews(*news));
    MissingRewards() = std::move(owed);
    _unseenRewards->Remember(SourceData.WonAtLastGate, false);
    if (SourceData.EndsLevel) _campaignProgress->MarkCurrentLevelCompleted();
    publish(SaveGameEvent());
}

void StandardRewardedMiniGameManager::TriggerEndGame() {
    _gameEnded = true;
    _paid = OwedByNow();  // at least what the player would have got by quitting early
    if (_campaignProgress->IsEventOver())
        SerializeMissingRewardsFromMiniGame();
    else
        PayEverything();
    Report(MiniGameAnalyticsEvent::MINIGAME_COMPLETED);
}

void StandardRewardedMiniGameManager::PayEverything() {
    ChestLoot loot;
    {
        const SaveTransaction save("MiniGameEnd");
        loot = GrantPrizes();
        MissingRewards().clear();
        GrantStationReward();
        std::ranges::copy(NewsOfNextLevel(), std::back_inserter(_rewardResults));
        std::ranges::copy(SourceData.WonAtLastGate, std::back_inserter(_rewardResults));
        _unseenRewards->Remember(_rewardResults, false);
    }
    ReportClaims(loot);
}

// Grants the elixir and the cards, which the reward screen shows as one golden chest.
ChestLoot StandardRewardedMiniGameManager::GrantPrizes() {
    const auto chest = MakeResults<ChestRewardResults>(std::make_shared<RewardChest>(ChestTypes::Golden));
    chest->ChestType = ChestTypes::Golden;
    chest->CurrencyRewards[CurrencyTypes::Elixir] = _paid.Elixir;
    chest->CardRewards = RollCards(_paid.Cards);
    _rewardResults.push_back(chest);

    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Elixir,
                               .Amount = _paid.Elixir,
                               .CollectionMethod = CollectionMethodTypes::FromMiniGame});
    GrantCardsEvent grant;
    for (const auto& [rarity, cards] : chest->CardRewards)
        grant.AllCardsToGrant.insert(grant.AllCardsToGrant.end(), cards.begin(), cards.end());
    publish(grant);
    return *chest;
}

std::shared_ptr<RewardConsumable> StandardRewardedMiniGameManager::StationReward() const {
    const auto* campaign = _configService->GetDynamicConfig<CampaignInventorySettings>();
    const auto& unlocks = object().scope().get<SystemUnlockingService>();
    if (!campaign || !unlocks.CheckIsUnlocked(SystemUnlockingTypes::Consumables)) return nullptr;
    const MilestoneReward item =
        campaign->GetStationReward(_configService->GetGlobalConfig<InventorySettings>().TestGroup);
    if (item.VariantId == ElementId()) return nullptr;
    return std::make_shared<RewardConsumable>(item.VariantId, item.Quantity);
}

void StandardRewardedMiniGameManager::GrantStationReward() {
    const std::shared_ptr<RewardConsumable> item = StationReward();
    if (!item) return;
    Scope& scope = object().scope();
    const bool isInEvent = _activeCampaign->IsEvent();
    scope.get<InventoryService>().Refresh(isInEvent,
                                          isInEvent ? _playerDataService->Section<ActiveLTEData>()->LTEID : "");
    scope.get<IRewardGrantingService>().GrantForScreen(item, _rewardResults);
}

// Returns announcements of one card and one Wumble that can be found from the next level on, if there are any.
RewardResultsList StandardRewardedMiniGameManager::NewsOfNextLevel() const {
    RewardResultsList news;
    const int nextLevel = _campaignProgress->CurrentLevelIndex() + 2;
    const auto announce = [&](auto results) {
        results->ShowLevelUnlocked = true;
        results->levelUnlocked = nextLevel;
        news.push_back(results);
    };
    const auto& cards = _cardService->GetAllCards();
    const auto card = std::ranges::find_if(cards, [=](const CardInstance* each) {
        return each->UnlockLevel() == nextLevel && !each->IsManuallyUnlocked();
    });
    if (card != cards.end()) announce(CardUnlockingRewardResults::Of((*card)->CardID()));

    if (const auto wumble = object().scope().get<MetaWumbleService>().TryGetWumbleUnlockedAt(nextLevel)) {
        const auto results = MakeResults<RewardMetaWumbleUnlockResults>(std::make_shared<RewardMetaWumbleUnlock>());
        results->WumbleID = *wumble;
        announce(results);
    }
    return news;
}

void StandardRewardedMiniGameManager::ShowEndGameRewards() {
    // If the event is over, there is nothing to show, because the main campaign pays the rewards.
    if (_rewardResults.empty()) return publish(LoadMiningGameEvent());
    const auto show = [this] {
        publishOrThrow(UIShowMultiRewardPopupEvent{.AllResults = _rewardResults,
                                                   .OnFinished = callback([] { publish(LoadMiningGameEvent()); }),
                                                   .HasAdOffer = _globalSettings.AllowDoubleRewards});
    };
    if (!attempt(show, "StandardRewardedMiniGameManager")) publish(LoadMiningGameEvent());  // the next level shows them
}

Json StandardRewardedMiniGameManager::DescribeSource(const char* key, Json value) const {
    Json source = Json::object();
    source.set(key, std::move(value));
    source.set("mapID", GameSettings().name());
    source.set("sourceID", SourceData.MiniGameSource);
    source.set("sourceMapID", SourceData.MiniGameSourceMap);
    return source;
}

Json StandardRewardedMiniGameManager::CreateMiniGameSummary() const {
    Json summary = Json::object();
    summary.set("playerScore", TotalPoints);
    summary.set("rewardScore", GameSettings().RewardProfile->GetReward(TotalPoints).PointsNeeded);
    summary.set("durationSeconds", int(_durationMiniGameRunning));
    return summary;
}

void StandardRewardedMiniGameManager::Report(const char* status) const {
    publish(MiniGameAnalyticsEvent{.MinigameStatus = status,
                                   .Parameters = DescribeSource("rewardOffered", GameSettings().RewardProfile.name()),
                                   .Summary = CreateMiniGameSummary()});
}

void StandardRewardedMiniGameManager::ReportClaims(const ChestLoot& loot) const {
    const JDReward* last = GameSettings().RewardProfile->GetLastReward(TotalPoints);
    ClaimAnalyticEvent claim{.TransactionMethod = TransactionMethodTypes::SINK,
                             .ClaimSource = format("minigameReward|{}", enumName(MiniGameType())),
                             .ClaimSourceParameters = DescribeSource("rewardScore", last ? last->PointsNeeded : 0)};
    claim.Rewards.set("id", enumName(CurrencyTypes::Elixir));
    claim.Rewards.set("value", *loot.CurrencyRewards.Find(CurrencyTypes::Elixir));
    publish(claim);
    for (const auto& [rarity, cards] : loot.CardRewards) {
        for (const CardCopies& card : cards) {
            claim.Rewards.set("id", card.Id);
            claim.Rewards.set("value", card.Amount);
            claim.Rewards.set("rarity", enumName(rarity));
            publish(claim);
        }
    }
}
