#pragma once
#include "engine/scene/scene.h"
#include "ui/panels/IPanelAnimationHandler.h"

class Animator;

// Plays a panel's opening and closing animations by setting the parameter "Enabled" of the Animator on the same object.
// An animation counts as finished as soon as any clip of the Animator ends or loops.
class AnimatorPanelAnimationHandler : public Component, public IPanelAnimationHandler {
public:
    void TurnOn() override { Turn(true); }
    void TurnOff() override { Turn(false); }
    bool IsTurning() const override;

protected:
    void Awake() override;

private:
    void Turn(bool on);
    Ref<Animator> _panelAnimator;
    bool _isTurning = false;
};
