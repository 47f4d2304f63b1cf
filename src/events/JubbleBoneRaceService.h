#pragma once
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "rewards/api/RewardResults.h"

class IPlayerDataService;
class ITimeService;

// The race that lends the player a pet. Each gate brings it for half an hour more, and its time stands still from the
// last gate of a level to the next level. The race has no rewards and no popups yet.
class JubbleBoneRaceService : public Living, public IJubbleBoneRaceService {
public:
    JubbleBoneRaceService();
    ~JubbleBoneRaceService() override { end(); }

    // Of the gate that was opened last. They outlive the level: the mini-game shows those of its last gate.
    static inline PerGame<RewardResultsList> LatestRewardResults;

    bool BoneRaceActive() const override { return PetActive(); }
    bool PetActive() const override { return GetPetSecondsRemaining() > 0; }
    DateTime GetPetExpireTime() const override;
    float GetPetSecondsRemaining() const override;
    bool CanShowExtraPopupStates() const override { return false; }
    int GetCheckpointHours(int) const override { return 0; }
    int GetEndGateHours() const override { return 0; }
    RewardResultsList RewardsOfLatestGate() const override { return *LatestRewardResults; }

private:
    void OnLevelStarted(bool isNewLevel);
    Task<> LendPet();
    void PauseTimer();
    void CheckTimer();
    void TellPet() const;

    Inject<Scope> _scope;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Saved<JubbleBonesSaveData> _race;  // none where there is no race
};
