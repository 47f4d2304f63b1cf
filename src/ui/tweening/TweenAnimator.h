#pragma once
#include "ui/tweening/TweenPlayer.h"

// Plays an animation on its object: whenever that is switched on, or when somebody asks for it.
class TweenAnimator : public Component {
public:
    void Play();
    void PlayWithDelay(float seconds);  // the delay stays for later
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
