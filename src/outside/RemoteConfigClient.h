#pragma once
#include <map>

#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(LastFetchStatuses, Success, Failure, Pending)

struct RemoteConfigFetchStatus {
    LastFetchStatuses LastFetchStatus = LastFetchStatuses::Pending;
    std::string LastFetchFailureReason;
};

// Fetches the remote config, which lets the operators change the game's settings. Caches the values between sessions.
// Any task may throw.
class IRemoteConfigClient {
public:
    // The preference keys of the cached values and their fetch time.
    static constexpr const char* ValuesKey = "firebase:remote_config:values";
    static constexpr const char* LastFetchTimeKey = "firebase:remote_config:last_fetch_time";
    static constexpr const char* PasswordKey = "RemoteDebugPassword";  // the key of the only value that is never saved

    // Loads the cached values. Returns immediately if the client is already initialised.
    virtual Task<RemoteConfigFetchStatus> EnsureInitializedAsync() = 0;
    // Fetches the values, and returns whether the cached ones have changed. While the cached values are younger than
    // the interval, only the password is updated.
    virtual Task<bool> FetchAndActivateAsync(uint64_t minimumFetchIntervalInMilliseconds) = 0;
    virtual const std::map<std::string, std::string>& AllValues() const = 0;

protected:
    ~IRemoteConfigClient() = default;
};
