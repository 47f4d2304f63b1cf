#pragma once
#include <source_location>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class DeviceClock;

// Lets one change of the player's data on the backend run at a time. Other changes wait, and check once per frame
// whether the lock is free. A task that has the lock must not ask for it again.
//
//     const MainThreadLock::Holding lock = co_await _lock.Lock("Save all");
class MainThreadLock : public LivingObject {
public:
    MainThreadLock();
    ~MainThreadLock() override { end(); }

    // Holds the lock for as long as this exists, so the lock is free again even after an error.
    class Holding {
    public:
        Holding(MainThreadLock& lock, Callback<> onDispose) : _lock(&lock), _onDispose(onDispose) {}
        Holding(Holding&& other) noexcept : _lock(other._lock), _onDispose(other._onDispose) { other._lock = {}; }
        Holding& operator=(Holding&&) = delete;
        ~Holding();

    private:
        Ref<MainThreadLock> _lock;
        Callback<> _onDispose;  // called when the lock is free again
    };

    // Waits for the lock. A wait that is longer than the given seconds is logged, once for each holder.
    Task<Holding> Lock(std::string reason, double longWaitWarningTime = 15, Callback<> onDispose = {},
                       std::source_location where = std::source_location::current());
    bool LockActive() const { return _lockActive; }
    const std::string& CurrentLockReason() const { return _currentLockReason; }

private:
    void OnApplicationFocus(bool focus);

    Inject<DeviceClock> _clock;
    bool _lockActive = false;
    bool _longLockLogged = false;  // also set when the program goes to the background, which excuses a long wait
    std::string _currentLockReason, _lockedWhere;
};
