#include "events/bonerace/JubbleBoneRaceService.h"

#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/PetRaceRewards.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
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
#include "ui/NewsScheduler.h"

static constexpr double PetArrivalDelay = 0.5;  // seconds

static std::shared_ptr<RewardResults> BoneUncovered(std::string newPetTimer, PetRaceNews news) {
    const auto results = MakeResults<PetRaceBoneUncoveredResults>(std::make_shared<RewardPetRaceBoneUncovered>());
    results->NewPetTimer = std::move(newPetTimer);
    results->News = news;
    return results;
}

JubbleBoneRaceService::JubbleBoneRaceService() {
    if (!_cycle->Settings()) return;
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

const JubbleBonesSaveData& JubbleBoneRaceService::Race() const { return _cycle->Race(); }

bool JubbleBoneRaceService::HasBonesToFind() const { return BoneRaceActive() && _track->Next(); }

// The rival leaves once the obstacle at the final gate is destroyed.
bool JubbleBoneRaceService::HasRival() const { return _isInitialized && HasBonesToFind() && !Race().IsPaused(); }

void JubbleBoneRaceService::InitBoneRace(bool isFirstTime) {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::JubbleBoneRace)) return;
    if (!_cycle->Begin()) return UpdatePetWumbleToggles();
    JubbleBonesSaveData& race = _cycle->Race();
    const DateTime now = _timeService->Now();
    if (isFirstTime || _obstacles->IsFinalGateObstacleAlive()) race.GoOn(now);
    if (isFirstTime && PetActive()) {
        race.Gain(now, TimeSpan::FromHours(GetCheckpointHours(0)));
        BringPet(PetArrivalDelay, false);
        BoneRaceCycle::AnnounceAndSave();
    }
    // Called by the level clock, so that the pet's offline work is simulated before the pet can leave.
    _timeService->AddBatchTick(callback(&JubbleBoneRaceService::OnTimerUpdated));
    _isInitialized = true;
    UpdatePetWumbleToggles();
    on([this](const JubbleBoneRaceUpdatedEvent&) { AnnounceOffers(); });
    AnnounceOffers();
}

void JubbleBoneRaceService::OnTimerUpdated() {
    if (_gameStateService->IsOnMainHudAndNotInteracting(false) && IsPetWaiting()) ActivatePet(PetArrivalDelay);
    _cycle->Follow();
    SendPetHomeInTime(_timeService->Now());
}

void JubbleBoneRaceService::AnnounceOffers() {
    _newsScheduler->Bring("PetsDeparture", callback(&JubbleBoneRaceService::OfferReactivation));
    _newsScheduler->Bring("RacesFinalOffer", callback(&JubbleBoneRaceService::OfferFinalBones));
}

// Offers to bring the pet back, but only while there are bones to find. Otherwise, the offer is made in the next cycle.
void JubbleBoneRaceService::OfferReactivation() {
    if (Race().IsDepartureUnseen && HasBonesToFind())
        publish(UIShowVudOdudaGonePopupEvent{callback(&JubbleBoneRaceService::Reactivate)});
}

void JubbleBoneRaceService::NoteDepartureSeen() {
    _cycle->Race().IsDepartureUnseen = false;
    publish(SaveGameEvent{.Source = "PetsDepartureSeen"});
}

void JubbleBoneRaceService::OfferFinalBones() {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FinalBoneOffer)) return;
    const UIShowVudOdudaFinalOfferPopupEvent offer{_track->FinalOffer()};
    if (!offer.AllRewardOptions.empty()) publish(offer);
}

bool JubbleBoneRaceService::CanShowExtraPopupStates() const {
    return _isInitialized &&
           (PetActive() || IsPetWaiting() || Race().RequiredGatesToActivated - Race().GatesActivated < 2);
}

bool JubbleBoneRaceService::IsPetExpected() const {
    const bool hasEverCome = Race().RequiredGatesToActivated >= _cycle->Settings()->RequiredGatesToActivate;
    return !hasEverCome || IsPetWaiting();
}

void JubbleBoneRaceService::OnPreActivationFromUiEvent(const PreActivationFromUiEvent& activation) {
    const bool isEndGate = activation.ObjectType == ActivationObjectTypes::Gate;
    if (!_isInitialized || !(isEndGate || activation.ObjectType == ActivationObjectTypes::Checkpoint)) return;
    if (isEndGate && _isEndGateOpen) return;           // already counted before the level was reloaded
    if (IsPetWaiting()) ActivatePet(PetArrivalDelay);  // the gate pays its bone even if the pet has not arrived yet
    if (PetActive())
        UncoverBone(isEndGate, activation.Won);
    else
        CountGate(isEndGate, activation.Won);
    BoneRaceCycle::AnnounceAndSave();
}

void JubbleBoneRaceService::UncoverBone(bool isEndGate, RewardResultsList& won) {
    JubbleBonesSaveData& race = _cycle->Race();
    ++race.JubbleBonesSpawned;
    _track->CollectBone(won);
    // After the final gate, the pet's time is paused. The next level adds its own hours when it starts.
    if (!race.IsPaused()) race.Gain(_timeService->Now(), TimeSpan::FromHours(GetCheckpointHours(_gatesOpened + 1)));
    const int hoursOfNextLevel = isEndGate ? GetEndGateHours() : 0;
    const double seconds = GetPetSecondsRemaining() + TimeSpan::FromHours(hoursOfNextLevel).TotalSeconds();
    won.push_back(
        BoneUncovered(CountdownText(seconds), HasBonesToFind() ? PetRaceNews::NewBone : PetRaceNews::AllBonesFound));
}

void JubbleBoneRaceService::CountGate(bool isEndGate, RewardResultsList& won) {
    JubbleBonesSaveData& race = _cycle->Race();
    const auto gate = MakeResults<PetRaceGateClearedRewardResults>(std::make_shared<RewardPetRaceGateCleared>());
    gate->OldGates = race.GatesActivated++;
    gate->NewGates = race.GatesActivated;
    gate->TotalGates = race.RequiredGatesToActivated;
    won.push_back(gate);
    if (gate->NewGates < gate->TotalGates) return;

    race.PetReadyToActivate = true;
    race.GatesActivated = 0;
    const int hours = isEndGate ? GetEndGateHours() : GetCheckpointHours(_gatesOpened + 1);
    won.push_back(BoneUncovered(CountdownText(TimeSpan::FromHours(hours).TotalSeconds()), PetRaceNews::PetAwake));
}

DateTime JubbleBoneRaceService::GetPetExpireTime() const {
    const DateTime now = _timeService->Now();
    return _isInitialized && PetActive() ? Race().End(now) : now;
}

float JubbleBoneRaceService::GetPetSecondsRemaining() const {
    return float((GetPetExpireTime() - _timeService->Now()).TotalSeconds());
}

int JubbleBoneRaceService::GetCheckpointHours(int index) const {
    const TownTimers* town = _cycle->Town();
    if (!town) return 0;
    return PetActive() ? town->HoursOfStretch(index) : town->HoursThroughStretch(index);
}

int JubbleBoneRaceService::GetEndGateHours() const {
    const JubbleBoneRaceSettings* settings = _cycle->Settings();
    if (!settings || settings->TownTimers.empty()) return 0;
    const TownTimers* next = settings->FindTown(_campaignProgress->CurrentLevelIndex() + 2);
    return (next ? *next : settings->TownTimers.back()).HoursOfStretch(0);
}

std::string JubbleBoneRaceService::GetReactivationTime() const {
    return CountdownText(TimeSpan::FromHours(GetReactivationHours()).TotalSeconds());
}

int JubbleBoneRaceService::GetReactivationHours() const {
    const TownTimers* town = _cycle->Town();
    if (!town) return GetEndGateHours();
    const bool townGoesOn = _gatesOpened + 1 < std::ssize(town->TimeRequired);
    return town->HoursOfStretch(_gatesOpened) +
           (townGoesOn ? town->HoursOfStretch(_gatesOpened + 1) : GetEndGateHours());
}

int JubbleBoneRaceService::GetGemCostForReactivating() const {
    if (!_cycle->Settings()) return 0;
    return Truncate<int>(
        RoundHalfEven(_cycle->Settings()->ReactivatePetGemPerHourCost * float(GetReactivationHours())));
}

// Pauses the pet's time at the moment when the final gate's obstacle broke. That may have been while the player was
// away.
void JubbleBoneRaceService::PauseVudOdudaTimer() {
    publish(JubbleBoneTimerPausedAudioEvent());
    _cycle->Race().Pause(_work->TimeOfWork());
    BoneRaceCycle::AnnounceAndSave();
    UpdatePetWumbleToggles();
}

void JubbleBoneRaceService::StartWithPet() {
    if (!_cycle->Town()) return;
    if (!BoneRaceActive() || Race().JubbleBonesCollected == 0) _cycle->Restart();
    _cycle->Race().GoOn(_timeService->Now());
    ActivatePet();
}

void JubbleBoneRaceService::ActivatePet(double secondsUntilArrival) {
    if (!_cycle->Town()) return;
    JubbleBonesSaveData& race = _cycle->Race();
    const bool isPaidFor = race.IsReactivating;
    const int hours = isPaidFor ? GetReactivationHours() : _cycle->Town()->HoursThroughStretch(_gatesOpened);
    if (isPaidFor || !race.IsPaused()) race.Restart(_timeService->Now(), TimeSpan::FromHours(hours));
    BringPet(secondsUntilArrival, isPaidFor);
}

// Brings the pet, after an optional delay. Saves whether the player has paid for the pet's return, because the game may
// be closed before the pet arrives.
void JubbleBoneRaceService::BringPet(double secondsUntilArrival, bool isPaidFor) {
    publish(PetWumbleActivatedAudioEvent());
    JubbleBonesSaveData& race = _cycle->Race();
    race.IsReactivating = isPaidFor;
    race.PetReadyToActivate = race.IsDepartureUnseen = false;
    race.PetActive = true;
    race.RequiredGatesToActivated = _cycle->Settings()->RequiredGatesToActivate;
    run(AnnouncePet(secondsUntilArrival));
}

Task<> JubbleBoneRaceService::AnnouncePet(double secondsUntilArrival) {
    if (secondsUntilArrival > 0) co_await seconds(secondsUntilArrival);
    publish(ActivatePetWumbleEvent{.UseLastKnownIndex = Race().IsReactivating});
    BoneRaceCycle::AnnounceAndSave();
    UpdatePetWumbleToggles();
}

void JubbleBoneRaceService::SendPetHomeInTime(DateTime now) {
    if (_isInitialized && PetActive() && Race().HasRunOut(now)) DeactivatePet();
}

void JubbleBoneRaceService::DeactivatePet() {
    JubbleBonesSaveData& race = _cycle->Race();
    ++race.JubbleBonesSpawned;
    race.RequiredGatesToActivated = _cycle->Settings()->RequiredGatesToActivate;
    publish(PetWumbleDeactivatedAudioEvent());
    race.PetActive = race.IsReactivating = false;
    race.IsDepartureUnseen = true;
    publish(DeactivatePetWumbleEvent());
    BoneRaceCycle::AnnounceAndSave();
    UpdatePetWumbleToggles();
}

// Marks the pet as ready to return, in the same save as the payment. The pet arrives once the player is back in the
// level.
void JubbleBoneRaceService::Reactivate() {
    JubbleBonesSaveData& race = _cycle->Race();
    race.PetReadyToActivate = race.IsReactivating = true;
    ++race.ExtensionsGrantedCount;
    publish(UIShowMultiRewardPopupEvent{.AllResults = {BoneUncovered(GetReactivationTime(), PetRaceNews::PetAwake)}});
}

void JubbleBoneRaceService::UpdatePetWumbleToggles() const {
    publish(TogglePetWumbleAvailableEvent{.SetActive = _isInitialized,
                                          .PetTimerPaused = Race().IsPaused(),
                                          .PetTimerActive = PetActive(),
                                          .UseLastKnownLevel = Race().IsReactivating});
}
