#pragma once

// The race through a level against other players. A level without this service has none.
class ICoOpetitionRaceService {
public:
    virtual bool IsActivationDisabled() const = 0;  // then no level begins one
    virtual bool EventRunning() const = 0;
    virtual bool HasRewardAvailable() const = 0;  // as the standings are
    virtual void ClaimRaceRewards() = 0;          // and shows them on the reward screen

protected:
    ~ICoOpetitionRaceService() = default;
};
