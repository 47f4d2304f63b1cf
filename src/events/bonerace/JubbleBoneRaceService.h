#pragma once
#include "core/application/FromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "rewards/api/RewardResultsList.h"

class BoneRaceCycle;
class BoneRaceTrack;
class Doorkeeper;
class GameStateService;
class ITargetInfoProvider;
class ITimeService;
class ObstacleController;
class PlayerLevels;
class SystemUnlockingService;
struct PreActivationFromUiEvent;

// The pet's part in the bone race. While the pet is out, every gate pays the next reward of the track and adds hours to
// its time; when that is up, gates or gems bring it back. PetWumbleActivation moves the pet as it is told here.
class JubbleBoneRaceService : public Living, public IJubbleBoneRaceService {
public:
    JubbleBoneRaceService();
    ~JubbleBoneRaceService() override { end(); }

    bool RaceInitalized() const { return _isInitialized; }  // this level has the race
    const JubbleBonesSaveData& Race() const;
    bool BoneRaceActive() const override { return Race().RaceActive; }
    bool PetActive() const override { return Race().PetActive; }
    bool HasBonesToFind() const override;
    bool HasRival() const;  // which guards the next bone while the pet is out
    bool CanShowExtraPopupStates() const override;
    bool IsPetExpected() const;  // also without a gate: for the first time a lesson may bring it

    DateTime GetPetExpireTime() const override;
    float GetPetSecondsRemaining() const override;
    void SendPetHomeInTime(DateTime now) override;
    int GetCheckpointHours(int index) const override;
    int GetEndGateHours() const override;
    void NoteDepartureSeen();                 // of the pet, by the player
    int GetReactivationHours() const;         // this stretch and the next
    std::string GetReactivationTime() const;  // the same for the player
    int GetGemCostForReactivating() const;

    void StartWithPet();  // anew, unless bones have been found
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
    Inject<BoneRaceTrack> _track;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<Doorkeeper> _doorkeeper;
    Inject<SystemUnlockingService> _systemUnlockingService;
    FromLevel<ITargetInfoProvider> _obstacles;
    FromLevel<ObstacleController> _work;

    int _gatesOpened = 0;  // in this level, so also the index of the stretch being dug
    bool _isEndGateOpen = false;
    bool _isInitialized = false;
};
