// LTEService: into an event's campaign and out of it, and what the player has earned there.
#include <algorithm>
#include <numeric>
#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/DebugPassword.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardReward.h"
#include "events/lte/FlagRewards.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/api/PopupMessages.h"

// Going in and out.

void LTEService::LTEEventButtonPress() { IsLTEInProgress() ? EnterLTE() : StartLTEEvent(); }

void LTEService::StartLTEEvent() {
    const auto [id, times] = GetActiveLTECalendar();
    if (id.empty() || _state == LTEStates::Preview) return;
    const OneSave save("StartLTEEvent");
    ResetAllPostLTEOffers();
    const DateTime start = std::min(_timeService->Now(), times.HardStart);
    const DateTime end = start + TimeSpan::FromSeconds(times.EventDurationInSeconds);
    AccountData& account = Account();
    account.RollingStartData.reset();
    if (start < times.HardStart) {
        account.RollingStartData = Record(RollingLTEStartData{
            .HardStartDate = times.HardStart, .RollingStartDate = start, .RollingEndDate = end, .LTEID = id});
    }
    account.ActiveLTEData = Record<ActiveLTEData>();
    ActiveLTEData& record = *account.ActiveLTEData;
    record.LTEID = id;
    record.StartDate = start;
    record.EndDate = end;
    record.SeenStartedLTE = true;
    if (const auto* leaderboard = CurrentLeaderboardSettings())
        _leaderboardService->AssignNewRandomLeaderboardProfile(*leaderboard);

    if (!account.DebugPassword->DebugEnabled(false)) publish(LTEStartedAnalyticEvent());
    publish(LTEAnalyticsUpdatedEvent{.Entered = true, .DateTime = times.HardStart});
    EnterLTE();
}

void LTEService::EnterLTE() {
    AccountData& account = Account();
    ActiveLTEData& record = *account.ActiveLTEData;
    account.IsFirstTimeEnteringLTE = !account.PreviouslyEnteredAnyLTE;
    record.LastEnteredDateTime = _timeService->Now();
    const LTESettings* event = GetLTESettings(record.LTEID);
    if (event && event->IsSpecial()) account.LTEReminderSaveData->LastSpecialPopupDateTime = _timeService->Now();
    SwitchCampaign(record.LTEID);
    publish(SaveGameEvent{.Source = "EnterLTE"});
    ForceRefreshLeaderboard();
}

void LTEService::ExitLTE() {
    publish(StageAnalyticEvent{StageAnalyticEvent::EXITED_INPROGRESS});
    SwitchCampaign(ConfigService::DEFAULT_ID);
    publish(SaveGameEvent{.Source = "ExitLTE"});
}

void LTEService::SwitchCampaign(const std::string& campaignId) {
    _timeService->StopTickOnUpdate();
    _forcedExit.cancel();
    _activeCampaign->Enter(campaignId);
    publish(LoadMiningGameEvent());
}

// After the first lesson in the first event.
void LTEService::ExplainFlagsOnce(const CompletedFTUEEvent& section) {
    ActiveLTEData* record = GetActiveLTESaveData();
    const bool isOfEvents = section.FTUESectionId >= FTUESectionId::LTE_ElixirSpring_FirstTimeEntry;
    if (!isOfEvents || !record || !_activeCampaign->IsEvent()) return;
    if (std::exchange(Account().PreviouslyEnteredAnyLTE, true)) return;
    record->HasEnteredLTEBefore = true;
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});
    publish(SaveGameEvent{.Source = "LTEService CompletedFTUEEvent"});
}

// Being paid.

static void PayEventReward(IRewardGrantingService& granting, std::shared_ptr<const RewardData> reward,
                           double multiplier, RewardResultsList& paid) {
    granting.GrantForScreen(std::move(reward), paid,
                            {.rewardReceivedFrom = RewardReceivedFrom::FromLTE, .multiplier = multiplier},
                            {.allowScaling = true});
}

static ClaimAnalyticEvent EventClaim(std::string_view kind, const ActiveLTEData& record, const LTESettings& event) {
    return {.TransactionMethod = TransactionMethodTypes::SINK,
            .ClaimSource =
                format("{}_{}_{}_{}", kind, record.LTEID, ToUnixTimeStampString(record.StartDate), event.LTEVersion)};
}

void LTEService::GrantAllLTEFlagRewards() {
    ActiveLTEData* record = GetActiveLTESaveData();
    const LTESettings* event = record ? FindLTESettings(record->LTEID) : nullptr;
    if (!event) return;
    const int paidBefore = record->LastClaimedFlag, flags = Truncate<int>(Flags());
    const int stage = _playerLevels->CurrentRewardProgressionLevel();
    RewardResultsList paid;
    {
        const OneSave save("GrantAllLTERewards");
        for (int flag = paidBefore + 1; flag <= std::min(flags, int(event->AllRewardData.size())); ++flag) {
            const auto& reward = event->AllRewardData[flag - 1].RewardData;
            PayEventReward(_scope->get<IRewardGrantingService>(), reward,
                           FlagRewardMultiplier(*reward, _scope->get<ICardInfo>()), paid);
            ClaimAnalyticEvent claim = EventClaim("LTE", *record, *event);
            claim.Rewards.set(format("r{}", flag), reward->GetRewardAnalytics(stage));
            claim.Rewards.set("req", "redeem");
            claim.Rewards.set("cost", format("{}", flag));
            claim.Rewards.set("costCur", format("LTE_{}", enumName(CurrencyTypes::Flag)));
            publish(claim);
        }
        record->LastClaimedFlag = flags;
    }
    if (paid.empty()) return;
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = paid, .ShowFlagsCounter = true, .FlagCounterStart = paidBefore + 1, .LTEId = event->LTEID});
}

void LTEService::EndEvent() {
    if (!GetActiveLTESaveData()) return;
    // The place depends on the record's profile, and a prize that is missing must not cost the record.
    const Saved<ActiveLTEData> record = Account().ActiveLTEData;
    const LTESettings* event = GetLTESettings(record->LTEID);
    const auto* leaderboard = _configService->GetDynamicConfig<LocalLeaderboardSettings>(record->LTEID);
    if (!event || !leaderboard) throw Error("The event {} has no prizes", record->LTEID);
    const int flags = Truncate<int>(Flags());
    const BracketPlayerPosition place =
        _leaderboardService->UpdateMostRecentBracketPlayerPosition(*leaderboard, 1, Trophies());
    const auto prize = std::make_shared<RewardLeaderboard>(leaderboard->GetBracketPrize(place.bracketType));

    const auto placement = MakeResults<LeaderboardRewardResults>(prize);
    placement->BracketType = place.bracketType;
    placement->PlayerLeaderboardPosition = place.position;
    placement->PlayerLeaderboardScore = place.currentPlayerScore;
    RewardResultsList paid{placement};
    {
        const OneSave save("EndEvent");
        Account().ActiveLTEData.reset();
        UpdateStates();
        AnnounceState();
        for (const auto& [key, part] : {std::pair{"r1", prize->FirstRewardData}, {"r2", prize->SecondRewardData}}) {
            PayEventReward(_scope->get<IRewardGrantingService>(), part.RewardData, 1, paid);
            ClaimAnalyticEvent claim = EventClaim("LTE_FromLeaderboard", *record, *event);
            claim.Rewards.set(key, part.RewardData->GetRewardAnalytics(_playerLevels->CurrentRewardProgressionLevel()));
            claim.Rewards.set("score", place.currentPlayerScore);
            claim.Rewards.set("position", place.position);
            claim.Rewards.set("req", "redeem");
            publish(claim);
        }
        publish(LTERewardsClaimedEvent{record->LTEID, flags, place.position});
    }
    publish(UIShowMultiRewardPopupEvent{.AllResults = paid, .ShowFlagsCounter = true, .LTEId = record->LTEID});
    ForceRefreshLeaderboard();
    if (!Account().DebugPassword->DebugEnabled(false)) publish(LTEClaimedAnalyticEvent());
}

// Flags.

int LTEService::GetTotalFlagInCampaign() const {
    return CurrentLTESettings() ? int(CurrentLTESettings()->AllRewardData.size()) : 0;
}

int LTEService::GetFlagAlreadyCollected() const {
    return GetActiveLTESaveData() ? GetActiveLTESaveData()->LastClaimedFlag : 0;
}

std::vector<int> LTEService::GetFlagsOfLevels() const {
    const LTESettings* event = CurrentLTESettings();
    const auto* campaign = event ? _configService->GetDynamicConfig<LevelLayoutSet>(event->LTEID) : nullptr;
    if (!campaign) return {};
    std::vector<int> flags;
    for (const Asset<LevelLayout>& level : campaign->levels)
        flags.push_back(int(
            std::ranges::count(level->Obstacles, ObstacleRewardTypes::Flag, &ObstacleGridObject::ObstacleRewardType)));
    return flags;
}

static int FlagsBefore(int levelIndex, const std::vector<int>& flags) {
    return std::accumulate(flags.begin(), flags.begin() + std::clamp(levelIndex, 0, int(flags.size())), 0);
}

int LTEService::GetTotalFlagsInPreviousLevels() const {
    return FlagsBefore(_playerLevels->CurrentLevelIndex(), GetFlagsOfLevels());
}

int LTEService::GetTotalFlagInLevel() const {
    return FlagsBefore(_playerLevels->CurrentLevelIndex() + 1, GetFlagsOfLevels()) - GetTotalFlagsInPreviousLevels();
}

int LTEService::GetAllFlagsInCampaign() const { return FlagsBefore(INT_MAX, GetFlagsOfLevels()); }
