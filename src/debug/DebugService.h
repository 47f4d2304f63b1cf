#pragma once
#include <optional>

#include "core/util/SavePreferences.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/preferences.h"

// Keeps the testers' choices for this device in the preferences, where the clock, the events and the offers find them
// at the next start.
class DebugService : public LivingObject {
public:
    static constexpr const char *UseLocalTimeKey = "Debug_UseLocalTime", *UseDebugCalendarKey = "Debug_Calendar_";

    DebugService() { run(AnnounceLocalTime()); }

    bool UseLocalTime() const { return _preferences->has(UseLocalTimeKey); }
    void SetUseLocalTime(bool use);  // also tells the clock

    // A switch of the testers is on while its key is in the preferences.
    bool Has(std::string_view key) const { return _preferences->has(key); }
    void SetHas(std::string_view key, bool has, int value = 1);

    // Returns a stored record, such as a calendar; none if it is missing or cannot be read.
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
    void RemoveAll();  // removes all preferences, also the player's own

private:
    Task<> AnnounceLocalTime();

    Inject<Preferences> _preferences;
};
