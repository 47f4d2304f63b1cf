#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/task.h"

struct LocalNotification {
    std::string IntentData;            // returned to the game when the notification is shown or clicked
    std::string Title, Text;           // plain text without markup
    std::string SmallIcon, LargeIcon;  // image paths; may be empty
    std::string BigPicture;
    int64_t FireUtcTicks = 0;  // when to show the notification, in DeviceClock ticks
    int64_t RepeatTicks = 0;   // repeat interval; 0 for a one-off notification
    int BadgeNumber = 0;
};

enum class NotificationPermission { NotRequested, Allowed, Denied };

// Schedules notifications, which are shown while the game is not in the foreground.
class INotificationScheduler {
public:
    // Starts the service, and asks the player for permission.
    virtual Task<> Initialise(std::string channelId, std::string name, std::string description) = 0;
    virtual NotificationPermission Permission() const = 0;
    virtual void OpenSystemSettings() = 0;

    virtual void Send(LocalNotification notification) = 0;  // ignores a notification whose time has already passed
    virtual void CancelAllScheduled() = 0;
    virtual void CancelAllDisplayed() = 0;  // also removes the badge

    // Returns the notification that the player has clicked, and clears it. Returns nullopt if there is none.
    virtual std::optional<LocalNotification> TakeOpeningNotification() = 0;
    Event<const std::string&> OnReceived;  // raised with the IntentData of a notification that was shown

protected:
    ~INotificationScheduler() = default;
};
