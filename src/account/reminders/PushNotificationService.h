#pragma once
#include "account/reminders/NotificationPictureCache.h"
#include "ads/api/NotificationMessages.h"

class ActiveCampaign;
class DeviceClock;
class INotificationScheduler;
class IPlayerDataService;
struct PushNotificationsTrackingStruct;

// Schedules the reminders anew whenever the game loses the focus in a level. The service also stores whether the player
// wants reminders, and counts how often each reminder has led the player into the game.
class PushNotificationService : public LivingObject {
public:
    PushNotificationService();

    bool NotificationsEnabled() const;               // whether the player has switched reminders on
    bool AreNotificationPermissionsEnabled() const;  // whether the system allows reminders
    bool HasRequestedNotificationPermissions() const;
    Task<> TryToggleNotificationsEnabled(bool isOn);

    void UpdateScheduledNotifications();
    void ScheduleNotification(const std::string& id, DateTime time, const NotificationContent& look,
                              TimeSpan repeat = {});
    void OnOpenedByNotification(const std::string& id, const std::string& title, const std::string& message);
    void RemoveNotificationBadges();

    std::string ScheduledDebugNotification;  // the id of a reminder that comes ten seconds after the focus is lost
    std::string OpenedPushNotificationID;

private:
    Task<> SetUpAtFirstLevel();
    Task<> RequestPermission();
    void OnFocusChanged(bool hasFocus);
    void OnReceived(const std::string& id);
    void CheckOpeningNotification();
    void Schedule(const NotificationInfo& reminder, DateTime time);
    void ScheduleDebugNotification(const std::vector<NotificationInfo>& queue, const std::string& id, DateTime time);
    PushNotificationsTrackingStruct& Tracking(bool ofEvent) const;
    const struct NotificationSettings& Settings() const;

    bool _hadLevel = false, _isInLevel = false;
    std::pair<std::string, DateTime> _debugNotification;
    NotificationPictureCache _pictures;
    Inject<INotificationScheduler> _device;
    Inject<DeviceClock> _deviceClock;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<Preferences> _preferences;
};
