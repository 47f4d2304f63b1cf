#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "core/types/GameStateTypes.h"

// The texts and pictures with which a reminder can be shown.
struct NotificationContent {
    LocID TitleLoc, BodyLoc;
    std::string AndroidLargeIconID;  // a picture of the content; may be empty
    std::string ImageHttpUrl;        // a large picture's address below the settings' base address; may be empty
    LocID Subject;                   // the name of the event that the texts are about, if any
    std::optional<SystemUnlockingTypes> SystemUnlockingType;  // only players with this system unlocked get this content
    FIELDS(TitleLoc, BodyLoc, AndroidLargeIconID, ImageHttpUrl, SystemUnlockingType)
};

// A reminder that may be scheduled. All times are UTC, so that a change of the device's time zone does not move them.
struct NotificationInfo {
    std::string NotifId;
    int Priority = 1;  // lower numbers are scheduled first, while the limits still allow it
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
