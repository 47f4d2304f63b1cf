#include "events/bonerace/JubbleBoneRaceService.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/PetRaceRewards.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PetMessages.h"
#include "level/obstacles/ObstacleController.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardScreenMessages.h"

static constexpr float SecondsOfAnHour = 3600;
static constexpr double PetArrivalDelay = 0.5;  // seconds, behind a level's beginning or a gate's popup

static std::shared_ptr<RewardResults> BoneUncovered(std::string newPetTimer) {
    const auto results = MakeResults<PetRaceBoneUncoveredResults>(std::make_shared<RewardPetRaceBoneUncovered>());
    results->NewPetTimer = std::move(newPetTimer);
    return results;
}

JubbleBoneRaceService::JubbleBoneRaceService() : _settings(_configService->GetDynamicConfig<JubbleBoneRaceSettings>()) {
    if (!_settings) return;
    on([this](const GetSaveDataEvent& sections) {
        _campaign = sections.GetSaveData<CampaignData>();
        _race = _campaign->JubbleBonesSaveData;
    });
    on([this](const LevelStartedEvent& level) { InitBoneRace(level.FirstTime); });
    on(&JubbleBoneRaceService::OnPreActivationFromUiEvent);
    on([this](const ObstacleDestroyedEvent& broken) {
        if (_isInitialized && broken.IsFinalGate) PauseVudOdudaTimer();
    });
    on([this](const GateOpenedEvent& gate) {
        ++_gatesOpened;
        _isEndGateOpen |= gate.IsFinalGate;
    });
}

const JubbleBonesSaveData& JubbleBoneRaceService::Race() const {
    static const JubbleBonesSaveData none;
    return _race ? *_race : none;
}

float JubbleBoneRaceService::SecondsUntil(DateTime time) const {
    return float((time - _timeService->Now()).TotalSeconds());
}

void JubbleBoneRaceService::InitBoneRace(bool isFirstTime) {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::JubbleBoneRace)) return;
    _currentTownTimer = _settings->FindTown(_playerLevels->CurrentLevelIndex() + 1);
    if (!_currentTownTimer) return UpdatePetWumbleToggles();

    if (!_race) {
        _race = _campaign->JubbleBonesSaveData = Record<JubbleBonesSaveData>();
        _race->RequiredGatesToActivated = 1;
    }
    if (isFirstTime || _obstacles->IsFinalGateObstacleAlive()) _race->GoOn(_timeService->Now());
    if (isFirstTime && _race->RaceActive && _race->PetActive) {
        _race->Gain(_timeService->Now(), TimeSpan::FromHours(GetPetTimerHours(0)));
        BringPet(PetArrivalDelay, false);
        AnnounceAndSave();
    }
    if (!_race->RaceActive) StartBoneRace(false);
    LoadRewards();
    // With the level's clock, so that the pet first does its share of the time away.
    _timeService->AddBatchTick(callback(&JubbleBoneRaceService::OnTimerUpdated));
    _isInitialized = true;
    UpdatePetWumbleToggles();
}

void JubbleBoneRaceService::OnTimerUpdated() {
    if (_gameStateService->IsOnMainHudAndNotInteracting(false) && IsPetWaiting()) ActivatePet();
    if (_race->RaceActive) {
        const DateTime now = _timeService->Now();
        if (_race->RaceExpireDateTime <= now) EndBoneRace();
        if (_race->PetActive && _race->HasRunOut(now)) DeactivatePet();
        CheckToTriggerRaceOffers();
    }
    CheckToShowOneTimeOffers();
}

void JubbleBoneRaceService::CheckToShowOneTimeOffers() {
    if (!_gameStateService->IsOnMainHudAndNotInteracting(true)) return;
    if (std::exchange(_showPetReactivationPopup, false)) {
        publish(UIShowVudOdudaGonePopupEvent{callback(&JubbleBoneRaceService::Reactivate)});
    } else if (!_finalOffer.empty() && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FinalBoneOffer)) {
        publish(UIShowVudOdudaFinalOfferPopupEvent{std::exchange(_finalOffer, {})});
    }
}

void JubbleBoneRaceService::AnnounceAndSave() {
    publish(JubbleBoneRaceUpdatedEvent());
    publish(SaveGameEvent());
}

// Gates.

bool JubbleBoneRaceService::CanShowExtraPopupStates() const {
    return _isInitialized && (PetActive() || RequiredGatesToActivate() - _gatesOpened < 2);
}

void JubbleBoneRaceService::OnPreActivationFromUiEvent(const PreActivationFromUiEvent& activation) {
    const bool isEndGate = activation.ObjectType == ActivationObjectTypes::Gate;
    if (!_isInitialized || !(isEndGate || activation.ObjectType == ActivationObjectTypes::Checkpoint)) return;
    if (isEndGate && _isEndGateOpen) return;           // opened again after a restart; it has counted already
    if (IsPetWaiting()) ActivatePet(PetArrivalDelay);  // a player who has hurried here does not lose its bone
    if (_race->PetActive)
        IncrementBones(isEndGate, activation.Won);
    else
        InactiveGateIncremented(isEndGate, activation.Won);
    AnnounceAndSave();
}

void JubbleBoneRaceService::IncrementBones(bool isEndGate, RewardResultsList& won) {
    ++_race->JubbleBonesSpawned;
    if (GetCurrentReward()) {
        const int bone = _race->JubbleBonesCollected++;
        GrantBones({{_track[bone], bone}}, bone, won);
    }
    // After the last gate, the next level gives its own.
    if (!_race->IsPaused()) _race->Gain(_timeService->Now(), TimeSpan::FromHours(GetPetTimerHours(_gatesOpened + 1)));
    const int hoursOfNextLevel = isEndGate ? GetEndGateHours() : 0;
    won.push_back(BoneUncovered(CountdownText(GetPetSecondsRemaining() + SecondsOfAnHour * float(hoursOfNextLevel))));
}

void JubbleBoneRaceService::InactiveGateIncremented(bool isEndGate, RewardResultsList& won) {
    const auto gate = MakeResults<PetRaceGateClearedRewardResults>(std::make_shared<RewardPetRaceGateCleared>());
    gate->OldGates = _race->GatesActivated++;
    gate->NewGates = _race->GatesActivated;
    gate->TotalGates = _race->RequiredGatesToActivated;
    won.push_back(gate);
    if (gate->NewGates < gate->TotalGates) return;

    _race->PetReadyToActivate = true;
    _race->GatesActivated = 0;
    const int hours = isEndGate ? GetEndGateHours() : _currentTownTimer->HoursThroughStretch(_gatesOpened + 1);
    won.push_back(BoneUncovered(CountdownText(SecondsOfAnHour * float(hours))));
}

// The pet's time.

DateTime JubbleBoneRaceService::GetPetExpireTime() const {
    if (!_isInitialized || !PetActive()) return _timeService->Now();
    return _race->End(_timeService->Now());
}

float JubbleBoneRaceService::GetPetSecondsRemaining() const { return SecondsUntil(GetPetExpireTime()); }

int JubbleBoneRaceService::GetPetTimerHours(int timerIndex) const {
    return _currentTownTimer ? _currentTownTimer->HoursOfStretch(timerIndex) : 0;
}

int JubbleBoneRaceService::GetEndGateHours() const {
    if (!_settings || _settings->TownTimers.empty()) return 0;
    const TownTimers* next = _settings->FindTown(_playerLevels->CurrentLevelIndex() + 2);
    return (next ? *next : _settings->TownTimers.back()).HoursOfStretch(0);
}

int JubbleBoneRaceService::GetReactivationHours() const {
    const bool townGoesOn = _currentTownTimer && _gatesOpened + 1 < std::ssize(_currentTownTimer->TimeRequired);
    return GetPetTimerHours(_gatesOpened) + (townGoesOn ? GetPetTimerHours(_gatesOpened + 1) : GetEndGateHours());
}

int JubbleBoneRaceService::GetGemCostForReactivating() const {
    if (!_settings) return 0;
    return Truncate<int>(RoundHalfEven(_settings->ReactivatePetGemPerHourCost * float(GetReactivationHours())));
}

// The gate may have broken while the player was away.
void JubbleBoneRaceService::PauseVudOdudaTimer() {
    publish(JubbleBoneTimerPausedAudioEvent());
    _race->Pause(_work->TimeOfWork());
    AnnounceAndSave();
    UpdatePetWumbleToggles();
}

// Its coming and going.

void JubbleBoneRaceService::ActivatePet(double secondsUntilArrival) {
    if (!_currentTownTimer) return;
    const bool isPaidFor = std::exchange(_race->IsReactivating, false);
    const int hours = isPaidFor ? GetReactivationHours() : _currentTownTimer->HoursThroughStretch(_gatesOpened);
    if (isPaidFor || !_race->IsPaused()) _race->Restart(_timeService->Now(), TimeSpan::FromHours(hours));
    BringPet(secondsUntilArrival, isPaidFor);
}

void JubbleBoneRaceService::BringPet(double secondsUntilArrival, bool useLastKnownLevel) {
    publish(PetWumbleActivatedAudioEvent());
    _race->PetReadyToActivate = _showPetReactivationPopup = false;
    _race->PetActive = true;
    _race->RequiredGatesToActivated = _settings->RequiredGatesToActivate;
    run(AnnouncePet(secondsUntilArrival, useLastKnownLevel));
}

Task<> JubbleBoneRaceService::AnnouncePet(double secondsUntilArrival, bool useLastKnownLevel) {
    if (secondsUntilArrival > 0) co_await seconds(secondsUntilArrival);
    publish(ActivatePetWumbleEvent{.UseLastKnownIndex = useLastKnownLevel});
    AnnounceAndSave();
    UpdatePetWumbleToggles(useLastKnownLevel);
}

void JubbleBoneRaceService::DeactivatePet() {
    if (!_race) return;
    ++_race->JubbleBonesSpawned;
    _race->RequiredGatesToActivated = _settings->RequiredGatesToActivate;
    publish(PetWumbleDeactivatedAudioEvent());
    _race->PetActive = false;
    publish(DeactivatePetWumbleEvent());
    AnnounceAndSave();
    _showPetReactivationPopup = true;
    UpdatePetWumbleToggles();
}

// Runs inside the save that holds the price. The pet comes when the player is back in the level.
void JubbleBoneRaceService::Reactivate() {
    _race->PetReadyToActivate = _race->IsReactivating = true;
    ++_race->ExtensionsGrantedCount;
    publish(UIShowMultiRewardPopupEvent{.AllResults = {BoneUncovered(format("{}h", GetReactivationHours()))}});
}

void JubbleBoneRaceService::UpdatePetWumbleToggles(bool useLastKnownLevel) const {
    publish(TogglePetWumbleAvailableEvent{.SetActive = _isInitialized,
                                          .PetTimerPaused = PetPaused(),
                                          .PetTimerActive = PetActive(),
                                          .UseLastKnownLevel = useLastKnownLevel});
}
