#include "events/lte/LTEReminderBadgeService.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/LTEService.h"
#include "level/api/MiningGameMessages.h"
#include "ui/NewsScheduler.h"

static constexpr TimeSpan BadgeHeadStart = TimeSpan::FromSeconds(5);

LTEReminderBadgeService::LTEReminderBadgeService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<GlobalLTESettings>()) {
    on([this](const LevelStartedEvent& level) {
        if (_activeCampaign->IsEvent()) return;
        _timeService->AddBatchTick(callback(&LTEReminderBadgeService::LTEBadgeReminder));
        on([this](const LTEStateUpdatedEvent&) { AnnounceEvent(); });
        AnnounceEvent();
        if (!level.FirstTime)
            _newsScheduler->Bring("EventsPage", callback(&LTEReminderBadgeService::CheckLTESpecialHasStartedPopup));
    });
}

LTEReminderSaveData& LTEReminderBadgeService::Reminder() const {
    return *_playerDataService->Section<LTEReminderSaveData>();
}

LTEReminderBadgeService::Badge LTEReminderBadgeService::WantedBadge() const {
    const auto callFor = [](LTEReminderType reason) {
        publish(DebugLTEReminderEvent{reason, 0});
        return Badge::On;
    };
    publish(DebugLTEReminderEvent{LTEReminderType::HasntStartLTE});
    publish(DebugLTEReminderEvent{LTEReminderType::NeedToClaim});
    const ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    switch (_lteService->LTEState()) {
        case LTEStates::Claim: return callFor(LTEReminderType::NeedToClaim);
        case LTEStates::CanStart:
        case LTEStates::RollingStart:
            return record && record->SeenStartedLTE ? Badge::Unchanged : callFor(LTEReminderType::HasntStartLTE);
        case LTEStates::Active: return Badge::Unchanged;
        default: return Badge::Off;
    }
}

void LTEReminderBadgeService::LTEBadgeReminder() {
    const Badge wanted = WantedBadge();
    const DateTime now = _timeService->Now();
    LTEReminderSaveData& reminder = Reminder();
    if (wanted == Badge::On && reminder.LTEReminderActiveFrom >= now) {
        reminder = {.LTEReminderActiveFrom = now - BadgeHeadStart};
    } else if (wanted == Badge::Off && !reminder.LTEReminderDisabled) {
        reminder = {.LTEReminderActiveFrom = now + TimeSpan::FromSeconds(DebugLTEReminderEvent::NotDue),
                    .LTEReminderDisabled = true};
    } else {
        return;
    }
    publish(SaveGameEvent());
}

bool LTEReminderBadgeService::CanStillWinSomething() const {
    const LTEStates state = _lteService->LTEState();
    const bool isRunning = state == LTEStates::CanStart || state == LTEStates::Active;
    if (isRunning && _lteService->GetFlagAlreadyCollected() >= _lteService->GetTotalFlagInCampaign()) return false;
    return !isRunning || _lteService->GetLTETimeInSeconds() >= _settings.HoursToWinSomething * 3600;
}

void LTEReminderBadgeService::AnnounceEvent() {
    _newsScheduler->Bring("EventsWumble", callback(&LTEReminderBadgeService::ShowMagicWumble));
    const ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    const LTESettings* event = record ? _lteService->CurrentLTESettings() : nullptr;
    if (!event || !event->IsSpecial()) return;
    _newsScheduler->Bring("EventsPage", callback(&LTEReminderBadgeService::RemindOfSpecialEvent),
                          NextReminder(*record));
}

DateTime LTEReminderBadgeService::NextReminder(const ActiveLTEData& event) const {
    const DateTime lastCall = std::max(event.LastEnteredDateTime, Reminder().LastSpecialPopupDateTime);
    return lastCall + TimeSpan::FromHours(_settings.HoursBetweenSpecialReminders);
}

// If the player has seen the event's page while this reminder was pending, schedules the next reminder instead.
void LTEReminderBadgeService::RemindOfSpecialEvent() {
    const ActiveLTEData* event = _lteService->GetActiveLTESaveData();
    if (event && NextReminder(*event) > _timeService->Now()) return AnnounceEvent();
    ShowSpecialEvent();
}

void LTEReminderBadgeService::CheckLTESpecialHasStartedPopup() {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::LTE)) return;
    const LTEStates state = _lteService->LTEState();
    if (state != LTEStates::RollingStart && state != LTEStates::CanStart) return;
    const UISaveData& seen = *_playerDataService->Section<UISaveData>();
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (event && event->IsSpecial() && !seen.Has(UISaveFlags::SeenLTEPopup)) ShowSpecialEvent();
}

void LTEReminderBadgeService::ShowSpecialEvent() {
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (event && event->IsSpecial() && CanStillWinSomething()) publish(LTEScreenOpenEvent());
}

void LTEReminderBadgeService::NotePageSeen() {
    // Viewing the preview does not count: a special event's page still opens automatically when the event can be
    // played.
    if (_activeCampaign->IsEvent() || _lteService->LTEState() == LTEStates::Preview) return;
    _playerDataService->Section<UISaveData>()->Set(UISaveFlags::SeenLTEPopup, true);
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (event && event->IsSpecial()) Reminder().LastSpecialPopupDateTime = _timeService->Now();
    publish(SaveGameEvent{.Source = "EventsPageSeen"});
    AnnounceEvent();
}

// Presents the event's Wumble: only once, or each time the event repeats if its settings allow that.
void LTEReminderBadgeService::ShowMagicWumble() {
    AccountData& account = *_playerDataService->Section<AccountData>();
    if (account.UISaveData->Has(UISaveFlags::SeenLTEMagicShowCasePopup)) return;
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (!event || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::LTE)) return;
    const RewardSpecificMetaWumble* wumble = event->FirstWumbleReward();
    if (!wumble) return account.UISaveData->Set(UISaveFlags::SeenLTEMagicShowCasePopup, true);

    if (!event->AllowRepeatingMagicShowcase && std::ranges::count(account.AllSeenLTEShowCases, event->LTEID)) return;
    if (_lteService->LTEState() == LTEStates::Claim || _lteService->LTEState() == LTEStates::Preview) return;
    publish(UIShowMagicWumbleShowCasePopupEvent{wumble->MetaWumbleID, event->LTEID,
                                                callback([this, event] { NoteWumbleSeen(event->LTEID); })});
}

void LTEReminderBadgeService::NoteWumbleSeen(const std::string& eventId) {
    AccountData& account = *_playerDataService->Section<AccountData>();
    std::vector<std::string>& shown = account.AllSeenLTEShowCases;
    if (!std::ranges::count(shown, eventId)) shown.push_back(eventId);
    account.UISaveData->Set(UISaveFlags::SeenLTEMagicShowCasePopup, true);
    publish(SaveGameEvent{.Source = "EventsWumbleSeen"});
}
