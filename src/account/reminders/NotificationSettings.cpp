#include "account/reminders/NotificationSettings.h"

#include <algorithm>

#include "events/api/LTESettings.h"

CONTENT(NotificationSettings, NotificationScheduleLimits, NotificationLimits, AllNotifications, SmallIcon,
        ImageBaseAddress)

const NotificationInfo* NotificationSettings::Find(std::string_view id) const {
    const auto found = std::ranges::find(AllNotifications, id, &NotificationInfo::NotifId);
    return found == AllNotifications.end() ? nullptr : &*found;
}

std::string NotificationSettings::GetLTEIcon(const LTESettings& event) {
    return event.ImageHttpUrl.empty() ? "" : format("And-{}.png", event.ImageHttpUrl);
}

void NotificationSettings::DressFor(const LTESettings& event, NotificationInfo& reminder) {
    if (reminder.SelectableContents.empty())
        reminder.SelectableContents = {{.TitleLoc = event.CustomInProgressPushNotificationTitle,
                                        .BodyLoc = event.CustomInProgressPushNotificationDesc}};
    for (NotificationContent& look : reminder.SelectableContents) {
        look.AndroidLargeIconID = event.AndroidLargeIconID;
        look.ImageHttpUrl = GetLTEIcon(event);
        look.Subject = event.DisplayName;
    }
}

void NotificationSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const NotificationInfo& reminder : AllNotifications) {
        for (const NotificationContent& look : reminder.SelectableContents) {
            if (!look.AndroidLargeIconID.empty() && PathOfNotificationIcon(look.AndroidLargeIconID).empty())
                reader.error(json, format("{}: there is no picture '{}'", reminder.NotifId, look.AndroidLargeIconID));
        }
    }
}

std::string PathOfNotificationIcon(std::string_view name) {
    std::string path, problem;
    for (const char* ending : {".png", ".svg"}) {
        if (path.empty() && !name.empty()) path = ContentFiles::find(name, ending, problem);
    }
    return path;
}
