#include "backend/client/MainThreadLock.h"

#include "backend/client/PackageLog.h"
#include "engine/platform/events.h"
#include "outside/DeviceClock.h"

MainThreadLock::MainThreadLock() {
    on([this](const ProgramFocused& program) { OnApplicationFocus(program.focused); });
}

Task<MainThreadLock::Holding> MainThreadLock::Lock(std::string reason, double longWaitWarningTime, Callback<> onDispose,
                                                   std::source_location where) {
    const double start = _clock->Seconds();
    while (_lockActive) {
        co_await nextFrame();
        if (_longLockLogged || !_lockActive || _clock->Seconds() - start <= longWaitWarningTime) continue;
        LogWarning(*this, "Long wait for main thread lock, trying to: {}, waiting: {}, waiting on stack: \n{}", reason,
                   _currentLockReason, _lockedWhere);
        _longLockLogged = true;
    }
    _lockActive = true;
    _longLockLogged = false;
    _currentLockReason = std::move(reason);
    _lockedWhere = format("{}:{} {}", where.file_name(), where.line(), where.function_name());
    co_return Holding(*this, onDispose);
}

void MainThreadLock::OnApplicationFocus(bool focus) {
    if (!focus && _lockActive) _longLockLogged = true;
}

MainThreadLock::Holding::~Holding() {
    if (!_lock) return;
    _lock->_lockActive = false;
    _lock->_currentLockReason.clear();
    _onDispose();
}
