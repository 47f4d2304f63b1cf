#include "ui/panels/UIPanelTweenAnimator.h"

CONTENT(UIPanelTweenAnimator, "onOpen", _onOpen, "onClose", _onClose, "onIdle", _onIdle)

void UIPanelTweenAnimator::Awake() {
    on(_onOpen.OnComplete, [this] { _onIdle.Play(); });
}

void UIPanelTweenAnimator::TurnOn() {
    StopAllTweens();
    _onOpen.Play();
}

void UIPanelTweenAnimator::TurnOff() {
    StopAllTweens();
    _onClose.Play();
}

void UIPanelTweenAnimator::StopAllTweens() {
    for (TweenPlayer* tween : {&_onClose, &_onOpen, &_onIdle}) tween->Stop();
}
