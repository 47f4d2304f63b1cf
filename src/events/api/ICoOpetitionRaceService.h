#pragma once
#include "engine/base/callback.h"

// A level's race for points against simulated opponents.
class ICoOpetitionRaceService {
public:
    virtual bool IsActivationDisabled() const = 0;  // if true, races neither start nor resume
    virtual bool EventRunning() const = 0;
    virtual bool HasRewardAvailable() const = 0;  // whether the current standings earn a reward that is still unclaimed
    // Grants the race's rewards and shows them on the reward screen. Calls `afterwards` once the player has seen them.
    // If there are none, calls `afterwards` without showing the screen.
    virtual void ClaimRaceRewards(Callback<> afterwards = {}) = 0;

protected:
    ~ICoOpetitionRaceService() = default;
};
