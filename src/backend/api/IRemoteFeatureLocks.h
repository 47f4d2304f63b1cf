#pragma once
#include <vector>

#include "core/types/GameStateTypes.h"

// Game features that the backend has disabled.
class IRemoteFeatureLocks {
public:
    std::vector<SystemUnlockingTypes> RemoteLockedFeatures;

protected:
    ~IRemoteFeatureLocks() = default;
};
