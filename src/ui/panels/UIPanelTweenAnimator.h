#pragma once
#include "ui/panels/IPanelAnimationHandler.h"
#include "ui/tweening/TweenPlayer.h"

// Plays the opening and closing animations defined in the panel's prefab.
class UIPanelTweenAnimator : public Component, public IPanelAnimationHandler {
public:
    void TurnOn() override;
    void TurnOff() override;
    bool IsTurning() const override { return _onOpen.IsAnimating() || _onClose.IsAnimating(); }

protected:
    void Awake() override;

    TweenPlayer _onOpen{*this}, _onClose{*this};
    TweenPlayer _onIdle{*this};  // plays between opening and closing

private:
    void StopAllTweens();
};
