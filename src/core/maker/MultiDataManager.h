#pragma once
#include "core/config/SerializedType.h"
#include "core/maker/ProfileManager.h"

// A profile for those who ask for exactly this class.
struct PoolEntry {
    SerializedType type;
    Json profile;  // {"type": "HighScores", "Best": [100]}
    FIELDS(type, profile)
};

struct MultiDataManagerSettings : ProfileManagerSettings {
    std::vector<PoolEntry> defaultDataProfiles;        // what new ones begin with
    std::vector<PoolEntry> debugOverrideDataProfiles;  // what to begin with whatever the file holds
    FIELDS(BASE(ProfileManagerSettings), defaultDataProfiles, debugOverrideDataProfiles)
};

// Keeps any number of profiles by their names.
class MultiDataManager : public ProfileManager {
public:
    static constexpr const char* DEFAULT_PROFILE_NAME = "default";

    MultiDataManager();
    ~MultiDataManager() override { CloseAtEnd(); }

    MultiDataManagerSettings Settings;  // from settings/core/MultiDataManager

    bool HasLoadedProfile(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name); }
    bool HasProfileData(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name) || HasFile(name); }

    // Opens it when it is not open yet. Empty when that fails; the file then stays as it is.
    template <class T = DataProfile>
    Ref<T> GetProfile(const std::string& name = DEFAULT_PROFILE_NAME) {
        return static_cast<T*>(Get(ProfileClass::Of<T>(), name));
    }

    // True when they did it, of all for all; why not is in the log.
    bool SaveProfile(std::string_view name = DEFAULT_PROFILE_NAME);
    bool SaveAllProfiles();
    bool CloseProfile(std::string_view name = DEFAULT_PROFILE_NAME, bool saveBeforeClose = true);
    bool CloseAllProfiles(bool saveBeforeClose = true) { return CloseAll(saveBeforeClose); }
    bool DeleteProfileData();  // every file with the profiles' ending, not what is open

private:
    const ProfileManagerSettings& CommonSettings() const override { return Settings; }
    DataProfile* Get(const ProfileClass& wanted, const std::string& name);
};
