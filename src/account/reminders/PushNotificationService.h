#pragma once
#include "account/reminders/NotificationPictures.h"
#include "ads/api/NotificationMessages.h"

class ActiveCampaign;
class DeviceClock;
class INotifications;
class IPlayerDataService;
struct PushNotificationsTrackingStruct;

// Whenever the player looks away, it hands the device all reminders anew. It keeps their switch, and counts which ones
// they saw and followed.
class PushNotificationService : public Living {
public:
    PushNotificationService();

    bool NotificationsEnabled() const;               // the player's switch
    bool AreNotificationPermissionsEnabled() const;  // the system's say
    bool HasRequestedNotificationPermissions() const;
    Task<> TryToggleNotificationsEnabled(bool isOn);

    void UpdateScheduledNotifications();
    void ScheduleNotification(const std::string& id, DateTime time, const NotificationContent& look,
                              TimeSpan repeat = {});
    void OnOpenedByNotification(const std::string& id, const std::string& title, const std::string& message);
    void RemoveNotificationBadges();

    std::string ScheduledDebugNotification;  // an id that the next pass sends ten seconds later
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
    NotificationPictures _pictures;
    Inject<INotifications> _device;
    Inject<DeviceClock> _deviceClock;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<Preferences> _preferences;
};
