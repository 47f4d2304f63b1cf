#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/ActivationViews.h"
#include "level/ui/views/FloatingView.h"

class UILocLabelTextMesh;

// The pins that point at buildings and gates. A tap on one opens the popup that activates its thing, or says why that
// cannot be done yet.

// Over a thing that has been dug free.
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

// Over a gate. It wears a lock instead of the key while a building before it is shut.
class BaseGateActivateUI : public BaseActivateUI {
public:
    void Awake() override;
    void SetIsVisible(bool isVisible) override;

protected:
    void Refresh();
    virtual void ShowState();  // only while it is seen

    Ref<SceneObject> _key, _lock;
};

class WS_CheckpointActivateUI : public BaseGateActivateUI {
public:
    void ShowPopup() override;
};

// Where the last gate leads nowhere yet, it has no button and says why.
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

// Over a thing that is still covered. Its template says which kind that is.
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
