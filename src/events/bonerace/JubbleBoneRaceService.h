#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "rewards/api/RewardResultsList.h"

class BoneRaceCycle;
class BoneRaceRewardTrack;
class CampaignProgress;
class GameStateService;
class ITargetInfoProvider;
class ITimeService;
class NewsScheduler;
class ObstacleController;
class SystemUnlockingService;
struct PreActivationFromUiEvent;

// Manages the pet's time in the bone race. While the pet is there, opening gates pays the rewards of the track and adds
// hours to the pet's time. When the time is up, the player can bring the pet back by opening gates or paying gems.
// PetWumbleActivation moves the pet in the level.
class JubbleBoneRaceService : public LivingObject, public IJubbleBoneRaceService {
public:
    JubbleBoneRaceService();
    ~JubbleBoneRaceService() override { end(); }

    bool RaceInitalized() const { return _isInitialized; }  // whether this level has the race
    const JubbleBonesSaveData& Race() const;
    bool BoneRaceActive() const override { return Race().RaceActive; }
    bool PetActive() const override { return Race().PetActive; }
    bool HasBonesToFind() const override;
    bool HasRival() const;  // whether the rival guards the next bone
    bool CanShowExtraPopupStates() const override;
    // Returns whether the pet is about to arrive. Also true before its first visit, because the tutorial may bring it
    // without the player opening a gate.
    bool IsPetExpected() const;

    DateTime GetPetExpireTime() const override;
    float GetPetSecondsRemaining() const override;
    void SendPetHomeInTime(DateTime now) override;
    int GetCheckpointHours(int index) const override;
    int GetEndGateHours() const override;
    void NoteDepartureSeen();                 // call this once the player has been told that the pet has left
    int GetReactivationHours() const;         // how many hours the pet gets if the player brings it back with gems
    std::string GetReactivationTime() const;  // GetReactivationHours as text
    int GetGemCostForReactivating() const;

    void StartWithPet();  // brings the pet; also starts a new cycle, unless bones were already found in the current one
    void ActivatePet(double secondsUntilArrival = 0);
    void DeactivatePet();

private:
    bool IsPetWaiting() const { return Race().PetReadyToActivate && !PetActive(); }
    void InitBoneRace(bool isFirstTime);
    void OnTimerUpdated();
    void AnnounceOffers();
    void OfferReactivation();
    void OfferFinalBones();
    void OnPreActivationFromUiEvent(const PreActivationFromUiEvent& activation);
    void UncoverBone(bool isEndGate, RewardResultsList& won);
    void CountGate(bool isEndGate, RewardResultsList& won);
    void BringPet(double secondsUntilArrival, bool isPaidFor);
    Task<> AnnouncePet(double secondsUntilArrival);
    void Reactivate();
    void PauseVudOdudaTimer();
    void UpdatePetWumbleToggles() const;

    Inject<BoneRaceCycle> _cycle;
    Inject<BoneRaceRewardTrack> _track;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<SystemUnlockingService> _systemUnlockingService;
    InjectFromLevel<ITargetInfoProvider> _obstacles;
    InjectFromLevel<ObstacleController> _work;

    int _gatesOpened = 0;  // the number of open gates in this level
    bool _isEndGateOpen = false;
    bool _isInitialized = false;
};
