#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/ActivationViews.h"
#include "level/api/IHitable.h"
#include "level/gates/GateVisualStates.h"

class ConfigService;
class CreateWorldUITracker;
class DynamicMonoManager;
class FlashMaterialTrigger;
class LevelObjectFactory;
class VisualShadowCard;
struct GateGridObject;

// Shows a gate's model, and the floating view for the gate's current state.
class GateModel : public Component, public IHitable, public IActivatableModel {
public:
    void Init(const GateGridObject& gate, const std::string& visualAddress);
    void SetUiState(GateStates state, bool playTransition);
    void TriggerCelebrationParticle();
    void OnHit() override;
    void PressFloatingView() override;
    bool AnswersTouch() const override { return _state != GateStates::Unlocked; }

    IActivatableView* ActivateUi() const { return _activateView.get(); }
    IInactiveActivatorView* InactiveActivateUi() const { return _inactiveView.get(); }

protected:
    Ref<CreateWorldUITracker> activatorUITracker, inactiveActivatorUITracker;

private:
    void CreateViews(GridVector idPos);
    Task<> Change();
    void ShowLook(bool playTransition);

    Inject<ConfigService> _configService;
    Inject<LevelObjectFactory> _levelObjectFactory;
    bool _isFinalGate = false;
    GateStates _state = GateStates::Locked;
    Task<> _change;
    Ref<DynamicMonoManager> _visualModel;
    Ref<GateVisualStates> _gateVisualStates;
    Ref<FlashMaterialTrigger> _flashMaterialTrigger;
    Ref<VisualShadowCard> _visualShadowCard;
    Ref<IActivatableView> _activateView;
    Ref<IInactiveActivatorView> _inactiveView;
};
