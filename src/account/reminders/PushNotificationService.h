#pragma once
#include "account/reminders/NotificationPictureCache.h"
#include "ads/api/NotificationMessages.h"

class ActiveCampaign;
class DeviceClock;
class INotificationScheduler;
class IPlayerDataService;
struct PushNotificationsTrackingStruct;

// Reschedules all notifications whenever the game loses focus in a level. Also stores whether the player wants
// notifications, and counts how often each one has opened the game.
class PushNotificationService : public LivingObject {
public:
    PushNotificationService();

    bool NotificationsEnabled() const;               // whether notifications are on in the game's settings
    bool AreNotificationPermissionsEnabled() const;  // whether the operating system allows notifications
    bool HasRequestedNotificationPermissions() const;
    Task<> TryToggleNotificationsEnabled(bool isOn);

    void UpdateScheduledNotifications();
    void ScheduleNotification(const std::string& id, DateTime time, const NotificationContent& look,
                              TimeSpan repeat = {});
    void OnOpenedByNotification(const std::string& id, const std::string& title, const std::string& message);
    void RemoveNotificationBadges();

    // The id of a test notification, shown ten seconds after the game loses focus.
    std::string ScheduledDebugNotification;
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
