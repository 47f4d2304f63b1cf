#include "core/maker/MultiDataManager.h"

#include "engine/base/log.h"
#include "engine/storage/files.h"

MultiDataManager::MultiDataManager() : DataProfileManager("MultiDataManager") {
    Json json;
    if (ContentFiles::readJson("settings/core/MultiDataManager", json))
        fromJson(Settings, json, {"settings/core/MultiDataManager"});
}

// Returns the initial content for profiles of the wanted class. If several entries list the class, the last one wins.
static Json GetAssociation(const std::vector<PoolEntry>& pool, const DataProfileClass& wanted) {
    const ContentClass* type = ContentClass::find(wanted.name);
    Json profile;
    for (const PoolEntry& entry : pool) {
        if (entry.type && entry.type.Type == type) profile = entry.profile;
    }
    return profile;
}

DataProfile* MultiDataManager::Get(const DataProfileClass& wanted, const std::string& name) {
    if (DataProfile* loaded = Find(name)) return CheckClass(loaded, wanted);
    const Result<DataProfile*> profile = Open(wanted, name, GetAssociation(Settings.debugOverrideDataProfiles, wanted),
                                              GetAssociation(Settings.defaultDataProfiles, wanted));
    if (!profile) {
        logError("{} is unable to load a profile of type '{}' for '{}'. ERROR: {}", _name, wanted.name, name,
                 profile.error);
    } else if (!*profile) {
        logError("{} was unable to retrieve data for the profile '{}'. Something went wrong", _name, name);
    }
    return *profile;
}

bool MultiDataManager::SaveProfile(std::string_view name) {
    if (DataProfile* profile = Find(name)) return Save(*profile);
    logError("{} is unable to save the profile '{}' as there is no active profile with this name", _name, name);
    return false;
}

bool MultiDataManager::SaveAllProfiles() {
    bool all = true;
    for (const auto& profile : _profiles) all &= Save(*profile);
    return all;
}

bool MultiDataManager::CloseProfile(std::string_view name, bool saveBeforeClose) {
    if (DataProfile* profile = Find(name)) return Close(*profile, saveBeforeClose);
    logError("{} is unable to close the profile '{}' as there is no active profile with this name", _name, name);
    return false;
}

bool MultiDataManager::DeleteProfileData() {
    const Result<std::string> sample = PathOf(DEFAULT_PROFILE_NAME);
    if (!sample) return false;
    const std::string folder = sample->substr(0, sample->rfind('/') + 1);
    const std::string ending = "." + Settings.dataStorageExtension;
    bool found = false, all = true;
    for (const std::string& name : listFolder(folder).value) {
        if (!name.ends_with(ending)) continue;
        found = true;
        const Result<> removed = removeFile(folder + name);
        if (removed) continue;
        logError("Unable to delete the identified profile file '{}'. ERROR: {}", folder + name, removed.error);
        all = false;
    }
    return found && all;
}
