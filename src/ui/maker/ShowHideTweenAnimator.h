#pragma once
#include "engine/base/task.h"
#include "ui/tweening/TweenPlayer.h"

// Lets its object come and go with an animation.
class ShowHideTweenAnimator : public Component {
public:
    void Show();
    void Hide();
    void Show(bool visible) { visible ? Show() : Hide(); }
    // These do the same as Show and Hide. Their tasks end when the animation is over or makes room for another one.
    Task<> ShowAsync();
    Task<> HideAsync();

protected:
    void Awake() override;
    void OnEnable() override;

    TweenPlayer _onShow{*this}, _onHide{*this};
    bool _autoPlayOnShow = true;  // whether the animation also plays when others switch the object on
    bool _disableObjectAfterOnHideTween = true;
    bool _preventDuplicateCalls = false;  // whether Show does nothing while the object is shown already

private:
    bool _isShowing = false;
};
