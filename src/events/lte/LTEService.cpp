#include "events/lte/LTEService.h"

#include <algorithm>
#include <utility>

#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/input/GameStateService.h"
#include "shop/offers/OffersService.h"
#include "shop/offers/TimedOfferHelper.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/settings/UIScreensSettings.h"

static constexpr GameStateTypes AllowStatesToForceExit[] = {GameStateTypes::MainGameplay, GameStateTypes::Store,
                                                            GameStateTypes::CardCollection, GameStateTypes::WheelSpin,
                                                            GameStateTypes::MetaWumbleCollection};
static constexpr int ShortestRefreshSeconds = 2;

LTEService::LTEService() : _isForceLocked(_systemUnlockingService->CheckIsForceLocked(SystemUnlockingTypes::LTE)) {
    if (_isForceLocked) {
        on([this](const SaveDataLoadedEvent&) { LeadOut(); });
        return;
    }
    _events = _configService->GetAllDynamicConfig<LTESettings>();
    if (!ReadDebugCalendar()) SetAllCalendarEvents();
    on([this](const SaveDataLoadedEvent&) { InitLTE(); });
    on([this](const GrantCurrencyEvent& grant) {  // those that fly count when they arrive
        if (grant.Type == CurrencyTypes::Trophy && !grant.ShowFlyout) ForceRefreshLeaderboard();
    });
    on([this](const ClockSetBackEvent&) {
        if (!_initialized || _state != LTEStates::Claim) return;
        if (_calendar.IsRunningOut(_timeService->Now())) SetAllCalendarEvents();
        GoOnIfEndedTooEarly();
        UpdateStates();
    });
    on(&LTEService::ExplainFlagsOnce);
    _timeService->AddBatchTick(callback(&LTEService::CheckLTETimer));
    _timeService->AddBatchTick(callback(&LTEService::CheckLeaderboardRefreshTimer));
}

// The calendar.

bool LTEService::ReadDebugCalendar() {
    const Preferences& preferences = _scope->get<Preferences>();
    const char* key = DebugCalendarData::PreferenceKey;
    DebugCalendarData request;
    if (!preferences.has(key) || !fromJson(request, preferences.getText(key), {key, true})) return false;
    _calendar = LTECalendar(request, _events);
    return true;
}

void LTEService::SetAllCalendarEvents() {
    const auto& lines = _configService->GetGlobalConfig<GlobalLTESettings>().AllCalendarData;
    _calendar = LTECalendar(lines, _events, _timeService->Now());
}

void LTEService::ResetToDebugCalendar(const DebugCalendarData& request) {
    if (_isForceLocked) return;
    _calendar = LTECalendar(request, _events);
    InitLTE();
}

LTECalendarEntry LTEService::GetActiveLTECalendar() const {
    if (_state == LTEStates::NoMoreEvents) return {};
    return _calendar.CurrentEntry(Account(), _timeService->Now());
}

const LTESettings* LTEService::FindLTESettings(std::string_view id) const {
    const auto event = std::ranges::find(_events, id, &LTESettings::LTEID);
    return event == _events.end() ? nullptr : *event;
}

const LTESettings* LTEService::GetLTESettings(std::string_view id) const {
    const LTESettings* event = FindLTESettings(id);
    if (!event && !_isForceLocked) logError("LTE ID: {} Not Found", id);
    return event;
}

const LTESettings* LTEService::CurrentLTESettings() const { return FindLTESettings(GetActiveLTECalendar().LTEID); }

float LTEService::GetLTETimeInSeconds() const {
    const LTECalendarEntry entry = GetActiveLTECalendar();
    if (entry.LTEID.empty()) return 0;  // a clock that jumps leaves the calendar behind before the state changes
    const LTETimes& times = entry.Times;
    const auto until = [this](DateTime end) { return float((end - _timeService->Now()).TotalSeconds()); };
    switch (_state) {
        case LTEStates::Preview: return until(times.RollingEntryBeginTime);
        case LTEStates::RollingStart: return until(times.HardStart);
        case LTEStates::CanStart: return until(times.HardEnd);
        case LTEStates::Active:
        case LTEStates::Claim: return until(times.RollingEntryEndTime);
        default: return 0;
    }
}

float LTEService::CalculateLTENormalisedProgress() const {
    const LTETimes times = GetActiveLTECalendar().Times;
    const TimeSpan whole = times.RollingEntryEndTime - times.RollingEntryBeginTime;
    if (_state == LTEStates::Preview || whole.Ticks <= 0) return 0;
    return float(double((_timeService->Now() - times.RollingEntryBeginTime).Ticks) / double(whole.Ticks));
}

// The player's record.

AccountData& LTEService::Account() const { return *_playerDataService->Section<AccountData>(); }

ActiveLTEData* LTEService::GetActiveLTESaveData() const { return _playerDataService->Section<ActiveLTEData>().get(); }

std::string LTEService::GetActiveLTEID() const { return GetActiveLTESaveData() ? GetActiveLTESaveData()->LTEID : ""; }
bool LTEService::IsLTEInProgress() const { return GetActiveLTESaveData() && !GetActiveLTESaveData()->EndLTE; }
bool LTEService::IsLTEFinished() const { return IsLTEInProgress() && GetActiveLTESaveData()->CanFinalizeLTE; }

static double EarnedIn(const ActiveLTEData* record, CurrencyTypes currency) {
    if (!record) return 0;
    const auto& balances = record->LTECampaignData->Currencies;
    const auto balance = balances.find(currency);
    return balance == balances.end() ? 0 : balance->second;
}

double LTEService::Flags() const { return EarnedIn(GetActiveLTESaveData(), CurrencyTypes::Flag); }
double LTEService::Trophies() const { return EarnedIn(GetActiveLTESaveData(), CurrencyTypes::Trophy); }

// States.

void LTEService::InitLTE() {
    GoOnIfEndedTooEarly();
    if (GetActiveLTESaveData() && !IsEventRunning()) TriggerFinalizeEvent();
    UpdateStates();

    const LTECalendarEntry entry = GetActiveLTECalendar();
    if (const auto* looks = _configService->GetDynamicConfig<UIScreensSettings>(entry.LTEID))
        AddressableFactory::PreLoadSprite(looks->previewSpriteId);
    AnnounceState();
    _initialized = true;
    publish(LTEAnalyticsUpdatedEvent{.Entered = false, .DateTime = entry.Times.HardStart});
}

void LTEService::CheckLTETimer() {
    if (!_initialized || _state == LTEStates::Claim) return;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::LTE)) return;
    const DateTime now = _timeService->Now();
    if (_calendar.IsRunningOut(now)) SetAllCalendarEvents();
    if (GetActiveLTESaveData() && !IsEventRunning()) TriggerFinalizeEvent();
    CheckTimedOffers();
    UpdateStates();
    CheckLTEMagicWumbleShowCase();
}

void LTEService::UpdateStates() {
    const LTEStates before = std::exchange(_state, _calendar.StateOf(Account(), _timeService->Now()));
    Account().UISaveData->TurnToEvent(GetActiveLTECalendar().Times.HardStart);
    if (_state == LTEStates::Claim) {
        ForceRefreshLeaderboard();  // the place that is shown is the one that is paid
        run(TryTriggerPostLTEOffers());
    }
    if (_state != before || _state == LTEStates::Claim) AnnounceState();
}

void LTEService::AnnounceState() { publish(LTEStateUpdatedEvent{GetActiveLTECalendar().LTEID, _state}); }

// An event that was begun while the clock was ahead has begun at no date of the calendar.
bool LTEService::IsEventRunning() const {
    const ActiveLTEData* record = GetActiveLTESaveData();
    const DateTime now = _timeService->Now();
    return record && !record->EndLTE && !record->CanFinalizeLTE && now < record->EndDate &&
           _calendar.HasStartDateTime(record->LTEID, record->StartDate, now);
}

// The player's time is up. A record with nothing to claim goes, but not while the level that is played lies in it.
void LTEService::TriggerFinalizeEvent() {
    LeadOut();
    ActiveLTEData& record = *GetActiveLTESaveData();
    if ((Flags() >= 1 || Trophies() > 1) && _calendar.HasDates(record.LTEID)) {
        record.CanFinalizeLTE = true;
        record.EndLTE = false;  // the first flag may fall only while the player is on the way out
    } else if (_activeCampaign->IsEvent()) {
        if (std::exchange(record.EndLTE, true)) return;
    } else {
        Account().ActiveLTEData.reset();
    }
    AnnounceState();
}

// The clock was ahead. Whoever has taken the prizes meanwhile has no record any more.
void LTEService::GoOnIfEndedTooEarly() {
    ActiveLTEData* record = GetActiveLTESaveData();
    if (!record || !record->CanFinalizeLTE) return;
    record->CanFinalizeLTE = false;
    record->CanFinalizeLTE = !IsEventRunning();
}

void LTEService::LeadOut() {
    if (_activeCampaign->IsEvent() && !_forcedExit.running()) _forcedExit = TryTriggerForceQuit();
}

Task<> LTEService::TryTriggerForceQuit() {
    co_await until(
        [this] { return std::ranges::count(AllowStatesToForceExit, _gameStateService->CurrentGameState()) > 0; });
    publish(UIShowForceExitPopupEvent());
}

void LTEService::CheckLTEMagicWumbleShowCase() {
    UISaveData& seen = *Account().UISaveData;
    if (_activeCampaign->IsEvent() || seen.Has(UISaveFlags::SeenLTEMagicShowCasePopup)) return;
    const LTESettings* event = CurrentLTESettings();
    if (!event) return;
    const RewardSpecificMetaWumble* wumble = event->FirstWumbleReward();
    if (!wumble) return seen.Set(UISaveFlags::SeenLTEMagicShowCasePopup, true);

    std::vector<std::string>& shown = Account().AllSeenLTEShowCases;
    const bool wasShown = std::ranges::count(shown, event->LTEID) > 0;
    if (wasShown && !event->AllowRepeatingMagicShowcase) return;
    if (_state == LTEStates::Claim || _state == LTEStates::Preview) return;
    if (!_gameStateService->IsOnMainHudAndNotInteracting(true)) return;
    publish(UIShowMagicWumbleShowCasePopupEvent{wumble->MetaWumbleID, event->LTEID});
    if (!wasShown) shown.push_back(event->LTEID);
    seen.Set(UISaveFlags::SeenLTEMagicShowCasePopup, true);
    publish(SaveGameEvent());
}

// Offers.

void LTEService::CheckTimedOffers() {
    const LTESettings* event = _activeCampaign->IsEvent() && IsEventRunning() ? CurrentLTESettings() : nullptr;
    if (!event) return;
    _scope->get<TimedOfferHelper>().CheckToTriggerTimedOffers(event->TimedOffers, GetLTETimeInSeconds(),
                                                              GetActiveLTESaveData()->TriggeredOfferIDs);
}

Task<> LTEService::TryTriggerPostLTEOffers() {
    const LTESettings* event = CurrentLTESettings();
    if (_activeCampaign->IsEvent() || !event) co_return;
    OffersService& offers = _scope->get<OffersService>();
    co_await until([&] { return offers.OffersLoaded(); });
    for (const Asset<OfferData>& offer : event->PostOffers) offers.AddManualOffer(*offer, false, 0);
}

void LTEService::ResetAllPostLTEOffers() {
    for (const LTESettings* event : _events) {
        for (const Asset<OfferData>& offer : event->PostOffers)
            _scope->get<OffersService>().RemoveOfferByIDAndAllowToReactivate(offer.name(), offer->OfferType);
    }
}

// The leaderboard.

const LocalLeaderboardSettings* LTEService::CurrentLeaderboardSettings() const {
    const std::string id = GetActiveLTECalendar().LTEID;
    return id.empty() ? nullptr : _configService->GetDynamicConfig<LocalLeaderboardSettings>(id);
}

void LTEService::ForceRefreshLeaderboard() {
    if (const LocalLeaderboardSettings* settings = CurrentLeaderboardSettings())
        _leaderboardService->UpdateMostRecentBracketPlayerPosition(*settings, CalculateLTENormalisedProgress(),
                                                                   Trophies());
}

int LTEService::LeaderboardRefreshRateInSeconds() const {
    if (_overriddenRefreshSeconds > 0) return _overriddenRefreshSeconds;
    return std::max(_configService->GetGlobalConfig<GlobalLocalLeaderboardSettings>().LeaderboardRefreshRateInSeconds,
                    ShortestRefreshSeconds);
}

void LTEService::OverrideLeaderboardRefreshRate(int seconds) { _overriddenRefreshSeconds = std::max(seconds, 1); }

void LTEService::CheckLeaderboardRefreshTimer() {
    const int64_t now = _timeService->NowTicks();
    if (_lastRefreshTimeTicks == 0) _lastRefreshTimeTicks = now;
    if (!GetActiveLTESaveData() || TicksToSeconds(now - _lastRefreshTimeTicks) <= LeaderboardRefreshRateInSeconds())
        return;
    _lastRefreshTimeTicks = now;
    logInfo("LocalLeaderboardService Timer Refreshed");
    ForceRefreshLeaderboard();
}
