#pragma once
#include "core/maker/DataProfileManager.h"

struct DataManagerSettings : DataProfileManagerSettings {
    std::string dataFileName = "default";
    Json defaultDataProfile;        // a new profile begins with this: {"type": "HighScores", "Best": [100]}
    Json debugOverrideDataProfile;  // if set, the profile begins with this and not with its file
    FIELDS(BASE(DataProfileManagerSettings), dataFileName, defaultDataProfile, debugOverrideDataProfile)
};

// Keeps one profile.
class DataManager : public DataProfileManager {
public:
    DataManager();
    ~DataManager() override { CloseAtEnd(); }

    DataManagerSettings Settings;  // from settings/core/DataManager

    bool HasLoadedProfile() const { return !_profiles.empty(); }
    bool HasProfileData() const { return HasLoadedProfile() || HasFile(Settings.dataFileName); }

    // Returns the profile, and opens it first if necessary. If opening fails, the result is empty and the file stays as
    // it is. Throws if the profile is already open and is no T.
    template <class T = DataProfile>
    Ref<T> GetProfile() {
        return static_cast<T*>(Get(DataProfileClass::Of<T>()));
    }

    // These functions return true on success. Errors are logged.
    bool SaveProfile();
    bool CloseProfile(bool saveBeforeClose = true);
    bool DeleteProfileData();  // deletes only the file; an open profile stays open

private:
    const DataProfileManagerSettings& CommonSettings() const override { return Settings; }
    DataProfile* Get(const DataProfileClass& wanted);
};
