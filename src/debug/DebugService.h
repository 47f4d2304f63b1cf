#pragma once
#include <optional>

#include "core/util/SavePreferences.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/preferences.h"

// What testers have chosen for this device. It lies in the preferences, where the clock, the events and the offers find
// it at the next start.
class DebugService : public Living {
public:
    static constexpr const char *UseLocalTimeKey = "Debug_UseLocalTime", *UseDebugCalendarKey = "Debug_Calendar_";

    DebugService() { run(AnnounceLocalTime()); }

    bool UseLocalTime() const { return _preferences->has(UseLocalTimeKey); }
    void SetUseLocalTime(bool use);  // and tells the clock

    // A switch that is on while its key is there.
    bool Has(std::string_view key) const { return _preferences->has(key); }
    void SetHas(std::string_view key, bool has, int value = 1);

    // A record, such as a calendar. One that cannot be read is none.
    template <class T>
    std::optional<T> Stored(std::string_view key) const {
        T record;
        if (Has(key) && fromJson(record, _preferences->getText(key), {key})) return record;
        return {};
    }
    template <class T>
    void Store(std::string_view key, const T& record) {
        _preferences->setText(key, toJson(record).write());
        SavePreferences(*_preferences);
    }
    void Remove(std::string_view key) { SetHas(key, false); }
    void RemoveAll();  // also what the player has set

private:
    Task<> AnnounceLocalTime();

    Inject<Preferences> _preferences;
};
