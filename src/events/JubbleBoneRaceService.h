#pragma once
#include "core/time/ITimeService.h"
#include "engine/base/scope.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "rewards/api/RewardResults.h"

// The race that lends the player a pet for some time. There is none yet.
class JubbleBoneRaceService : public Living, public IJubbleBoneRaceService {
public:
    // Of the gate that was opened last. They outlive the level: the mini-game shows those of its last gate.
    static inline PerGame<RewardResultsList> LatestRewardResults;

    DateTime GetPetExpireTime() const override { return _timeService->Now(); }
    float GetPetSecondsRemaining() const override { return 0; }
    bool CanShowExtraPopupStates() const override { return false; }
    int GetCheckpointHours(int) const override { return 0; }
    int GetEndGateHours() const override { return 0; }
    RewardResultsList RewardsOfLatestGate() const override { return *LatestRewardResults; }

private:
    Inject<ITimeService> _timeService;
};
