#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/storage/preferences.h"

// Keeps the player's switch for notifications. None are sent yet.
class PushNotificationService : public Living {
public:
    bool AreNotificationPermissionsEnabled = true;  // the system's say
    bool NotificationsEnabled() const { return _preferences->getInt(Key, 1) != 0; }
    Task<> TryToggleNotificationsEnabled(bool isOn) {
        if (AreNotificationPermissionsEnabled) _preferences->setInt(Key, isOn);
        co_return;
    }

private:
    static constexpr const char* Key = "push_notifs";
    Inject<Preferences> _preferences;
};
