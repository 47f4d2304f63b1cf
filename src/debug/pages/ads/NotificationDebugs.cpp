#include "account/reminders/NotificationSettings.h"
#include "account/reminders/PushNotificationService.h"
#include "core/config/ConfigService.h"
#include "debug/console/BaseDebugOptions.h"

// Debug page that shows the selected notification ten seconds after the window loses focus.
class NotificationDebugs : public BaseDebugOptions {
public:
    NotificationDebugs() {
        category("Push Notification Options");
        value("PushNotificationString", [this] { return _reminders.SelectedName(); });
        button("NextNotification", [this] { _reminders.Step(1); });
        button("PreviousNotification", [this] { _reminders.Step(-1); });
        button("TriggerDebugPushNotification",
               [this] { _service->ScheduledDebugNotification = _reminders.SelectedName(""); });
    }

private:
    Inject<PushNotificationService> _service;
    Inject<ConfigService> _configService;
    ListCursor<NotificationInfo> _reminders{
        [this] { return _configService->GetGlobalConfig<NotificationSettings>().AllNotifications; },
        [](const NotificationInfo& each) { return each.NotifId; }};
};
DEBUG_PAGE(NotificationDebugs, Level)
