#pragma once
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "outside/NotificationScheduler.h"

// Shows notifications at once. The functions may take a while, and are all called from one thread.
class INotificationDisplay {
public:
    virtual ~INotificationDisplay() = default;
    virtual bool Connect() = 0;                                        // returns whether a server answers
    virtual uint32_t Show(const LocalNotification& notification) = 0;  // returns its number, or 0 if that fails
    virtual void Close(uint32_t number) = 0;
    virtual std::vector<uint32_t> TakeClicks() = 0;
    virtual int Descriptor() const { return -1; }  // a descriptor that is readable after a click
};

// Returns the display for a desktop's notification server. Without an address, the server is the one on the user's own
// message bus.
std::unique_ptr<INotificationDisplay> MakeDesktopDisplay(std::string busAddress = "");

// Records notifications instead of showing them, for tests and headless runs, which never touch the desktop.
struct RecordingNotificationDisplay : INotificationDisplay {
    bool Connect() override { return IsAllowed; }
    uint32_t Show(const LocalNotification& notification) override {
        Shown[++Count] = notification;
        return Count;
    }
    void Close(uint32_t number) override { Shown.erase(number); }
    std::vector<uint32_t> TakeClicks() override { return std::exchange(Clicks, {}); }

    bool IsAllowed = true;
    uint32_t Count = 0;
    std::map<uint32_t, LocalNotification> Shown;
    std::vector<uint32_t> Clicks;
};
