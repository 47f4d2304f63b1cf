#include "events/lte/LTERewardPayout.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/text/DateText.h"
#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardReward.h"
#include "events/lte/FlagRewards.h"
#include "events/lte/LTEEnding.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"

void LTERewardPayout::Pay(std::shared_ptr<const RewardData> reward, double multiplier, RewardResultsList& paid) {
    _rewardGranting->GrantForScreen(std::move(reward), paid,
                                    {.rewardReceivedFrom = RewardReceivedFrom::FromLTE, .multiplier = multiplier},
                                    {.allowScaling = true});
}

static ClaimAnalyticEvent EventClaim(std::string_view kind, const ActiveLTEData& record, const LTESettings& event) {
    return {.TransactionMethod = TransactionMethodTypes::SINK,
            .ClaimSource =
                format("{}_{}_{}_{}", kind, record.LTEID, ToUnixTimeStampString(record.StartDate), event.LTEVersion)};
}

// Moves an unclaimed mini-game reward to the main campaign. Event cards become random cards of the same rarity.
// Announcements about the event's next quarry are dropped.
void LTERewardPayout::BringPrizeHome(const SerializedRewardData& owed, const std::string& eventId) {
    if (DeserializeNews(owed)) return;
    const auto reward = DeserializeReward(owed);
    std::vector<SerializedRewardData>& owedAtHome =
        _playerDataService->MainSection<LevelState>()->MissingRewardsFromMiniGame;
    const auto* copies = dynamic_cast<const RewardSpecificCard*>(reward.get());
    if (!copies) return owedAtHome.push_back(owed);
    const CardData* card = _configService->NeedDynamicConfig<CardSettings>(eventId).TryGetSavedCard(copies->CardID);
    if (!card) throw Error("There is no card '{}'", copies->CardID);
    owedAtHome.push_back(SerializeReward(RewardCard(card->RarityType, copies->CardAmount)));
}

void LTERewardPayout::CollectFromQuarry(ActiveLTEData& record, const LTESettings& event) {
    for (const auto& owed : std::exchange(record.LTECampaignData->CurrentLevelState->MissingRewardsFromMiniGame, {}))
        attempt([&] { BringPrizeHome(owed, record.LTEID); }, "LTERewardPayout");
    const CurrencyAmounts taken = _ending->EmptyQuarry(record);
    CampaignData& campaign = *record.LTECampaignData;
    for (const CurrencyTypes own : {CurrencyTypes::Flag, CurrencyTypes::Trophy}) campaign.Currencies[own] += taken[own];
    _playerDataService->Section<AccountData>()->Currencies[CurrencyTypes::BattlePassPoints] +=
        taken[CurrencyTypes::BattlePassPoints];
    publish(BattlePassItemsUpdated());
    if (taken[CurrencyTypes::Gem] <= 0) return;
    RewardResultsList gems;
    Pay(std::make_shared<RewardCurrency>(CurrencyTypes::Gem, taken[CurrencyTypes::Gem]), 1, gems);
    publish(UIShowMultiRewardPopupEvent{.AllResults = gems, .SourceName = event.DisplayName, .SourceIcon = "gift"});
}

// Combines many rewards into one board on the reward screen. The event's unique card then gets its own board, after the
// others.
static RewardResultsList OnBoards(RewardResultsList paid, const LTESettings& event) {
    RewardResultsList boards = HaulResults::CombineMany(paid);
    if (!event.UniqueCardReward || !dynamic_cast<const HaulResults*>(boards.front().get())) return boards;
    const auto isOwnCard = [&](const std::shared_ptr<RewardResults>& each) {
        const auto* card = dynamic_cast<const RewardSpecificCard*>(each->RewardGiven.get());
        return card && card->CardID == event.UniqueCardReward.name();
    };
    const auto ownCards = MakeResults<HaulResults>(std::make_shared<RewardHaul>());
    std::ranges::copy_if(paid, std::back_inserter(ownCards->All), isOwnCard);
    if (ownCards->All.empty()) return boards;
    std::erase_if(paid, isOwnCard);
    boards = HaulResults::CombineMany(std::move(paid));
    boards.push_back(ownCards);
    return boards;
}

void LTERewardPayout::GrantAllLTEFlagRewards() {
    ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    const LTESettings* event = record ? _lteService->FindLTESettings(record->LTEID) : nullptr;
    if (!event) return;
    // Save the rewards and the pending reward screen in one transaction.
    const SaveTransaction save("GrantAllLTERewards");
    if (_lteService->Progress() == LTEProgress::ToCollect) CollectFromQuarry(*record, *event);
    const int paidBefore = record->LastClaimedFlag, flags = Truncate<int>(_lteService->Flags());
    const int stage = _campaignProgress->CurrentRewardProgressionLevel();
    RewardResultsList paid;
    for (int flag = paidBefore + 1; flag <= std::min(flags, int(event->AllRewardData.size())); ++flag) {
        const auto& reward = event->AllRewardData[flag - 1].RewardData;
        // A reward that fails must neither hold back the others nor keep the event from ending.
        if (!attempt([&] { Pay(reward, FlagRewardMultiplier(*reward, *_cards), paid); }, "LTERewardPayout")) continue;
        ClaimAnalyticEvent claim = EventClaim("LTE", *record, *event);
        claim.Rewards.set(format("r{}", flag), reward->GetRewardAnalytics(stage));
        claim.Rewards.set("req", "redeem");
        claim.Rewards.set("cost", format("{}", flag));
        claim.Rewards.set("costCur", format("LTE_{}", enumName(CurrencyTypes::Flag)));
        publish(claim);
    }
    record->LastClaimedFlag = flags;
    if (paid.empty()) return;
    // The flag counter goes up by one with each step of the reward screen. If the rewards are combined into boards, one
    // step can cover many flags. The counter then starts so that the last board shows the player's total.
    const RewardResultsList steps = OnBoards(std::move(paid), *event);
    const bool areBoards = dynamic_cast<const HaulResults*>(steps.front().get());
    publish(UIShowMultiRewardPopupEvent{.AllResults = steps,
                                        .ShowFlagsCounter = true,
                                        .FlagCounterStart = areBoards ? flags + 1 - int(steps.size()) : paidBefore + 1,
                                        .LTEId = event->LTEID});
}

void LTERewardPayout::EndEvent() {
    if (!_lteService->GetActiveLTESaveData()) return;
    // Look up the rank and the prize before removing the event's record. The rank depends on the record, and the record
    // must not be lost if a prize is missing.
    const std::string id = _lteService->GetActiveLTEID();
    const LTESettings* event = _lteService->GetLTESettings(id);
    const auto* leaderboard = _leaderboard->Settings();
    if (!event || !leaderboard) throw Error("The event {} has no prizes", id);
    const int flags = Truncate<int>(_lteService->Flags());
    const BracketPlayerPosition place = _leaderboard->Refresh().value();
    const auto prize = std::make_shared<RewardLeaderboard>(leaderboard->GetBracketPrize(place.bracketType));

    const auto placement = MakeResults<LeaderboardRewardResults>(prize);
    placement->BracketType = place.bracketType;
    placement->PlayerLeaderboardPosition = place.position;
    placement->PlayerLeaderboardScore = place.currentPlayerScore;
    RewardResultsList paid{placement};
    {
        const SaveTransaction save("EndEvent");
        const Saved<ActiveLTEData> record = _lteService->RemoveEvent();
        for (const auto& [key, part] : {std::pair{"r1", prize->FirstRewardData}, {"r2", prize->SecondRewardData}}) {
            // The event is already removed, so if one prize fails, this is the last chance to pay the other.
            if (!attempt([&] { Pay(part.RewardData, 1, paid); }, "LTERewardPayout")) continue;
            ClaimAnalyticEvent claim = EventClaim("LTE_FromLeaderboard", *record, *event);
            claim.Rewards.set(key,
                              part.RewardData->GetRewardAnalytics(_campaignProgress->CurrentRewardProgressionLevel()));
            claim.Rewards.set("score", place.currentPlayerScore);
            claim.Rewards.set("position", place.position);
            claim.Rewards.set("req", "redeem");
            publish(claim);
        }
        publish(LTERewardsClaimedEvent{id, flags, place.position});
        publish(UIShowMultiRewardPopupEvent{.AllResults = paid, .ShowFlagsCounter = true, .LTEId = id});
    }
    _leaderboard->Refresh();
    if (!_playerDataService->Section<AccountData>()->DebugPassword->DebugEnabled(false))
        publish(LTEClaimedAnalyticEvent());
}
