#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "rewards/api/RewardResults.h"

class CardService;
class ConfigService;
class GameStateService;
class IRewardGrantingService;
class ITargetInfoProvider;
class ITimeService;
class ObstacleController;
class OffersService;
class PlayerLevels;
class SystemUnlockingService;
struct CampaignData;
struct JubbleBoneRaceSettings;
struct PreActivationFromUiEvent;
struct TownTimers;

// The pet's race for bones. It runs in cycles, each with a track of rewards. While the pet is out, every gate pays the
// next of them and adds hours to its time; when that is up, gates or gems bring it back. This keeps the rules and the
// campaign's record; PetWumbleActivation moves the pet as it is told.
class JubbleBoneRaceService : public Living, public IJubbleBoneRaceService {
public:
    JubbleBoneRaceService();
    ~JubbleBoneRaceService() override { end(); }

    bool RaceInitalized() const { return _isInitialized; }  // this level has the race
    bool CanShowExtraPopupStates() const override;

    // The cycle. BoneRaceCycle.cpp
    bool BoneRaceActive() const override { return Race().RaceActive; }
    DateTime RaceExpireTime() const { return Race().RaceExpireDateTime; }
    float GetRaceSecondsRemaining() const;
    int TotalDurationActiveSeconds() const;
    int TotalSecondsActive() const;
    int TotalSecondsRemaining() const;
    int BonesCollected() const { return Race().JubbleBonesCollected; }
    int TotalBonesSpawned() const { return Race().JubbleBonesSpawned; }
    int ExtensionsGrantedCount() const { return Race().ExtensionsGrantedCount; }
    const std::vector<std::shared_ptr<const RewardData>>& AllLoadedRewards() const { return _track; }
    const RewardData* GetCurrentReward() const;  // null when all bones are collected

    void StartBoneRace(bool restart);  // a restart begins now; else cycles follow each other without a gap
    void RestartWithPet();
    void EndBoneRace();
    void GrantFinalRewards(const std::vector<FinalOfferReward>& rewards);  // that were paid for

    // The pet.
    bool PetActive() const override { return Race().PetActive; }
    bool PetReadyToActivate() const { return Race().PetReadyToActivate; }
    bool PetPaused() const { return Race().IsPaused(); }
    int GatesActivated() const { return Race().GatesActivated; }
    int RequiredGatesToActivate() const { return Race().RequiredGatesToActivated; }
    DateTime GetPetExpireTime() const override;
    float GetPetSecondsRemaining() const override;
    int GetPetTimerHours(int timerIndex) const;
    int GetCheckpointHours(int index) const override { return GetPetTimerHours(index); }
    int GetEndGateHours() const override;
    int GetReactivationHours() const;  // this stretch and the next
    int GetGemCostForReactivating() const;

    void ActivatePet(double secondsUntilArrival = 0);
    void DeactivatePet();

private:
    const JubbleBonesSaveData& Race() const;  // an empty one before the first race
    float SecondsUntil(DateTime time) const;
    bool IsPetWaiting() const { return PetReadyToActivate() && !PetActive(); }
    void InitBoneRace(bool isFirstTime);
    void OnTimerUpdated();
    void CheckToShowOneTimeOffers();
    void OnPreActivationFromUiEvent(const PreActivationFromUiEvent& activation);
    void IncrementBones(bool isEndGate, RewardResultsList& won);
    void InactiveGateIncremented(bool isEndGate, RewardResultsList& won);
    void BringPet(double secondsUntilArrival, bool useLastKnownLevel);
    Task<> AnnouncePet(double secondsUntilArrival, bool useLastKnownLevel);
    void Reactivate();
    void PauseVudOdudaTimer();
    void UpdatePetWumbleToggles(bool useLastKnownLevel = false) const;
    static void AnnounceAndSave();

    // BoneRaceCycle.cpp
    void GenerateRewards();
    SerializedRewardData Settle(const RewardData& option) const;
    void LoadRewards();
    void GrantBones(const std::vector<FinalOfferReward>& bones, int closingCounter, RewardResultsList& results);
    std::vector<FinalOfferRewards> CreateFinalRewards() const;
    void CheckToTriggerRaceOffers();

    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<CardService> _cardService;
    Inject<OffersService> _offersService;
    FromLevel<IRewardGrantingService> _rewardGranting;
    FromLevel<ITargetInfoProvider> _obstacles;
    FromLevel<ObstacleController> _work;

    const JubbleBoneRaceSettings* _settings;
    const TownTimers* _currentTownTimer = nullptr;
    Saved<CampaignData> _campaign;
    Saved<JubbleBonesSaveData> _race;
    std::vector<std::shared_ptr<const RewardData>> _track;
    int _gatesOpened = 0;  // in this level, so also the index of the stretch being dug
    bool _isEndGateOpen = false;
    bool _isInitialized = false;
    // Popups that wait for a quiet moment, as long as the level lasts.
    bool _showPetReactivationPopup = false;
    std::vector<FinalOfferRewards> _finalOffer;
};
