#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/ActivationViews.h"
#include "level/api/IHitable.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/buildings/IIncomeGeneratorView.h"
#include "presentation/worldui/CreateWorldUITracker.h"

class ConfigService;
class DynamicMonoManager;
class IncomeGeneratorVisualStates;

// Shows a building that earns: its look, and the view that floats over it in each state.
class IncomeGeneratorModel : public Component, public IHitable, public IActivatableModel {
public:
    void SpawnVisualElement(IncomeGeneratorInstance& generator, const std::string& visualAddress);
    void SetUiState(IncomeGeneratorStates state, bool playTransition, bool unlocked);
    IIncomeGeneratorView* IncomeGeneratorUi() const { return _incomeView.get(); }
    IActivatableView* ActivateUi() const { return _activateView.get(); }
    IInactiveActivatorView* InActiveGeneratorUi() const { return _inactiveView.get(); }
    DynamicMonoManager* VisualModel() const { return _visualModel.get(); }
    Vec3 GetJubblePosition() const;  // Returns the place of the sweet that the building displays.
    void OnHit() override;
    void PressFloatingView() override;
    bool AnswersTouch() const override { return true; }

protected:
    Ref<CreateWorldUITracker> incomeGeneratorUITracker, inactiveActivatorUITracker, factoryActivatorUITracker;

private:
    Task<> Change();

    Inject<ConfigService> _configService;
    IncomeGeneratorStates _state = IncomeGeneratorStates::Locked;
    Task<> _change;
    GridVector _idPos;
    Ref<DynamicMonoManager> _visualModel;
    Ref<IncomeGeneratorVisualStates> _visualStates;
    Ref<IIncomeGeneratorView> _incomeView;
    Ref<IActivatableView> _activateView;
    Ref<IInactiveActivatorView> _inactiveView;
};
