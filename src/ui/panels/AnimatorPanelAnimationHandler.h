#pragma once
#include "engine/scene/scene.h"
#include "ui/panels/IPanelAnimationHandler.h"

class Animator;

// Moves a panel with the Animator beside it, whose parameter "Enabled" says whether the panel is shown. A move is over
// when the next clip ends.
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
