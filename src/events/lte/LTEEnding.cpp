#include "events/lte/LTEEnding.h"

#include <algorithm>
#include <utility>

#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/save/data/WorkforceData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTERewardPayout.h"
#include "events/lte/LTEService.h"
#include "presentation/input/InputService.h"
#include "rewards/chests/ChestSettings.h"
#include "ui/NewsScheduler.h"

LTEEnding::LTEEnding() {
    on([this](const LTEStateUpdatedEvent&) {
        if (_campaignProgress->IsEventOver()) _newsScheduler->Bring("EventsEnd", callback(&LTEEnding::AskHome));
    });
}

// Returns whether there are rewards that depend neither on flags nor on the leaderboard.
static bool PaysAtOnce(const ActiveLTEData& event, const CurrencyAmounts& left) {
    return !event.LTECampaignData->CurrentLevelState->MissingRewardsFromMiniGame.empty() ||
           left[CurrencyTypes::Gem] + left[CurrencyTypes::BattlePassPoints] > 0;
}

static bool HasWon(const ActiveLTEData& event, const CurrencyAmounts& left) {
    const auto all = [&](CurrencyTypes currency) { return event.Earned(currency) + left[currency]; };
    return PaysAtOnce(event, left) || all(CurrencyTypes::Flag) >= 1 || all(CurrencyTypes::Trophy) > 1;
}

bool LTEEnding::HasWonSomething(const ActiveLTEData& event) const { return HasWon(event, LeftInQuarry(event)); }

LTEProgress LTEEnding::StepOf(const ActiveLTEData& event) const {
    if (HasWorkToSettle(event)) return LTEProgress::ToSettle;
    const CurrencyAmounts left = LeftInQuarry(event);
    if (!HasWon(event, left)) return LTEProgress::Over;
    const bool isAnythingLeft = PaysAtOnce(event, left) || left[CurrencyTypes::Flag] + left[CurrencyTypes::Trophy] > 0;
    return isAnythingLeft ? LTEProgress::ToCollect : LTEProgress::Won;
}

void LTEEnding::AskHome() {
    if (_campaignProgress->IsEventOver()) publish(UIShowForceExitPopupEvent());
}

// Returns whether workers kept digging after the player's last visit, and their work until the event's end has not been
// simulated yet.
bool LTEEnding::HasWorkToSettle(const ActiveLTEData& event) const {
    const CampaignData& campaign = *event.LTECampaignData;
    const WorkforceData& crew = *campaign.CurrentLevelState->WorkforceData;
    const auto digs = [](const auto& worker) { return worker->TargetPos.has_value(); };
    return campaign.LastSavedTime < event.EndDate && event.EndDate <= _timeService->Now() &&
           (std::ranges::any_of(crew.WorkerDataList, digs) || std::ranges::any_of(crew.PetWumbleDataList, digs));
}

// Selects an event's campaign only if the event's record is in the save. The record may be gone if a wrong clock has
// been corrected.
void LTEEnding::ChooseCampaign() {
    const Saved<ActiveLTEData> event = _playerDataService->Section<ActiveLTEData>();
    // The event may be unknown to this build.
    const bool isKnown = event && _configService->GetDynamicConfig<LTESettings>(event->LTEID);
    if (isKnown && HasWorkToSettle(*event)) return _activeCampaign->SetNextId(event->LTEID);
    if (event && event->LTEID == _activeCampaign->NextId()) return;
    _activeCampaign->SetNextId(ConfigService::DEFAULT_ID);
    // A player who leaves before completing the first tutorial still counts as new to events the next time.
    if (event && event->HasEnteredLTEBefore) _playerDataService->Section<AccountData>()->IsFirstTimeEnteringLTE = false;
}

// Leaves the quarry of an event that has ended, or that is no longer in the calendar. The splash screen hides all of
// this.
bool LTEEnding::LeaveEndedQuarry() {
    if (!_activeCampaign->IsEvent() || _events->Progress() == LTEProgress::Running) return false;
    publish(TriggerTimeSkipEvent());
    _playerDataService->Section<CampaignData>()->LastSavedTime = _timeService->Now();
    _campaignSwitcher->ExitLTE();
    return true;
}

// Returns the currencies that are left in the event's quarry, including those in chests. They were dug up before the
// event ended, so they belong to the player. Cards in chests do not count, because they expire with the event.
CurrencyAmounts LTEEnding::LeftInQuarry(const ActiveLTEData& event) const {
    const LevelState& level = *event.LTECampaignData->CurrentLevelState;
    const auto& chests = _configService->NeedDynamicConfig<AllChestSettings>(event.LTEID);
    CurrencyAmounts left;
    const auto open = [&](ChestTypes type, int stage) {
        for (const auto& [currency, amount] : chests.GetChestSettings(type).GetAllCurrencyRewards(stage))
            left[currency] += amount;
    };
    for (const auto& pickup : level.LevelCurrencyData->LevelCurrencyDataList)
        left[pickup->CurrencyType] += pickup->Amount;
    for (const auto& chest : level.LevelChestData->LevelChestsDataList) open(chest->ChestType, chest->LevelProgression);
    for (const auto& blossom : level.DerizurodoruLevelData->Instances)
        if (blossom->ChestStage) open(ChestTypes::DerizUrodoru, *blossom->ChestStage);
    return left;
}

CurrencyAmounts LTEEnding::EmptyQuarry(ActiveLTEData& event) const {
    const CurrencyAmounts taken = LeftInQuarry(event);
    LevelState& level = *event.LTECampaignData->CurrentLevelState;
    level.LevelCurrencyData->LevelCurrencyDataList.clear();
    level.LevelChestData->LevelChestsDataList.clear();
    level.DerizurodoruLevelData->Instances.clear();
    return taken;
}

bool LTEEnding::PrepareResults() {
    if (_events->Progress() == LTEProgress::ToSettle) {
        run(SettleAndShowResults());
        return false;
    }
    _payout->GrantAllLTEFlagRewards();  // rewards left in the quarry count towards the results
    return true;
}

Task<> LTEEnding::SettleAndShowResults() {
    publish(LoadMiningGameEvent());
    co_await until([this] {
        const bool isHome = _events && !_activeCampaign->IsEvent();
        return isHome && _events->Progress() != LTEProgress::ToSettle && InputService::CanTap(true);
    });
    publish(LTEScreenOpenEvent{.ForceShow = true});
}
