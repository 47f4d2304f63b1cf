#pragma once
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "outside/NotificationScheduler.h"

// Shows notifications immediately. The functions may block, and are all called on the same thread.
class INotificationDisplay {
public:
    virtual ~INotificationDisplay() = default;
    virtual bool Connect() = 0;                                        // returns whether a server answers
    virtual uint32_t Show(const LocalNotification& notification) = 0;  // returns its number, or 0 on failure
    virtual void Close(uint32_t number) = 0;
    virtual std::vector<uint32_t> TakeClicks() = 0;
    virtual int Descriptor() const { return -1; }  // a file descriptor that becomes readable after a click, or -1
};

// Returns a display that uses the desktop's notification server. If `busAddress` is empty, uses the user's D-Bus
// session bus.
std::unique_ptr<INotificationDisplay> MakeDesktopDisplay(std::string busAddress = "");

// Records notifications instead of showing them, for tests and headless runs.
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
