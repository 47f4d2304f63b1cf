#include "ui/tweening/TweenAnimator.h"

CONTENT(TweenAnimator, "tween", _tween, "autoPlay", _autoPlay)

void TweenAnimator::Play() {
    // Restore the original state first. Otherwise, the object would drift away if its animation is interrupted
    // repeatedly.
    if (IsAnimating()) Reset();
    _tween.Play();
}

void TweenAnimator::PlayWithDelay(float seconds) {
    _tween.SetDelay(seconds);
    Play();
}

void TweenAnimator::OnEnable() {
    if (_autoPlay) Play();
}

void TweenAnimator::OnDisable() {
    Stop();
    Reset();
}
