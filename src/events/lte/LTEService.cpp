#include "events/lte/LTEService.h"

#include <algorithm>
#include <utility>

#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/LTEEnding.h"
#include "presentation/assets/AddressableFactory.h"
#include "ui/settings/UIScreensSettings.h"

LTEService::LTEService() : _isForceLocked(_systemUnlockingService->CheckIsForceLocked(SystemUnlockingTypes::LTE)) {
    if (_isForceLocked) return;
    _events = _configService->GetAllDynamicConfig<LTESettings>();
    if (!ReadDebugCalendar()) SetAllCalendarEvents();
    on([this](const SaveDataLoadedEvent&) { InitLTE(); });
    _timeService->AddBatchTick(callback(&LTEService::CheckLTETimer));
}

bool LTEService::ReadDebugCalendar() {
    const Preferences& preferences = _scope->get<Preferences>();
    const char* key = DebugCalendarData::PreferenceKey;
    DebugCalendarData request;
    if (!preferences.has(key) || !fromJson(request, preferences.getText(key), {key, true})) return false;
    _calendar = LTECalendar(request, _events);
    return true;
}

void LTEService::SetAllCalendarEvents() {
    const auto& settings = _configService->GetGlobalConfig<GlobalLTESettings>();
    _calendar = LTECalendar(settings.Calendar(), _events, _timeService->Now());
}

void LTEService::ResetToDebugCalendar(const DebugCalendarData& request) {
    if (_isForceLocked) return;
    // A started event keeps its dates when the calendar changes, so end a running event here.
    if (ActiveLTEData* event = GetActiveLTESaveData()) event->EndDate = std::min(event->EndDate, _timeService->Now());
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
    if (entry.LTEID.empty()) return 0;  // after a clock change, there may be no entry until _state is updated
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

AccountData& LTEService::Account() const { return *_playerDataService->Section<AccountData>(); }

ActiveLTEData* LTEService::GetActiveLTESaveData() const { return _playerDataService->Section<ActiveLTEData>().get(); }

std::string LTEService::GetActiveLTEID() const { return GetActiveLTESaveData() ? GetActiveLTESaveData()->LTEID : ""; }

std::optional<LTEProgress> LTEService::Progress() const {
    const ActiveLTEData* event = GetActiveLTESaveData();
    if (!event) return std::nullopt;
    if (_calendar.IsRunning(*event, _timeService->Now())) return LTEProgress::Running;
    return _calendar.HasDates(event->LTEID) ? _ending->StepOf(*event) : LTEProgress::Over;
}

bool LTEService::HasWonSomething() const {
    return IsLTEFinished() && _ending->HasWonSomething(*GetActiveLTESaveData());
}

double LTEService::Flags() const {
    return GetActiveLTESaveData() ? GetActiveLTESaveData()->Earned(CurrencyTypes::Flag) : 0;
}

double LTEService::Trophies() const {
    return GetActiveLTESaveData() ? GetActiveLTESaveData()->Earned(CurrencyTypes::Trophy) : 0;
}

int LTEService::GetTotalFlagInCampaign() const {
    return CurrentLTESettings() ? int(CurrentLTESettings()->AllRewardData.size()) : 0;
}

int LTEService::GetFlagAlreadyCollected() const {
    return GetActiveLTESaveData() ? GetActiveLTESaveData()->LastClaimedFlag : 0;
}

bool LTEService::CanPlay() {
    const LTEStates shown = _state;
    // Update the state first, so that a tap between two ticks cannot start an event that the page does not show yet.
    CheckLTETimer();
    return _state == shown &&
           (_state == LTEStates::Active || _state == LTEStates::CanStart || _state == LTEStates::RollingStart);
}

bool LTEService::BeginEvent() {
    if (!CanPlay()) return false;
    const auto [id, times] = GetActiveLTECalendar();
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
    // The event's first building earns income from now on, even while the level is still loading.
    record.LTECampaignData->LastSavedTime = _timeService->Now();
    return true;
}

// Also marks the event as claimed. Otherwise, it would return if the clock was set back to before its end.
Saved<ActiveLTEData> LTEService::RemoveEvent() {
    AccountData& account = Account();
    const Saved<ActiveLTEData> record = account.ActiveLTEData;
    if (!account.RollingStartData) {
        account.RollingStartData = Record(RollingLTEStartData{.HardStartDate = record->StartDate,
                                                              .RollingStartDate = record->StartDate,
                                                              .RollingEndDate = record->EndDate,
                                                              .LTEID = record->LTEID});
    }
    account.RollingStartData->IsCollected = true;
    account.ActiveLTEData.reset();
    UpdateStates();
    AnnounceState();
    return record;
}

void LTEService::InitLTE() {
    UpdateStates();
    const LTECalendarEntry entry = GetActiveLTECalendar();
    if (const auto* looks = _configService->GetDynamicConfig<UIScreensSettings>(entry.LTEID))
        AddressableFactory::PreLoadSprite(looks->previewSpriteId);
    AnnounceState();
    _initialized = true;
    publish(LTEAnalyticsUpdatedEvent{.Entered = false, .DateTime = entry.Times.HardStart});
}

void LTEService::CheckLTETimer() {
    if (!_initialized || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::LTE)) return;
    if (_calendar.IsRunningOut(_timeService->Now())) SetAllCalendarEvents();
    if (UpdateStates()) AnnounceState();
}

// Updates the state, and the saved progress of the player's event. Returns whether either has changed. An event that
// has ended may resume after the clock was set back.
bool LTEService::UpdateStates() {
    const DateTime now = _timeService->Now();
    const bool isProgressNews = Progress() && Account().ActiveLTEData->Note(*Progress());
    if (Progress() == LTEProgress::Over && !_activeCampaign->IsEvent()) Account().ActiveLTEData.reset();
    const LTEStates state = IsLTEFinished() ? LTEStates::Claim
                            : Progress()    ? LTEStates::Active
                                            : _calendar.StateOf(Account(), now);
    const LTEStates stateBefore = std::exchange(_state, state);
    Account().UISaveData->TurnToEvent(GetActiveLTECalendar().Times.HardStart);
    return _state != stateBefore || isProgressNews;
}

void LTEService::AnnounceState() { publish(LTEStateUpdatedEvent{GetActiveLTECalendar().LTEID, _state}); }
