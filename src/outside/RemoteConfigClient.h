#pragma once
#include <map>

#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(LastFetchStatuses, Success, Failure, Pending)

struct RemoteConfigFetchStatus {
    LastFetchStatuses LastFetchStatus = LastFetchStatuses::Pending;
    std::string LastFetchFailureReason;
};

// Brings the values by which the game's operators change its settings, and keeps them between two starts. Answers come
// in a later frame. Any task may throw.
class IRemoteConfigClient {
public:
    // The names of the preferences in which the values are kept.
    static constexpr const char* ValuesKey = "firebase:remote_config:values";
    static constexpr const char* LastFetchTimeKey = "firebase:remote_config:last_fetch_time";
    static constexpr const char* PasswordKey = "RemoteDebugPassword";  // the one value that is never kept

    // Initialises the client. Returns at once if that has been done already.
    virtual Task<RemoteConfigFetchStatus> EnsureInitializedAsync() = 0;
    // Returns true when there are new values. While the last values are younger than the interval, only the password is
    // renewed.
    virtual Task<bool> FetchAndActivateAsync(uint64_t minimumFetchIntervalInMilliseconds) = 0;
    virtual const std::map<std::string, std::string>& AllValues() const = 0;

protected:
    ~IRemoteConfigClient() = default;
};
