#pragma once
#include <vector>

#include "core/types/GameStateTypes.h"

// Lists the parts of the game that its operators have switched off.
class IRemoteFeatureLocks {
public:
    std::vector<SystemUnlockingTypes> RemoteLockedFeatures;

protected:
    ~IRemoteFeatureLocks() = default;
};
