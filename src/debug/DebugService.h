#pragma once
#include <optional>

#include "core/util/SavePreferences.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/preferences.h"

// Stores debug settings in the device's preferences, where services such as the clock and LTEService read them.
class DebugService : public LivingObject {
public:
    static constexpr const char *UseLocalTimeKey = "Debug_UseLocalTime", *UseDebugCalendarKey = "Debug_Calendar_";

    DebugService() { run(AnnounceLocalTime()); }

    bool UseLocalTime() const { return _preferences->has(UseLocalTimeKey); }
    void SetUseLocalTime(bool use);  // also notifies the clock

    // A debug flag is on if its key exists in the preferences.
    bool Has(std::string_view key) const { return _preferences->has(key); }
    void SetHas(std::string_view key, bool has, int value = 1);

    // Returns the record stored under `key`, or nullopt if it is missing or can't be read.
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
    void RemoveAll();  // removes all preferences, including the player's own

private:
    Task<> AnnounceLocalTime();

    Inject<Preferences> _preferences;
};
