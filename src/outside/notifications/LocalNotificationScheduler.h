#pragma once
#include <atomic>
#include <mutex>
#include <thread>

#include "engine/base/scope.h"
#include "outside/notifications/NotificationDisplay.h"

class DeviceClock;

// Stores notifications until they are due, because a desktop cannot schedule them. None are shown after the program has
// ended. A thread waits for due notifications and clicks, because no frames run while the window is minimised. With a
// frame-driven DeviceClock, there is no thread.
class LocalNotificationScheduler : public LivingObject, public INotificationScheduler {
public:
    LocalNotificationScheduler();
    ~LocalNotificationScheduler() override;

    Task<> Initialise(std::string channelId, std::string name, std::string description) override;
    NotificationPermission Permission() const override { return _permission; }
    void OpenSystemSettings() override {}
    void Send(LocalNotification notification) override;
    void CancelAllScheduled() override;
    void CancelAllDisplayed() override;
    std::optional<LocalNotification> TakeOpeningNotification() override;

    std::vector<LocalNotification> Scheduled() const;
    std::unique_ptr<INotificationDisplay> Display;  // tests may replace it before Initialise

private:
    void Connect();
    void Watch();
    void Step();
    void Wake();
    void HandOverNews();
    double SecondsToNext() const;  // until the next notification; 0 if none is scheduled

    Inject<DeviceClock> _clock;
    std::atomic<NotificationPermission> _permission = NotificationPermission::NotRequested;
    std::atomic<bool> _hasFocus = true, _closesAll = false, _hasNews = false, _isEnding = false;

    mutable std::mutex _mutex;  // guards _scheduled, _received and _opening
    std::vector<LocalNotification> _scheduled;
    std::vector<std::string> _received;
    std::optional<LocalNotification> _opening;

    std::map<uint32_t, LocalNotification> _displayed;  // only used in Step, so it needs no lock
    int _alarm = -1;                                   // an eventfd; writing to it wakes the thread
    std::thread _thread;
};
