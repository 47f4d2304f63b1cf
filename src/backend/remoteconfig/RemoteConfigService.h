#pragma once
#include "engine/base/task.h"

class IPlayerDataService;

// The remote configuration. The shipped values hold: nothing changes them yet.
class RemoteConfigService : public Living {
public:
    bool RemoteConfigInitalized = false;
    double RemoteConfigVersion = 0;

    // True once what the operators changed holds in the configuration assets.
    virtual Task<bool> LoadRemoteConfigData(IPlayerDataService*, double currentForcedVersion) {
        RemoteConfigVersion = currentForcedVersion;
        RemoteConfigInitalized = true;
        co_return true;
    }
};
