#include "level/buildings/IncomeGeneratorModel.h"

#include "core/config/ConfigService.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/buildings/IncomeGeneratorVisualStates.h"
#include "level/buildings/IncomeResourceCollectorVisual.h"
#include "level/buildings/IncomeResourceVisuals.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/effects/dress/FlashMaterialTrigger.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/api/PanelMessages.h"

CONTENT(IncomeGeneratorModel, incomeGeneratorUITracker, inactiveActivatorUITracker, factoryActivatorUITracker)

using States = IncomeGeneratorStates;

void IncomeGeneratorModel::SpawnVisualElement(IncomeGeneratorInstance& generator, const std::string& visualAddress) {
    _idPos = generator.LevelData().IdPos;
    if (auto* views = object().scope().find<WorldUITrackingFactory>()) {
        // The starter building moves along with the base.
        const TrackedState tracked = generator.IsStarterBuilding ? TrackedState::NonStatic : TrackedState::Static;
        const auto create = [&]<class View>(Ref<View>& view, const Ref<CreateWorldUITracker>& tracker) {
            if (tracker) view = views->CreateWorldUITracking<View>(tracker.get(), tracked);
            if (view) view->SetIdPos(_idPos);
        };
        create(_incomeView, incomeGeneratorUITracker);
        create(_activateView, factoryActivatorUITracker);
        create(_inactiveView, inactiveActivatorUITracker);
    }
    if (_incomeView) generator.Connect(*_incomeView);
    // Not injected, because the starter building is in the scene before the level's services exist.
    auto& objects = object().scope().get<LevelObjectFactory>();
    _visualModel = objects.SpawnVisualElement(object(), visualAddress);
    if (!_visualModel) return;
    if (auto* conveyor = _visualModel->GetReference<IncomeResourceCollectorVisual>()) conveyor->Init(generator);
    _visualStates = _visualModel->GetReference<IncomeGeneratorVisualStates>();
    if (!_visualStates) return;
    const auto& allSweets = _configService->GetGlobalConfig<IncomeResourceVisuals>();
    if (const auto* sweets = allSweets.GetResourceVisualsInfo(generator.Settings.ResourceType))
        _visualStates->SetJubble(*sweets);
}

Vec3 IncomeGeneratorModel::GetJubblePosition() const {
    return _visualStates ? _visualStates->GetJubblePosition() : object().position();
}

void IncomeGeneratorModel::SetUiState(States state, bool playTransition, bool unlocked) {
    _state = state;
    if (playTransition) {
        _change = Change();
    } else if (_visualStates && !_change.running()) {
        _visualStates->SetVisualState(state, false, _idPos);
    }
    if (_inactiveView) _inactiveView->SetVisible(unlocked && state == States::Locked);
    if (_activateView) _activateView->SetVisible(unlocked && state == States::Available);
    if (_incomeView) _incomeView->SetVisible(unlocked && state >= States::Active);
}

// Waits until the level is visible before showing the new state, because a popup may still cover it.
Task<> IncomeGeneratorModel::Change() {
    co_await TollmarkUIPanelService::WaitUntilLevelIsSeen(object().scope());
    if (!_visualStates) co_return;
    _visualStates->SetVisualState(_state, true, _idPos);
    OnHit();  // makes the building wobble
}

void IncomeGeneratorModel::OnHit() {
    auto* flash = _visualModel ? _visualModel->GetReference<FlashMaterialTrigger>() : nullptr;
    if (flash) flash->TriggerFlash(_configService->GetGlobalConfig<LevelGridSettings>().FactoryTweenData);
}

void IncomeGeneratorModel::PressFloatingView() {
    Press(_activateView);
    Press(_inactiveView);
    if (_state < States::Active || !_visualModel) return;
    punchScale(*this, _visualModel->object(), {.by = {0.12f, -0.12f, 0.12f}, .seconds = 0.4});
    publish(UIAudioTapEvent());
}
