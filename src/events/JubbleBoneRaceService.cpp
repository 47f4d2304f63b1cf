#include "events/JubbleBoneRaceService.h"

#include <algorithm>
#include <utility>

#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/SaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PetMessages.h"

static constexpr double PetMinutesPerGate = 30;

JubbleBoneRaceService::JubbleBoneRaceService() {
    on([this](const LevelStartedEvent& level) { OnLevelStarted(level.FirstTime); });
    on([this](const GateOpenedEvent& gate) {
        if (_race && gate.PlayTransition && !gate.IsFinalGate) run(LendPet());
    });
    on([this](const ObstacleDestroyedEvent& broken) {
        if (_race && broken.IsFinalGate && !broken.IsLoad) PauseTimer();
    });
}

DateTime JubbleBoneRaceService::GetPetExpireTime() const {
    const DateTime now = _timeService->Now();
    if (!_race || !_race->PetActive) return now;
    return _race->VudOdudaTimerPaused ? now + TimeSpan::FromSeconds(_race->PauseSeconds) : _race->PetExpireDateTime;
}

float JubbleBoneRaceService::GetPetSecondsRemaining() const {
    return std::max(0.f, float((GetPetExpireTime() - _timeService->Now()).TotalSeconds()));
}

void JubbleBoneRaceService::OnLevelStarted(bool isNewLevel) {
    const auto* systems = _scope->find<SystemUnlockingService>();
    if (systems && systems->CheckIsUnlocked(SystemUnlockingTypes::JubbleBoneRace) && !_playerDataService->IsInLTE()) {
        Saved<JubbleBonesSaveData>& race =
            _playerDataService->GetSaveData()->PlayerAccountData->MainCampaignData->JubbleBonesSaveData;
        if (!race) race = Record<JubbleBonesSaveData>();
        _race = race;
        if (isNewLevel && _race->VudOdudaTimerPaused) {
            _race->PetExpireDateTime = GetPetExpireTime();
            _race->VudOdudaTimerPaused = false;
        }
        // With the level's clock, so that the pet first does its share of the time away.
        _timeService->AddBatchTick(callback(&JubbleBoneRaceService::CheckTimer));
    }
    TellPet();
}

Task<> JubbleBoneRaceService::LendPet() {
    const DateTime until = std::max(GetPetExpireTime(), _timeService->Now());
    _race->PetExpireDateTime = until + TimeSpan::FromMinutes(PetMinutesPerGate);
    if (!std::exchange(_race->PetActive, true)) publish(PetWumbleActivatedAudioEvent());
    co_await nextFrame();  // the base has moved on by then
    TellPet();
}

void JubbleBoneRaceService::PauseTimer() {
    const float left = GetPetSecondsRemaining();
    if (left <= 0 || _race->VudOdudaTimerPaused) return;
    _race->PauseSeconds = left;
    _race->VudOdudaTimerPaused = true;
    publish(JubbleBoneTimerPausedAudioEvent());
    TellPet();
}

void JubbleBoneRaceService::CheckTimer() {
    if (!_race->PetActive || GetPetSecondsRemaining() > 0) return;
    const OneSave save("DeactivatePet");
    _race->PetActive = _race->VudOdudaTimerPaused = false;
    publish(PetWumbleDeactivatedAudioEvent());
    TellPet();
}

void JubbleBoneRaceService::TellPet() const {
    publish(TogglePetWumbleAvailableEvent{.SetActive = bool(_race),
                                          .PetTimerPaused = _race && _race->VudOdudaTimerPaused,
                                          .PetTimerActive = _race && _race->PetActive});
}
