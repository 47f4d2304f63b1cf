#pragma once
#include "engine/base/callback.h"

// The race through a level against other players. A level without this service has no race.
class ICoOpetitionRaceService {
public:
    virtual bool IsActivationDisabled() const = 0;  // if true, no level begins or resumes a race
    virtual bool EventRunning() const = 0;
    virtual bool HasRewardAvailable() const = 0;  // whether the present standings earn a reward
    // Pays the rewards of the race, and shows them on the reward screen. `afterwards` runs when the player has seen
    // them, and also if nothing was due.
    virtual void ClaimRaceRewards(Callback<> afterwards = {}) = 0;

protected:
    ~ICoOpetitionRaceService() = default;
};
