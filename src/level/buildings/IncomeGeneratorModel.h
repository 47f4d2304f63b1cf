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

// Shows an income building: its model, and the floating view for its current state.
class IncomeGeneratorModel : public Component, public IHitable, public IActivatableModel {
public:
    void SpawnVisualElement(IncomeGeneratorInstance& generator, const std::string& visualAddress);
    void SetUiState(IncomeGeneratorStates state, bool playTransition, bool unlocked);
    IIncomeGeneratorView* IncomeGeneratorUi() const { return _incomeView.get(); }
    IActivatableView* ActivateUi() const { return _activateView.get(); }
    IInactiveActivatorView* InActiveGeneratorUi() const { return _inactiveView.get(); }
    DynamicMonoManager* VisualModel() const { return _visualModel.get(); }
    Vec3 GetJubblePosition() const;  // Returns the position of the sweet displayed on the building.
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
