#include "level/gates/GateInstance.h"

#include <utility>

#include "core/save/SaveMessages.h"
#include "level/api/GateMessages.h"
#include "level/gates/GateModel.h"
#include "presentation/api/CameraMessages.h"

GateInstance::GateInstance(const GateGridObject& levelData, GateModel* model) : _levelData(levelData), _model(model) {}

void GateInstance::SetAvailableForOpeningAttempt(const Callback<>& onActivated, bool playTransition) {
    if (_opened) return;
    _onActivated = onActivated;
    _readyToOpen = true;
    if (_model) _model->SetUiState(GateStates::Available, playTransition);
    if (!playTransition) return;
    publish(CameraShakeEvent{IsFinalGate() ? CameraShakeTypes::FinalGateCleared : CameraShakeTypes::CheckPointCleared});
}

// The final gate keeps its button. If the game is restarted during the celebration, the player needs the button to
// continue.
void GateInstance::ActivateGate(bool playTransition) {
    _opened = true;
    std::exchange(_onActivated, {})();
    if (!_model) return;
    _model->SetUiState(IsFinalGate() ? GateStates::Available : GateStates::Unlocked, playTransition && !IsFinalGate());
}

void GateInstance::OpenGate(bool playTransition) {
    ActivateGate(playTransition);
    publish(GateOpenedEvent{IdPos(), IsFinalGate(), playTransition, ModelWorldPosition()});
    if (playTransition && !IsFinalGate()) publish(MoveAllBoxesToNextCheckPointEvent());
    publish(SaveGameEvent{.HasPlayed = playTransition, .Source = IsFinalGate() ? "FinalGateOpened" : "OpenGate"});
}

void GateInstance::TriggerCelebrationParticle() {
    if (_model) _model->TriggerCelebrationParticle();
}

GateModel* GateInstance::Model() const { return _model.get(); }

Vec3 GateInstance::ModelWorldPosition() const { return _model ? _model->object().position() : Vec3(); }
