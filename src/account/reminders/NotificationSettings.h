#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"
#include "engine/data/content.h"

struct LTESettings;

// All reminders, and the limits on how many of them a player gets.
struct NotificationSettings : AssetObject {
    struct ScheduleLimit {
        int MinutesRadius = 0, NotificationsCountLimit = 0;  // the most reminders in the next MinutesRadius minutes
        FIELDS(MinutesRadius, NotificationsCountLimit)
    };
    std::vector<ScheduleLimit> NotificationScheduleLimits;
    std::map<std::string, int> NotificationLimits;  // how often the player may see a reminder, by its id
    std::vector<NotificationInfo> AllNotifications;
    std::string SmallIcon;
    std::string ImageBaseAddress;  // "file://" may be followed by a folder of the content

    const NotificationInfo* Find(std::string_view id) const;
    static std::string GetLTEIcon(const LTESettings& event);  // the path of the event's picture below ImageBaseAddress
    // Gives the reminder the event's pictures, and the event's texts if it has none of its own.
    static void DressFor(const LTESettings& event, NotificationInfo& reminder);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

std::string PathOfNotificationIcon(std::string_view name);  // the picture's path; empty when there is no such picture
