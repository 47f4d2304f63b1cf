#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"
#include "engine/data/content.h"

struct LTESettings;

// All notifications, and the limits on how many the player gets.
struct NotificationSettings : AssetObject {
    struct ScheduleLimit {
        // The maximum number of notifications in the next MinutesRadius minutes.
        int MinutesRadius = 0, NotificationsCountLimit = 0;
        FIELDS(MinutesRadius, NotificationsCountLimit)
    };
    std::vector<ScheduleLimit> NotificationScheduleLimits;
    std::map<std::string, int> NotificationLimits;  // how many times the player may see a notification, by its id
    std::vector<NotificationInfo> AllNotifications;
    std::string SmallIcon;
    // Base URL of the images. After "file://", the path can be relative to the content folder.
    std::string ImageBaseAddress;

    const NotificationInfo* Find(std::string_view id) const;
    static std::string GetLTEIcon(const LTESettings& event);  // the event's image, relative to ImageBaseAddress
    // Gives the notification the event's name and images. If it has no content of its own, also gives it the event's
    // texts.
    static void DressFor(const LTESettings& event, NotificationInfo& reminder);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

std::string PathOfNotificationIcon(std::string_view name);  // returns an empty string if there is no such image
