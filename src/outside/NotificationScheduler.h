#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/task.h"

struct LocalNotification {
    std::string IntentData;            // the game gets this text back when the notification is shown or clicked
    std::string Title, Text;           // plain text without markup
    std::string SmallIcon, LargeIcon;  // paths of pictures; may be empty
    std::string BigPicture;
    int64_t FireUtcTicks = 0;  // when the notification is shown, by the DeviceClock
    int64_t RepeatTicks = 0;   // the time until it is shown again; 0 if it is shown only once
    int BadgeNumber = 0;
};

enum class NotificationPermission { NotRequested, Allowed, Denied };

// Shows notifications while the player looks elsewhere.
class INotificationScheduler {
public:
    // Starts the service, and asks the player for permission.
    virtual Task<> Initialise(std::string channelId, std::string name, std::string description) = 0;
    virtual NotificationPermission Permission() const = 0;
    virtual void OpenSystemSettings() = 0;

    virtual void Send(LocalNotification notification) = 0;  // a notification for the past is dropped
    virtual void CancelAllScheduled() = 0;
    virtual void CancelAllDisplayed() = 0;  // also removes the badge

    // Returns the notification that the player clicked, but only once.
    virtual std::optional<LocalNotification> TakeOpeningNotification() = 0;
    Event<const std::string&> OnReceived;  // called with the intent data of a notification that was shown

protected:
    ~INotificationScheduler() = default;
};
