#pragma once
#include "engine/base/scope.h"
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

class WS_CheckpointActivateUI : public BaseActivateUI {
public:
    void ShowPopup() override;
};

// Where the last gate leads nowhere yet, it has no button and says why.
class WS_EndLevelActivateUI : public BaseActivateUI {
public:
    void Awake() override;
    void SetVisible(bool visible) override;
    void ShowPopup() override;

protected:
    Ref<SceneObject> _activateButton, _deactivateButton;
    Ref<UILocLabelTextMesh> _endText;

private:
    void ShowWayOn();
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
