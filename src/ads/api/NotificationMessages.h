#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "core/types/GameStateTypes.h"

// One way in which a reminder may look.
struct NotificationContent {
    LocID TitleLoc, BodyLoc;
    std::string AndroidLargeIconID;  // a picture of the content; may be empty
    std::string ImageHttpUrl;        // of a large picture, below the settings' base address; may be empty
    LocID Subject;                   // what both texts are about: an event's name
    std::optional<SystemUnlockingTypes> SystemUnlockingType;  // only for who has what it speaks of
    FIELDS(TitleLoc, BodyLoc, AndroidLargeIconID, ImageHttpUrl, SystemUnlockingType)
};

// A reminder that may be scheduled. All times are UTC, so that no time zone and no change of it comes into them.
struct NotificationInfo {
    std::string NotifId;
    int Priority = 1;  // lower ones come first to the limits
    DateTime Time;
    std::vector<NotificationContent> SelectableContents;  // one is drawn
    bool AlwaysAllow = false;                             // no limit holds for it
    FIELDS(NotifId, Priority, SelectableContents, AlwaysAllow)
};

struct NotificationBuilderRequest {  // whoever hears it may add more
    std::vector<NotificationInfo>& NotificationQueue;
};
struct PushNotificationOpenedEvent {
    std::string PushNotificationId;
};
