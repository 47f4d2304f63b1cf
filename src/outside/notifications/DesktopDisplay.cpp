#include <dbus/dbus.h>

#include <cstdlib>

#include "engine/base/format.h"
#include "engine/base/utf8.h"
#include "outside/notifications/NotificationDisplay.h"

namespace {

constexpr const char *ServerName = "org.freedesktop.Notifications", *ServerPath = "/org/freedesktop/Notifications";
constexpr int AnswerMilliseconds = 2000;

using BusMessage = std::unique_ptr<DBusMessage, decltype([](DBusMessage* message) { dbus_message_unref(message); })>;

// Appends the text as valid UTF-8. Invalid UTF-8 would make the D-Bus library abort the program.
void AppendText(DBusMessageIter& list, std::string_view text) {
    std::string whole;
    while (!text.empty()) appendCharacter(whole, takeCharacter(text));
    const char* letters = dbus_validate_utf8(whole.c_str(), nullptr) ? whole.c_str() : "";
    dbus_message_iter_append_basic(&list, DBUS_TYPE_STRING, &letters);
}

template <class Fill>
void AppendContainer(DBusMessageIter& list, int type, const char* signature, Fill fill) {
    DBusMessageIter inner;
    dbus_message_iter_open_container(&list, type, signature, &inner);
    fill(inner);
    dbus_message_iter_close_container(&list, &inner);
}

// Escapes the body of a notification, which servers parse as markup. They do not parse the title.
std::string EscapedForMarkup(std::string_view text) {
    std::string escaped;
    for (const char letter : text)
        escaped += letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : letter == '>' ? "&gt;" : std::string(1, letter);
    return escaped;
}

class DesktopDisplay : public INotificationDisplay {
public:
    explicit DesktopDisplay(std::string address) : _address(std::move(address)) {}
    ~DesktopDisplay() override {
        if (!_bus) return;
        dbus_connection_close(_bus);
        dbus_connection_unref(_bus);
    }

    bool Connect() override {
        if (_address.empty()) _address = UsersBus();
        _bus = dbus_connection_open_private(_address.c_str(), nullptr);
        if (!_bus || !dbus_bus_register(_bus, nullptr)) return false;
        dbus_bus_add_match(
            _bus, format("type='signal',sender='{0}',interface='{0}',member='ActionInvoked'", ServerName).c_str(),
            nullptr);
        return bool(Ask(Call("GetServerInformation")));
    }

    uint32_t Show(const LocalNotification& notification) override {
        BusMessage call = Call("Notify");
        const uint32_t replaces = 0;
        const int32_t usualTime = -1;
        const std::string& picture = notification.LargeIcon.empty() ? notification.BigPicture : notification.LargeIcon;
        DBusMessageIter list;
        dbus_message_iter_init_append(call.get(), &list);
        AppendText(list, "Tollmark");
        dbus_message_iter_append_basic(&list, DBUS_TYPE_UINT32, &replaces);
        AppendText(list, notification.SmallIcon);
        AppendText(list, notification.Title);
        AppendText(list, EscapedForMarkup(notification.Text));
        AppendContainer(list, DBUS_TYPE_ARRAY, "s", [](DBusMessageIter& actions) {
            AppendText(actions, "default");  // the action for a click anywhere on the notification
            AppendText(actions, "Tollmark");
        });
        AppendContainer(list, DBUS_TYPE_ARRAY, "{sv}", [&](DBusMessageIter& hints) {
            if (picture.empty()) return;
            AppendContainer(hints, DBUS_TYPE_DICT_ENTRY, nullptr, [&](DBusMessageIter& hint) {
                AppendText(hint, "image-path");
                AppendContainer(hint, DBUS_TYPE_VARIANT, "s",
                                [&](DBusMessageIter& value) { AppendText(value, picture); });
            });
        });
        dbus_message_iter_append_basic(&list, DBUS_TYPE_INT32, &usualTime);
        return NumberIn(Ask(std::move(call)));
    }

    void Close(uint32_t number) override {
        BusMessage call = Call("CloseNotification");
        dbus_message_append_args(call.get(), DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        Ask(std::move(call));
    }

    std::vector<uint32_t> TakeClicks() override {
        std::vector<uint32_t> clicks;
        dbus_connection_read_write(_bus, 0);
        while (const BusMessage message{dbus_connection_pop_message(_bus)}) {
            if (dbus_message_is_signal(message.get(), ServerName, "ActionInvoked")) clicks.push_back(NumberIn(message));
        }
        return clicks;
    }

    int Descriptor() const override {
        int descriptor = -1;
        return dbus_connection_get_is_connected(_bus) && dbus_connection_get_unix_fd(_bus, &descriptor) ? descriptor
                                                                                                        : -1;
    }

private:
    // Returns the address of the user's D-Bus session bus. The library's own lookup would start a bus if there is none.
    static std::string UsersBus() {
        if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS")) return address;
        const char* folder = std::getenv("XDG_RUNTIME_DIR");
        return format("unix:path={}/bus", folder ? folder : "/run");
    }
    static BusMessage Call(const char* method) {
        return BusMessage(dbus_message_new_method_call(ServerName, ServerPath, ServerName, method));
    }
    BusMessage Ask(BusMessage call) const {
        return BusMessage(dbus_connection_send_with_reply_and_block(_bus, call.get(), AnswerMilliseconds, nullptr));
    }
    static uint32_t NumberIn(const BusMessage& message) {
        uint32_t number = 0;
        if (message) dbus_message_get_args(message.get(), nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        return number;
    }

    std::string _address;
    DBusConnection* _bus = nullptr;
};

}  // namespace

std::unique_ptr<INotificationDisplay> MakeDesktopDisplay(std::string busAddress) {
    return std::make_unique<DesktopDisplay>(std::move(busAddress));
}
