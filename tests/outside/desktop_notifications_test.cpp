#include <dbus/dbus.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <chrono>

#include "engine/platform/events.h"
#include "outside/DeviceClock.h"
#include "outside/notifications/LocalNotificationScheduler.h"
#include "outside/outside_game.h"

namespace {

constexpr const char *serverName = "org.freedesktop.Notifications", *serverPath = "/org/freedesktop/Notifications";

template <class Condition>
bool eventually(Condition isTrue) {
    for (int i = 0; i < 6000; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(5))) {
        if (isTrue()) return true;
    }
    return false;
}

// A private D-Bus session bus with a fake notification server, which records the notifications it receives. Until a
// test requests the name `serverName`, the game finds no server.
struct PrivateDesktop {
    PrivateDesktop() {
        const std::string listen = "--address=" + address;
        const char* arguments[] = {"dbus-daemon", "--session", "--nofork", "--nosyslog", listen.c_str(), nullptr};
        if (posix_spawnp(&daemon, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) ||
            !eventually([&] { return (bus = dbus_connection_open_private(address.c_str(), nullptr)); }))
            throw Error("dbus-daemon does not start");
        dbus_bus_register(bus, nullptr);
    }
    ~PrivateDesktop() {
        dbus_connection_close(bus);
        dbus_connection_unref(bus);
        kill(daemon, SIGKILL);
        waitpid(daemon, nullptr, 0);
    }

    void serve() {
        dbus_connection_read_write(bus, 0);
        while (DBusMessage* call = dbus_connection_pop_message(bus)) {
            if (dbus_message_get_type(call) == DBUS_MESSAGE_TYPE_METHOD_CALL) answer(call);
            dbus_message_unref(call);
        }
    }
    void answer(DBusMessage* call) {
        if (dbus_message_is_method_call(call, serverName, "Notify")) {
            EXPECT_STREQ(dbus_message_get_signature(call), "susssasa{sv}i");
            const char *program, *icon, *title, *body;
            uint32_t replaces;
            dbus_message_get_args(call, nullptr, DBUS_TYPE_STRING, &program, DBUS_TYPE_UINT32, &replaces,
                                  DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &title, DBUS_TYPE_STRING, &body,
                                  DBUS_TYPE_INVALID);
            shown.push_back(format("{}: {}", title, body));
        }
        send(dbus_message_new_method_return(call), uint32_t(shown.size()));
    }
    void click(uint32_t number) { send(dbus_message_new_signal(serverPath, serverName, "ActionInvoked"), number); }
    void send(DBusMessage* message, uint32_t number) {
        dbus_message_append_args(message, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_connection_send(bus, message, nullptr);
        dbus_connection_flush(bus);
        dbus_message_unref(message);
    }

    NotificationPermission connect(LocalNotificationScheduler& notifications) {
        notifications.Display = MakeDesktopDisplay(address);
        run(notifications.Initialise("", "", ""));
        eventually([&] { return serve(), notifications.Permission() != NotificationPermission::NotRequested; });
        return notifications.Permission();
    }

    TemporaryFolder folder;
    const std::string address = "unix:path=" + folder.path() + "/bus";
    pid_t daemon = 0;
    DBusConnection* bus = nullptr;
    std::vector<std::string> shown;
};

}  // namespace

TEST(DesktopNotifications, OneArrivesWhileNoFramesRunAndItsClickCountsOnce) {
    PrivateDesktop desktop;
    dbus_bus_request_name(desktop.bus, serverName, 0, nullptr);
    OutsideGame program(desktop.folder, /*window=*/true);
    auto& notifications = program.scope.get<LocalNotificationScheduler>();
    ASSERT_EQ(desktop.connect(notifications), NotificationPermission::Allowed);

    publish(ProgramFocused{false});
    const int64_t now = program.scope.get<DeviceClock>().UtcTicks(), second = DeviceClock::TicksPerSecond;
    notifications.Send({.IntentData = "late", .FireUtcTicks = now + 3600 * second});
    notifications.Send({.IntentData = "past", .FireUtcTicks = now - second});
    notifications.Send({.IntentData = "chests",
                        .Title = "Chests",
                        .Text = "1 < 2 & so on",
                        .LargeIcon = "/chest.png",
                        .FireUtcTicks = now + second});
    ASSERT_TRUE(eventually([&] { return desktop.serve(), !desktop.shown.empty(); }));
    EXPECT_EQ(desktop.shown, std::vector<std::string>{"Chests: 1 &lt; 2 &amp; so on"});

    for (const uint32_t number : {77, 1, 1}) desktop.click(number);
    std::optional<LocalNotification> opening;
    ASSERT_TRUE(eventually([&] { return (opening = notifications.TakeOpeningNotification()).has_value(); }));
    EXPECT_EQ(opening->IntentData, "chests");
    EXPECT_FALSE(notifications.TakeOpeningNotification());
}

TEST(DesktopNotifications, WithoutAServerThereIsNoPermission) {
    PrivateDesktop desktop;
    OutsideGame program(desktop.folder, /*window=*/true);
    EXPECT_EQ(desktop.connect(program.scope.get<LocalNotificationScheduler>()), NotificationPermission::Denied);
}
