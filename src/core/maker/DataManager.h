#pragma once
#include "core/maker/ProfileManager.h"

struct DataManagerSettings : ProfileManagerSettings {
    std::string dataFileName = "default";
    Json defaultDataProfile;        // what a new one begins with: {"type": "HighScores", "Best": [100]}
    Json debugOverrideDataProfile;  // what to begin with whatever the file holds
    FIELDS(BASE(ProfileManagerSettings), dataFileName, defaultDataProfile, debugOverrideDataProfile)
};

// Keeps one profile.
class DataManager : public ProfileManager {
public:
    DataManager();
    ~DataManager() override { CloseAtEnd(); }

    DataManagerSettings Settings;  // from settings/core/DataManager

    bool HasLoadedProfile() const { return !_profiles.empty(); }
    bool HasProfileData() const { return HasLoadedProfile() || HasFile(Settings.dataFileName); }

    // Opens it when it is not open yet. Empty when that fails; the file then stays as it is.
    template <class T = DataProfile>
    Ref<T> GetProfile() {
        return static_cast<T*>(Get(ProfileClass::Of<T>()));
    }

    // True when they did it; why not is in the log.
    bool SaveProfile();
    bool CloseProfile(bool saveBeforeClose = true);
    bool DeleteProfileData();  // the file, not what is open

private:
    const ProfileManagerSettings& CommonSettings() const override { return Settings; }
    DataProfile* Get(const ProfileClass& wanted);
};
