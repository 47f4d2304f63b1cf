#include "core/save/CurrencyMessages.h"
#include "engine/base/need.h"
#include "engine/base/task.h"
#include "engine/scene/prefab.h"
#include "level/api/ActivationMessages.h"
#include "level/api/ActivationViews.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/PickupMessages.h"
#include "level/gates/GateController.h"
#include "level/gates/GateInstance.h"
#include "level/ui/GateTexts.h"
#include "level/ui/views/FloatingView.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "ui/tweening/TweenAnimator.h"

namespace {
// Floating markers above buildings and gates. Tapping a marker opens the popup that activates the building or gate, or
// that explains why this is not possible yet.

// Base class of the markers above buildings and gates whose obstacle has been broken.
class BaseActivateUI : public ToggleableView<IActivatableView> {
public:
    void SetIdPos(GridVector idPos) override { _idPos = idPos; }
    void Btn_Activate();

protected:
    GridVector _idPos;
};

class WS_FactoryActivateUI : public BaseActivateUI {
public:
    void ShowPopup() override;
};

// Base class of the markers above gates. Shows a key if the gate can be opened, and otherwise a lock.
class BaseGateActivateUI : public BaseActivateUI {
public:
    void Awake() override;
    void SetIsVisible(bool isVisible) override;

protected:
    void Refresh();
    virtual void ShowState();  // Called only while the view is shown.

    Ref<SceneObject> _key, _lock;
};

class WS_CheckpointActivateUI : public BaseGateActivateUI {
public:
    void ShowPopup() override;
};

// The marker above the final gate. Shows a text instead of the button if the player needs more flags, or if there is no
// next level.
class WS_EndLevelActivateUI : public BaseGateActivateUI {
public:
    void Awake() override;
    void ShowPopup() override;

protected:
    void ShowState() override;
    Task<> RefreshOnceItLiesThere();

    Ref<SceneObject> _activateButton, _deactivateButton;
    Ref<UILocLabelTextMesh> _endText;
};

// The marker above a building or gate that is still covered by an obstacle. The prefab sets which popup it opens.
class WsInactiveActivatorUI : public ToggleableView<IInactiveActivatorView> {
public:
    void SetIdPos(GridVector idPos) override { _idPos = idPos; }
    void ShowPopup() override;
    void Btn_ShowActivatePopup();

protected:
    bool showFactoryPopup = false, showCheckpointPopup = false, showEndlevelPopup = false;

private:
    GridVector _idPos;
};
}  // namespace

CONTENT(WS_FactoryActivateUI, ACTION(Btn_Activate))
CONTENT(WS_CheckpointActivateUI, _key, _lock, ACTION(Btn_Activate))
CONTENT(WS_EndLevelActivateUI, _key, _lock, _activateButton, _deactivateButton, _endText, ACTION(Btn_Activate))
CONTENT(WsInactiveActivatorUI, showFactoryPopup, showCheckpointPopup, showEndlevelPopup, ACTION(Btn_ShowActivatePopup))

void BaseActivateUI::Btn_Activate() {
    if (InputService::CanTap()) ShowPopup();
}

void WS_FactoryActivateUI::ShowPopup() { publish(UIShowFactoryActivatePopupEvent{_idPos}); }

static std::string CardOf(const GateController& gates, GridVector pos) {
    const GateInstance* gate = gates.TryGetGate(pos);
    return gate ? gate->LevelData().ForceUnlockCardID : "";
}

void BaseGateActivateUI::Awake() {
    on([this](const IncomeGeneratorLoadedEvent&) { Refresh(); });
    on([this](const IncomeGeneratorUnlockedEvent&) { Refresh(); });
}

void BaseGateActivateUI::SetIsVisible(bool isVisible) {
    BaseActivateUI::SetIsVisible(isVisible);
    Refresh();
}

void BaseGateActivateUI::Refresh() {
    if (object().active()) ShowState();
}

void BaseGateActivateUI::ShowState() {
    const bool canOpen = object().scope().get<GateController>().CanOpenGate(_idPos);
    _key->setActive(canOpen);
    _lock->setActive(!canOpen);
}

void WS_CheckpointActivateUI::ShowPopup() {
    const auto& gates = object().scope().get<GateController>();
    publish(UIShowCheckpointActivatePopupEvent{
        .IdPos = _idPos, .CanOpen = gates.CanOpenGate(_idPos), .ManualCardUnlocked = CardOf(gates, _idPos)});
}

void WS_EndLevelActivateUI::Awake() {
    BaseGateActivateUI::Awake();
    on([this](const GrantCurrencyEvent& grant) {
        if (grant.Type == CurrencyTypes::Flag) Refresh();
    });
    on([this](const SpawnLevelCurrencyEvent& pickup) {
        if (pickup.CurrencyType == CurrencyTypes::Flag) run(RefreshOnceItLiesThere());
    });
}

Task<> WS_EndLevelActivateUI::RefreshOnceItLiesThere() {
    co_await endOfFrame();
    Refresh();
}

void WS_EndLevelActivateUI::ShowState() {
    BaseGateActivateUI::ShowState();
    const GateNeed need = object().scope().get<GateController>().WhatIsMissing(_idPos);
    const bool leadsNowhere = need.What == GateNeed::Flags || need.What == GateNeed::NextLevel;
    _activateButton->setActive(!leadsNowhere);
    _deactivateButton->setActive(leadsNowhere);
    if (leadsNowhere) _endText->Set(TextOf(need));
}

void WS_EndLevelActivateUI::ShowPopup() {
    // If there is no next level, or the player needs more flags, the button only shakes.
    if (_deactivateButton->active()) return need(_deactivateButton->get<TweenAnimator>()).Play();
    publish(UIShowEndLevelActivatePopupEvent{_idPos, object().scope().get<GateController>().CanOpenGate(_idPos)});
}

void WsInactiveActivatorUI::Btn_ShowActivatePopup() {
    if (InputService::CanTap()) ShowPopup();
}

void WsInactiveActivatorUI::ShowPopup() {
    if (showFactoryPopup) {
        publish(UIShowFactoryActivatePopupEvent{_idPos});
    } else if (showCheckpointPopup) {
        publish(UIShowCheckpointActivatePopupEvent{
            .IdPos = _idPos, .ManualCardUnlocked = CardOf(object().scope().get<GateController>(), _idPos)});
    } else if (showEndlevelPopup) {
        publish(UIShowEndLevelActivatePopupEvent{.IdPos = _idPos, .CanOpen = false});
    }
}
