#include "events/lte/LTECampaignSwitcher.h"

#include <utility>

#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTEOffers.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "level/api/LevelMessages.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/NewsScheduler.h"
#include "ui/api/PopupMessages.h"

LTECampaignSwitcher::LTECampaignSwitcher() {
    on([this](const EnterLTERequest&) {
        if (_lteService->CanPlay()) return StartOrEnterLTE();
        publish(LTEScreenOpenEvent{.ForceShow = true});  // the event may have ended while the popup was open
    });
    on(&LTECampaignSwitcher::ExplainFlagsOnce);
    on([this](const LevelLoadedEvent& level) {
        if (level.IsLTE && Account().UISaveData->Has(UISaveFlags::OwesFlagsInfo)) AnnounceFlags();
    });
}

AccountData& LTECampaignSwitcher::Account() const { return *_playerDataService->Section<AccountData>(); }

void LTECampaignSwitcher::StartOrEnterLTE() {
    const SaveTransaction save("EnterLTE");
    if (_lteService->IsLTEInProgress() || StartLTEEvent()) EnterLTE();
}

bool LTECampaignSwitcher::StartLTEEvent() {
    const DateTime opening = _lteService->GetActiveLTECalendar().Times.HardStart;
    if (!_lteService->BeginEvent()) return false;
    _offers->ResetAllPostLTEOffers();
    _leaderboard->AssignNewRandomLeaderboardProfile();
    if (!Account().DebugPassword->DebugEnabled(false)) publish(LTEStartedAnalyticEvent());
    publish(LTEAnalyticsUpdatedEvent{.Entered = true, .DateTime = opening});
    return true;
}

void LTECampaignSwitcher::EnterLTE() {
    AccountData& account = Account();
    ActiveLTEData& record = *account.ActiveLTEData;
    account.IsFirstTimeEnteringLTE |= !std::exchange(account.PreviouslyEnteredAnyLTE, true);
    record.LastEnteredDateTime = _timeService->Now();
    const LTESettings* event = _lteService->GetLTESettings(record.LTEID);
    if (event && event->IsSpecial()) account.LTEReminderSaveData->LastSpecialPopupDateTime = _timeService->Now();
    SwitchCampaign(record.LTEID);
    _leaderboard->Refresh();
}

void LTECampaignSwitcher::ExitLTE() {
    publish(StageAnalyticEvent{StageAnalyticEvent::EXITED_INPROGRESS});
    // The player has just seen the running event, so its page does not need to open automatically for a while.
    if (!_campaignProgress->IsEventOver())
        Account().LTEReminderSaveData->LastSpecialPopupDateTime = _timeService->Now();
    SwitchCampaign(ConfigService::DEFAULT_ID);
    publish(SaveGameEvent{.Source = "ExitLTE"});
}

void LTECampaignSwitcher::SwitchCampaign(const std::string& campaignId) {
    _timeService->StopTickOnUpdate();
    _activeCampaign->SetNextId(campaignId);
    publish(LoadMiningGameEvent());
}

// Explains flags after the first tutorial in the player's first event.
void LTECampaignSwitcher::ExplainFlagsOnce(const CompletedFTUEEvent& section) {
    ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    const bool isOfEvents = section.FTUESectionId >= FTUESectionId::LTE_ElixirSpring_FirstTimeEntry;
    if (!isOfEvents || !record || !_activeCampaign->IsEvent() || !Account().IsFirstTimeEnteringLTE) return;
    if (_campaignProgress->IsEventOver()) return;  // then the next event explains the flags
    if (std::exchange(record->HasEnteredLTEBefore, true)) return;
    Account().UISaveData->Set(UISaveFlags::OwesFlagsInfo, true);
    publish(SaveGameEvent{.Source = "LTEService CompletedFTUEEvent"});
    AnnounceFlags();
}

void LTECampaignSwitcher::AnnounceFlags() {
    _newsScheduler->Bring("EventsFlags", callback([this] {
                              if (!_activeCampaign->IsEvent() || _campaignProgress->IsEventOver()) return;
                              Account().UISaveData->Set(UISaveFlags::OwesFlagsInfo, false);
                              publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});
                              publish(SaveGameEvent{.Source = "ExplainFlags"});
                          }));
}
