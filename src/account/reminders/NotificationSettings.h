#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"
#include "engine/data/content.h"

struct LTESettings;

// All reminders that there are, and how many of them a player is to bear.
struct NotificationSettings : AssetObject {
    struct ScheduleLimit {
        int MinutesRadius = 0, NotificationsCountLimit = 0;  // so many within so many minutes
        FIELDS(MinutesRadius, NotificationsCountLimit)
    };
    std::vector<ScheduleLimit> NotificationScheduleLimits;
    std::map<std::string, int> NotificationLimits;  // how often one can be seen, by its id
    std::vector<NotificationInfo> AllNotifications;
    std::string SmallIcon;
    std::string ImageBaseAddress;  // "file://" may be followed by a folder of the content

    const NotificationInfo* Find(std::string_view id) const;
    static std::string GetLTEIcon(const LTESettings& event);  // its picture below the base address
    // Of an event's reminder; the others keep their texts and get its pictures.
    static void DressFor(const LTESettings& event, NotificationInfo& reminder);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

std::string PathOfNotificationIcon(std::string_view name);  // empty when there is none
