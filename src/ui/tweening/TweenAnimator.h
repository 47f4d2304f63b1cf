#pragma once
#include "ui/tweening/TweenPlayer.h"

// Plays an animation on its object when Play is called and, with `_autoPlay`, whenever the object is enabled.
class TweenAnimator : public Component {
public:
    void Play();
    void PlayWithDelay(float seconds);  // later calls to Play keep this delay
    void Stop() { _tween.Stop(); }
    void Reset() { _tween.Reset(); }
    bool IsAnimating() const { return _tween.IsAnimating(); }
    Event<>& OnComplete() { return _tween.OnComplete; }

protected:
    void OnEnable() override;
    void OnDisable() override;

    TweenPlayer _tween{*this};
    bool _autoPlay = true;
};
