#include "core/maker/DataManager.h"

#include "engine/base/log.h"
#include "engine/storage/files.h"

DataManager::DataManager() : DataProfileManager("DataManager") {
    Json json;
    if (ContentFiles::readJson("settings/core/DataManager", json))
        fromJson(Settings, json, {"settings/core/DataManager"});
}

DataProfile* DataManager::Get(const DataProfileClass& wanted) {
    if (HasLoadedProfile()) return CheckClass(_profiles[0].get(), wanted);
    const Result<DataProfile*> profile =
        Open(wanted, Settings.dataFileName, Settings.debugOverrideDataProfile, Settings.defaultDataProfile);
    if (!profile) {
        logError("{} is unable to load a profile of type '{}'. ERROR: {}", _name, wanted.name, profile.error);
    } else if (!*profile) {
        logError("{} was unable to retrieve data for the profile. Something went wrong", _name);
    }
    return *profile;
}

bool DataManager::SaveProfile() {
    if (HasLoadedProfile()) return Save(*_profiles[0]);
    logError("{} is unable to save the active profile as there is no active profile", _name);
    return false;
}

bool DataManager::CloseProfile(bool saveBeforeClose) {
    return HasLoadedProfile() && Close(*_profiles[0], saveBeforeClose);
}

bool DataManager::DeleteProfileData() {
    const Result<std::string> path = PathOf(Settings.dataFileName);
    if (path && !fileExists(path->substr(0, path->rfind('/')))) return false;
    const Result<> removed = path ? removeFile(*path) : fail("{}", path.error);
    if (!removed) logError("Unable to clear the file at '{}'. ERROR: {}", *path, removed.error);
    return bool(removed);
}
