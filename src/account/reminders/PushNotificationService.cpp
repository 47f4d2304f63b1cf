#include "account/reminders/PushNotificationService.h"

#include <algorithm>
#include <utility>

#include "account/reminders/NotificationQueue.h"
#include "account/reminders/NotificationSettings.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/util/Random.h"
#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/canvas/screen.h"
#include "engine/platform/events.h"
#include "engine/storage/preferences.h"
#include "engine/text/markup.h"
#include "events/api/LTESettings.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "localisation/LocManager.h"
#include "outside/DeviceClock.h"
#include "outside/NotificationScheduler.h"

static constexpr const char* SwitchKey = "push_notifs";

static std::string WithoutTags(std::string_view text) {
    std::string plain;
    for (const MarkedCharacter& character : readMarkup(text, Screen::current().fonts())) {
        if (character.sprite.empty()) appendCharacter(plain, character.code);
    }
    return plain;
}

PushNotificationService::PushNotificationService() {
    on([this](const LevelLoadedEvent&) {
        _isInLevel = true;
        if (!std::exchange(_hadLevel, true)) run(SetUpAtFirstLevel());
    });
    on([this](const CurrentLevelDestroyedEvent&) { _isInLevel = false; });
    on([this](const ProgramFocused& window) { OnFocusChanged(window.focused); });
    on([this](const ProgramPaused& program) {
        if (program.paused) OnFocusChanged(false);
    });
    on(_device->OnReceived, &PushNotificationService::OnReceived);
}

bool PushNotificationService::NotificationsEnabled() const { return _preferences->getInt(SwitchKey, 1) != 0; }

bool PushNotificationService::AreNotificationPermissionsEnabled() const {
    return _device->Permission() == NotificationPermission::Allowed;
}

bool PushNotificationService::HasRequestedNotificationPermissions() const {
    return _device->Permission() != NotificationPermission::NotRequested;
}

Task<> PushNotificationService::TryToggleNotificationsEnabled(bool isOn) {
    if (AreNotificationPermissionsEnabled()) {
        _preferences->setInt(SwitchKey, isOn);
        if (!isOn) _device->CancelAllScheduled();
    } else if (isOn && HasRequestedNotificationPermissions()) {
        _device->OpenSystemSettings();
    } else if (isOn) {
        co_await RequestPermission();
    }
}

Task<> PushNotificationService::SetUpAtFirstLevel() {
    co_await RequestPermission();
    CheckOpeningNotification();
    RemoveNotificationBadges();
    co_await _pictures.PredownloadEmbeddedNotificationImages();
}

Task<> PushNotificationService::RequestPermission() {
    try {
        co_await _device->Initialise("local-channel", "Local channel", "Local notifications");
    } catch (const std::exception& error) {
        logError("Failed to initialise push notifications: {}", error.what());
    }
}

// When the game loses focus, schedules all notifications synchronously, because there may not be another frame.
void PushNotificationService::OnFocusChanged(bool hasFocus) {
    if (!_isInLevel) return;
    if (!hasFocus) return UpdateScheduledNotifications();
    RemoveNotificationBadges();
    CheckOpeningNotification();
}

void PushNotificationService::RemoveNotificationBadges() { _device->CancelAllDisplayed(); }

void PushNotificationService::UpdateScheduledNotifications() {
    if (!_playerDataService->GetSaveData()) return;
    _device->CancelAllScheduled();
    const DateTime now(_deviceClock->UtcTicks(), DateTimeKind::Utc);
    std::vector<NotificationInfo> queue = BuildNotificationQueue(Settings(), now);
    for (const NotificationInfo& reminder :
         WithinLimits(queue, Settings(), Tracking(false).NotificationToSeenCount, now))
        Schedule(reminder, reminder.Time);

    // Minimising the game runs this function twice: for the loss of focus, and for the pause. Each run cancels all
    // notifications, so the second run has to schedule the test notification again.
    if (!ScheduledDebugNotification.empty())
        _debugNotification = {std::exchange(ScheduledDebugNotification, ""), now + TimeSpan::FromSeconds(10)};
    if (_debugNotification.second > now)
        ScheduleDebugNotification(queue, _debugNotification.first, _debugNotification.second);
}

void PushNotificationService::Schedule(const NotificationInfo& reminder, DateTime time) {
    const auto& looks = reminder.SelectableContents;
    ScheduleNotification(reminder.NotifId, time,
                         looks.empty() ? NotificationContent() : looks[size_t(GameRandom->NextInt(int(looks.size())))]);
}

void PushNotificationService::ScheduleDebugNotification(const std::vector<NotificationInfo>& queue,
                                                        const std::string& id, DateTime time) {
    if (const auto queued = std::ranges::find(queue, id, &NotificationInfo::NotifId); queued != queue.end())
        return Schedule(*queued, time);
    const std::vector<LTESettings*> events = _configService->GetAllDynamicConfig<LTESettings>();
    const bool isOfAnyEvent =
        id == "ltestartingsoon" || id == "ltestarted" || id == "lteendingsoon" || id == "lteeventended";
    if (!isOfAnyEvent || events.empty() || !Settings().Find(id))
        return ScheduleNotification("debug_local_notification", time, {});
    NotificationInfo reminder = *Settings().Find(id);
    NotificationSettings::DressFor(*events.front(), reminder);
    Schedule(reminder, time);
}

void PushNotificationService::ScheduleNotification(const std::string& id, DateTime time,
                                                   const NotificationContent& look, TimeSpan repeat) {
    if (!AreNotificationPermissionsEnabled())
        return logInfo("Cannot Schedule Push Notifications because Notification Permissions are disabled in the OS.");
    if (!NotificationsEnabled())
        return logInfo(
            "Cannot Schedule Push Notifications because the User has disabled notifications in the Settings Panel.");
    const std::vector<LocSubstring> subject(look.Subject ? 1 : 0, look.Subject);
    std::string title, body = "Debug Notification";
    if (look.TitleLoc && LocManager::TryGetTextViaLocHashID({look.TitleLoc, subject}, title) != LocStatus::Success)
        title.clear();
    const LocStatus status =
        look.BodyLoc ? LocManager::TryGetTextViaLocHashID({look.BodyLoc, subject}, body) : LocStatus::Success;
    if (status != LocStatus::Success)
        return logError("Unable to get loc string for id {}, status: {}", look.BodyLoc.locId, enumName(status));
    logInfo("Scheduling push notification for {}: Title=>\"{}\"; Body=>\"{}\"", time.ToLocalTime().ToIsoText(), title,
            body);
    _device->Send({.IntentData = id,
                   .Title = WithoutTags(title),
                   .Text = WithoutTags(body),
                   .SmallIcon = PathOfNotificationIcon(Settings().SmallIcon),
                   .LargeIcon = PathOfNotificationIcon(look.AndroidLargeIconID),
                   .BigPicture = look.AndroidLargeIconID.empty() ? _pictures.AttachmentPath(id, look.ImageHttpUrl) : "",
                   .FireUtcTicks = time.ToUniversalTime().Ticks(),
                   .RepeatTicks = repeat.Ticks,
                   .BadgeNumber = 1});
}

void PushNotificationService::CheckOpeningNotification() {
    logInfo("PushNotificationService: Checking push notification used to open");
    if (const auto opening = _device->TakeOpeningNotification())
        OnOpenedByNotification(opening->IntentData, opening->Title, opening->Text);
}

void PushNotificationService::OnOpenedByNotification(const std::string& id, const std::string& title,
                                                     const std::string& message) {
    logInfo("PushNotificationService: Open on notification detected, id: {}, title: {}, message: {}", id, title,
            message);
    if (!id.empty()) ++Tracking(_activeCampaign->IsEvent()).NotificationToClickThroughCount[id];
    OpenedPushNotificationID = !id.empty() ? id : !title.empty() ? title : message;
    if (OpenedPushNotificationID.empty()) return;
    logInfo("PushNotificationService: On open notification id: {}", OpenedPushNotificationID);
    logInfo("PushNotificationService: Firing Push notification opened event with id: {}", OpenedPushNotificationID);
    publish(PushNotificationOpenedEvent{OpenedPushNotificationID});
}

void PushNotificationService::OnReceived(const std::string& id) {
    if (Settings().NotificationLimits.contains(id)) ++Tracking(_activeCampaign->IsEvent()).NotificationToSeenCount[id];
}

PushNotificationsTrackingStruct& PushNotificationService::Tracking(bool ofEvent) const {
    const auto record = ofEvent ? _playerDataService->Section<AnalyticsSaveDataStruct>()
                                : _playerDataService->MainSection<AnalyticsSaveDataStruct>();
    return record->PushNotificationsTracking;
}

const NotificationSettings& PushNotificationService::Settings() const {
    return _configService->GetGlobalConfig<NotificationSettings>();
}
