#include "ui/tweening/TweenAnimator.h"

CONTENT(TweenAnimator, "tween", _tween, "autoPlay", _autoPlay)

void TweenAnimator::Play() {
    // From where it rests: one that is interrupted again and again would else drift away.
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
