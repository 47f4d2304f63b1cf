#include "ui/tweening/TweenAnimator.h"

CONTENT(TweenAnimator, "tween", _tween, "autoPlay", _autoPlay)

void TweenAnimator::Play() {
    // Begins where the object rests. Otherwise an animation that is interrupted again and again would make the object
    // drift away.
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
