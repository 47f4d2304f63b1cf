#include "core/util/KeyedPlayerPrefs.h"

#include "engine/storage/preferences.h"

int KeyedPlayerPrefs::ReadKeyedInt(std::string_view key, int defaultValue) {
    return _preferences->getInt(key, defaultValue);
}

bool KeyedPlayerPrefs::WriteKey(std::string_view key, int value) {
    _preferences->setInt(key, value);
    return true;
}
