#pragma once
#include "core/config/SerializedType.h"
#include "core/maker/DataProfileManager.h"

// The initial content for profiles of one class. It does not apply to derived classes.
struct PoolEntry {
    SerializedType type;
    Json profile;  // {"type": "HighScores", "Best": [100]}
    FIELDS(type, profile)
};

struct MultiDataManagerSettings : DataProfileManagerSettings {
    std::vector<PoolEntry> defaultDataProfiles;        // initial content of new profiles
    std::vector<PoolEntry> debugOverrideDataProfiles;  // used instead of the profiles' files
    FIELDS(BASE(DataProfileManagerSettings), defaultDataProfiles, debugOverrideDataProfiles)
};

// Loads and saves any number of profiles by name.
class MultiDataManager : public DataProfileManager {
public:
    static constexpr const char* DEFAULT_PROFILE_NAME = "default";

    MultiDataManager();
    ~MultiDataManager() override { CloseAtEnd(); }

    MultiDataManagerSettings Settings;  // from settings/core/MultiDataManager

    bool HasLoadedProfile(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name); }
    bool HasProfileData(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name) || HasFile(name); }

    // Returns the profile, opening it first if necessary. If that fails, returns an empty Ref and leaves the file
    // unchanged. Throws if the profile is already open and is not a T.
    template <class T = DataProfile>
    Ref<T> GetProfile(const std::string& name = DEFAULT_PROFILE_NAME) {
        return static_cast<T*>(Get(DataProfileClass::Of<T>(), name));
    }

    // These functions return true if everything succeeded. Errors are logged.
    bool SaveProfile(std::string_view name = DEFAULT_PROFILE_NAME);
    bool SaveAllProfiles();
    bool CloseProfile(std::string_view name = DEFAULT_PROFILE_NAME, bool saveBeforeClose = true);
    bool CloseAllProfiles(bool saveBeforeClose = true) { return CloseAll(saveBeforeClose); }
    // Deletes every file with the profiles' extension. Returns false if there are none. Open profiles stay open.
    bool DeleteProfileData();

private:
    const DataProfileManagerSettings& CommonSettings() const override { return Settings; }
    DataProfile* Get(const DataProfileClass& wanted, const std::string& name);
};
