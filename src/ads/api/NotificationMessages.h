#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "core/types/GameStateTypes.h"

// One variant of a reminder's texts and images.
struct NotificationContent {
    LocID TitleLoc, BodyLoc;
    std::string AndroidLargeIconID;  // name of an image in the game's content; may be empty
    std::string ImageHttpUrl;        // URL of a large image, relative to the settings' ImageBaseAddress; may be empty
    LocID Subject;                   // the name of the event that the texts are about, if any
    std::optional<SystemUnlockingTypes> SystemUnlockingType;  // only players with this system unlocked get this content
    FIELDS(TitleLoc, BodyLoc, AndroidLargeIconID, ImageHttpUrl, SystemUnlockingType)
};

// A reminder that may be scheduled. Times are in UTC, so changing the device's time zone does not shift them.
struct NotificationInfo {
    std::string NotifId;
    int Priority = 1;  // if the limits do not allow all reminders, lower numbers win
    DateTime Time;
    std::vector<NotificationContent> SelectableContents;  // one of them is chosen at random
    bool AlwaysAllow = false;                             // whether this reminder is exempt from the limits
    FIELDS(NotifId, Priority, SelectableContents, AlwaysAllow)
};

struct NotificationBuilderRequest {  // listeners may add reminders to the queue
    std::vector<NotificationInfo>& NotificationQueue;
};
struct PushNotificationOpenedEvent {
    std::string PushNotificationId;
};
