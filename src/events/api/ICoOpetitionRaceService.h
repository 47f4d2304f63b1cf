#pragma once
#include "engine/base/callback.h"

// The race through a level against other players. A level without this service has none.
class ICoOpetitionRaceService {
public:
    virtual bool IsActivationDisabled() const = 0;  // then no level begins one
    virtual bool EventRunning() const = 0;
    virtual bool HasRewardAvailable() const = 0;  // as the standings are
    // Pays, and shows it on the reward screen. `afterwards` runs when the player has seen it, or if nothing was due.
    virtual void ClaimRaceRewards(Callback<> afterwards = {}) = 0;

protected:
    ~ICoOpetitionRaceService() = default;
};
