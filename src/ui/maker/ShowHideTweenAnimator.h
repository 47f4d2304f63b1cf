#pragma once
#include "engine/base/task.h"
#include "ui/tweening/TweenPlayer.h"

// Shows and hides its object with an animation.
class ShowHideTweenAnimator : public Component {
public:
    void Show();
    void Hide();
    void Show(bool visible) { visible ? Show() : Hide(); }
    // ShowAsync and HideAsync do the same as Show and Hide. Their tasks end when the animation is over, or when another
    // one replaces it.
    Task<> ShowAsync();
    Task<> HideAsync();

protected:
    void Awake() override;
    void OnEnable() override;

    TweenPlayer _onShow{*this}, _onHide{*this};
    bool _autoPlayOnShow = true;  // whether the animation also plays when the object is switched on without Show
    bool _disableObjectAfterOnHideTween = true;
    bool _preventDuplicateCalls = false;  // whether Show does nothing while the object is shown already

private:
    bool _isShowing = false;
};
