#pragma once
#include "engine/base/log.h"
#include "engine/storage/preferences.h"

// Saves the preferences. If that fails, the error is only logged.
inline void SavePreferences(Preferences& preferences) {
    if (const Result<> saved = preferences.save(); !saved) logError("{}", saved.error);
}
