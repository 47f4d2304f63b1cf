#include "debug/DebugService.h"

#include "core/time/TimeMessages.h"

Task<> DebugService::AnnounceLocalTime() {
    co_await nextFrame();
    publish(DebugUseLocalTimeEvent{UseLocalTime()});
}

void DebugService::SetUseLocalTime(bool use) {
    SetHas(UseLocalTimeKey, use);
    publish(DebugUseLocalTimeEvent{use});
}

void DebugService::SetHas(std::string_view key, bool has, int value) {
    has ? _preferences->setInt(key, value) : _preferences->remove(key);
    SavePreferences(*_preferences);
}

void DebugService::RemoveAll() {
    _preferences->removeAll();
    SavePreferences(*_preferences);
}
