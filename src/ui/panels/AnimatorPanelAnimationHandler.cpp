#include "ui/panels/AnimatorPanelAnimationHandler.h"

#include "engine/animation/animator.h"
#include "engine/animation/state_machine.h"

void AnimatorPanelAnimationHandler::Awake() {
    _panelAnimator = object().get<Animator>();
    on(_panelAnimator->onClipEnded, [this] { _isTurning = false; });
}

void AnimatorPanelAnimationHandler::Turn(bool on) {
    _panelAnimator->setBool("Enabled", on);
    _isTurning = _panelAnimator->states();
}

bool AnimatorPanelAnimationHandler::IsTurning() const { return _isTurning && _panelAnimator->running(); }
