#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/task.h"

struct LocalNotification {
    std::string IntentData;            // comes back when it is received or clicked
    std::string Title, Text;           // plain
    std::string SmallIcon, LargeIcon;  // paths of pictures; may be empty
    std::string BigPicture;
    int64_t FireUtcTicks = 0;  // by the DeviceClock
    int64_t RepeatTicks = 0;   // 0: once
    int BadgeNumber = 0;
};

enum class NotificationPermission { NotRequested, Allowed, Denied };

// What the device tells the player while they look elsewhere.
class INotifications {
public:
    virtual Task<> Initialise(std::string channelId, std::string name, std::string description) = 0;  // and asks
    virtual NotificationPermission Permission() const = 0;
    virtual void OpenSystemSettings() = 0;

    virtual void Send(LocalNotification notification) = 0;  // one for the past is dropped
    virtual void CancelAllScheduled() = 0;
    virtual void CancelAllDisplayed() = 0;  // and the badge

    virtual std::optional<LocalNotification> TakeOpeningNotification() = 0;  // the one that was clicked, once
    Event<const std::string&> OnReceived;                                    // the intent data of one that fell due

protected:
    ~INotifications() = default;
};
