#pragma once
#include "engine/base/log.h"
#include "engine/storage/preferences.h"

// For whoever can do nothing about a failure but log it.
inline void SavePreferences(Preferences& preferences) {
    if (const Result<> saved = preferences.save(); !saved) logError("{}", saved.error);
}
