#include "level/buildings/IncomeGeneratorInstance.h"

#include "core/save/SaveMessages.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/error.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/ObstacleMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "presentation/api/CameraMessages.h"

using States = IncomeGeneratorStates;

IncomeGeneratorInstance::IncomeGeneratorInstance(const IncomeGeneratorGridObject& levelData,
                                                 const IncomeGeneratorSettings& settings, bool isStarterBuilding,
                                                 IncomeGeneratorFactory& factory, IncomeGeneratorModel* model)
    : Settings(settings),
      IsStarterBuilding(isStarterBuilding),
      Cards(settings, _levelData),
      _levelData(levelData),
      _factory(factory),
      _model(model) {
    on([this](const SystemsUpdatedEvent&) { RefreshGeneratorState(false); });
    on([this](const GameStateUpdatedEvent& change) {
        if (change.NewGameState == GameStateTypes::TimeSkipLerp)
            ApplyForcedIncomeCap(true);
        else if (change.PreviousGameState == GameStateTypes::TimeSkipLerp)
            ApplyForcedIncomeCap(false);
    });
    on([this](const ObstacleCompleteEvent& broken) {
        if (_stateData && _state == States::Locked && broken.idPos == IdPos()) {
            SetAvailableForUnlock(broken.PlayTransition);
        }
    });
    on([this](const GlobalActivationEvent&) { Unlock(false); });
}

std::string IncomeGeneratorInstance::BuildingDataID() const { return Settings.name(); }

IncomeGeneratorData& IncomeGeneratorInstance::Data(const char* operation) const {
    if (!_stateData) throw Error("IncomeGeneratorInstance.{}: _stateData is null.", operation);
    return *_stateData;
}

bool IncomeGeneratorInstance::ManuelGenerated() const {
    return _stateData && _stateData->ManuelGenerated && _state == States::ManualCollectable;
}

void IncomeGeneratorInstance::Init(const Saved<IncomeGeneratorData>& data) {
    _stateData = data;
    if (IsStarterBuilding) {
        if (data->LevelIndex < 0) {
            data->LevelIndex = 0;
            data->LastPayoutTicks = _timeService->NowTicks();
        }
        SetGeneratorState(States::Automated, false);
    } else if (data->LevelIndex < 0) {
        // The game may have ended between the end of the obstacle and this.
        if (data->ReadyToActivate || _factory.IsObstacleDestroyed(IdPos()))
            SetAvailableForUnlock(false);
        else
            SetGeneratorState(States::Locked, false);
    } else if (data->AssignedWorkerId == -1) {
        SetGeneratorState(data->ManuelGenerated ? States::ManualCollectable : States::Active, false);
    } else {
        SetGeneratorState(States::Automated, false);
    }
    publish(IncomeGeneratorLoadedEvent{this});
}

void IncomeGeneratorInstance::SetGeneratorState(States state, bool playTransition) {
    const States before = _state;
    if (state != before && playTransition) {
        publish(IncomeGeneratorStateChangedEvent{this, before, state});
        if (state == States::Available) {
            publish(CameraShakeEvent{.OverrideCameraShakeType = CameraShakeTypes::FactoryCleared});
        }
    }
    _state = state;
    RefreshGeneratorState(playTransition);
}

void IncomeGeneratorInstance::SetAvailableForUnlock(bool transition) {
    SetGeneratorState(States::Available, transition);
    _stateData->ReadyToActivate = true;
    publish(IncomeGeneratorActivatableEvent{this});
    publish(SaveGameEvent{.Source = "SetAvailableForUnlock"});
}

void IncomeGeneratorInstance::Unlock(bool playTransition) {
    if (_state != States::Available) return;
    IncomeGeneratorData& data = Data("Unlock");
    data.LevelIndex = 0;
    data.LastPayoutTicks = _timeService->NowTicks();
    SetGeneratorState(States::Active, playTransition);
    publish(IncomeGeneratorUnlockedEvent{this});
    publish(SaveGameEvent{.Source = "Unlock"});
}

void IncomeGeneratorInstance::LetAbilitiesRespond() {
    if (_stateData && std::exchange(_stateData->AbilitiesWait, false)) publish(IncomeGeneratorActivatedEvent{this});
}

void IncomeGeneratorInstance::Automate(bool forceLastPayout) {
    IncomeGeneratorData& data = Data("Automate");
    data.AssignedWorkerId = 1;
    if (forceLastPayout) data.LastPayoutTicks = _timeService->NowTicks();
    publish(SaveGameEvent{.Source = "Automate"});
    SetGeneratorState(States::Automated, true);
    publish(IncomeGeneratorAutomatedEvent{this});
}
