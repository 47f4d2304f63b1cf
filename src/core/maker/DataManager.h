#pragma once
#include "core/maker/DataProfileManager.h"

struct DataManagerSettings : DataProfileManagerSettings {
    std::string dataFileName = "default";
    Json defaultDataProfile;        // initial content of a new profile: {"type": "HighScores", "Best": [100]}
    Json debugOverrideDataProfile;  // if set, used instead of the profile's file
    FIELDS(BASE(DataProfileManagerSettings), dataFileName, defaultDataProfile, debugOverrideDataProfile)
};

// Loads and saves a single profile.
class DataManager : public DataProfileManager {
public:
    DataManager();
    ~DataManager() override { CloseAtEnd(); }

    DataManagerSettings Settings;  // from settings/core/DataManager

    bool HasLoadedProfile() const { return !_profiles.empty(); }
    bool HasProfileData() const { return HasLoadedProfile() || HasFile(Settings.dataFileName); }

    // Returns the profile, opening it first if necessary. If that fails, returns an empty Ref and leaves the file
    // unchanged. Throws if the profile is already open and is not a T.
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
