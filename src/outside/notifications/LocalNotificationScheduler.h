#pragma once
#include <atomic>
#include <mutex>
#include <thread>

#include "engine/base/scope.h"
#include "outside/notifications/NotificationDisplay.h"

class DeviceClock;

// Keeps notifications until they are due, because a desktop cannot schedule them. None appears after the program has
// ended. As no frames run while the window is minimised, a thread waits until a notification is due or clicked. With a
// clock that goes with the frames, there is no thread.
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
    std::unique_ptr<INotificationDisplay> Display;  // tests may set another one before Initialise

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

    std::map<uint32_t, LocalNotification> _displayed;  // only Step touches it
    int _alarm = -1;                                   // writing to this descriptor wakes the thread
    std::thread _thread;
};
