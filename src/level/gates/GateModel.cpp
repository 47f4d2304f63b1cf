#include "level/gates/GateModel.h"

#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "level/api/ObstacleGridObject.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/effects/dress/FlashMaterialTrigger.h"
#include "presentation/visuals/VisualShadowCard.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(GateModel, activatorUITracker, inactiveActivatorUITracker)

void GateModel::Init(const GateGridObject& gate, const std::string& visualAddress) {
    _isFinalGate = gate.IsFinalGate;
    if (visualAddress.empty()) return;
    CreateViews(gate.IdPos);
    _visualModel = _levelObjectFactory->SpawnVisualElement(object(), visualAddress);
    if (_visualModel) {
        _gateVisualStates = _visualModel->GetReference<GateVisualStates>();
        _flashMaterialTrigger = _visualModel->GetReference<FlashMaterialTrigger>();
    }
    // Move the shadow out of the part that flashes and wobbles when the gate is hit.
    if (_flashMaterialTrigger) _visualShadowCard = _flashMaterialTrigger->object().getBelow<VisualShadowCard>();
    if (_visualShadowCard) _visualShadowCard->object().setParent(_flashMaterialTrigger->object().parent());
    SetUiState(GateStates::Locked, false);
    if (_isFinalGate) on([this](const ReturnedFromCelebrationEvent&) { ShowLook(false); });
}

void GateModel::CreateViews(GridVector idPos) {
    auto* views = object().scope().find<WorldUITrackingFactory>();
    if (!views) return;
    const auto create = [&]<class View>(Ref<View>& view, const Ref<CreateWorldUITracker>& tracker) {
        if (tracker) view = views->CreateWorldUITracking<View>(tracker.get(), TrackedState::Static);
        if (view) view->SetIdPos(idPos);
    };
    create(_activateView, activatorUITracker);
    create(_inactiveView, inactiveActivatorUITracker);
}

void GateModel::SetUiState(GateStates state, bool playTransition) {
    _state = state;
    if (playTransition) {
        _change = Change();
    } else if (!_change.running()) {
        ShowLook(false);
    }
    if (_activateView) _activateView->SetVisible(state == GateStates::Available);
    if (_inactiveView) _inactiveView->SetVisible(state == GateStates::Locked);
}

// Waits until the player sees the level before showing the new state, because the popup with the gate's rewards may
// still cover it.
Task<> GateModel::Change() {
    co_await TollmarkUIPanelService::WaitUntilLevelIsSeen(object().scope());
    ShowLook(true);
}

void GateModel::ShowLook(bool playTransition) {
    if (_gateVisualStates) _gateVisualStates->SetVisualState(_state, playTransition);
    if (_visualShadowCard && _flashMaterialTrigger)
        _visualShadowCard->object().setActive(_flashMaterialTrigger->object().activeInHierarchy());
}

void GateModel::TriggerCelebrationParticle() {
    _change.cancel();  // the gate is open now, so cancel any pending change of its visuals
    if (_gateVisualStates) _gateVisualStates->TriggerCelebrationParticle();
}

void GateModel::OnHit() {
    if (!_flashMaterialTrigger) return;
    const auto& settings = _configService->GetGlobalConfig<LevelGridSettings>();
    _flashMaterialTrigger->TriggerFlash(_isFinalGate ? settings.EndGateTweenData : settings.GateTweenData);
}

void GateModel::PressFloatingView() {
    Press(_activateView);
    Press(_inactiveView);
}
