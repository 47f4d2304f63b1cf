#pragma once
#include "core/config/SerializedType.h"
#include "core/maker/DataProfileManager.h"

// Names a class and holds what profiles of exactly this class begin with.
struct PoolEntry {
    SerializedType type;
    Json profile;  // {"type": "HighScores", "Best": [100]}
    FIELDS(type, profile)
};

struct MultiDataManagerSettings : DataProfileManagerSettings {
    std::vector<PoolEntry> defaultDataProfiles;        // new profiles begin with these
    std::vector<PoolEntry> debugOverrideDataProfiles;  // profiles begin with these and not with their files
    FIELDS(BASE(DataProfileManagerSettings), defaultDataProfiles, debugOverrideDataProfiles)
};

// Keeps any number of profiles by their names.
class MultiDataManager : public DataProfileManager {
public:
    static constexpr const char* DEFAULT_PROFILE_NAME = "default";

    MultiDataManager();
    ~MultiDataManager() override { CloseAtEnd(); }

    MultiDataManagerSettings Settings;  // from settings/core/MultiDataManager

    bool HasLoadedProfile(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name); }
    bool HasProfileData(std::string_view name = DEFAULT_PROFILE_NAME) const { return Find(name) || HasFile(name); }

    // Returns the profile, and opens it first if necessary. If opening fails, the result is empty and the file stays as
    // it is. Throws if the profile is already open and is no T.
    template <class T = DataProfile>
    Ref<T> GetProfile(const std::string& name = DEFAULT_PROFILE_NAME) {
        return static_cast<T*>(Get(DataProfileClass::Of<T>(), name));
    }

    // These functions return true on success; for several profiles, only when all succeeded. Errors are logged.
    bool SaveProfile(std::string_view name = DEFAULT_PROFILE_NAME);
    bool SaveAllProfiles();
    bool CloseProfile(std::string_view name = DEFAULT_PROFILE_NAME, bool saveBeforeClose = true);
    bool CloseAllProfiles(bool saveBeforeClose = true) { return CloseAll(saveBeforeClose); }
    bool DeleteProfileData();  // deletes every file with the profiles' extension; open profiles stay open

private:
    const DataProfileManagerSettings& CommonSettings() const override { return Settings; }
    DataProfile* Get(const DataProfileClass& wanted, const std::string& name);
};
