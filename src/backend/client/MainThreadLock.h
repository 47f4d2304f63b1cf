#pragma once
#include <source_location>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class DeviceClock;

// A lock for changes to the player's data on the backend, held by one task at a time. Waiting tasks check once per
// frame whether the lock is free. It is not re-entrant.
class MainThreadLock : public LivingObject {
public:
    MainThreadLock();
    ~MainThreadLock() override { end(); }

    // RAII guard that releases the lock when it is destroyed.
    class Holding {
    public:
        Holding(MainThreadLock& lock, Callback<> onDispose) : _lock(&lock), _onDispose(onDispose) {}
        Holding(Holding&& other) noexcept : _lock(other._lock), _onDispose(other._onDispose) { other._lock = {}; }
        Holding& operator=(Holding&&) = delete;
        ~Holding();

    private:
        Ref<MainThreadLock> _lock;
        Callback<> _onDispose;  // called after the lock has been released
    };

    // Waits for the lock. If that takes longer than `longWaitWarningTime` seconds, logs a warning, at most once per
    // holder.
    Task<Holding> Lock(std::string reason, double longWaitWarningTime = 15, Callback<> onDispose = {},
                       std::source_location where = std::source_location::current());
    bool LockActive() const { return _lockActive; }
    const std::string& CurrentLockReason() const { return _currentLockReason; }

private:
    void OnApplicationFocus(bool focus);

    Inject<DeviceClock> _clock;
    bool _lockActive = false;
    bool _longLockLogged = false;  // also set when the game loses focus, to suppress the warning
    std::string _currentLockReason, _lockedWhere;
};
