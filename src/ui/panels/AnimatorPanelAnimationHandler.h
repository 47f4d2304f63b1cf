#pragma once
#include "engine/scene/scene.h"
#include "ui/panels/IPanelAnimationHandler.h"

class Animator;

// Moves a panel by the Animator beside it, which shows it while its parameter "Enabled" is true. The first clip that
// ends after a change ends the move.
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
