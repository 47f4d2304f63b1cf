#pragma once
#include "engine/base/task.h"
#include "ui/tweening/TweenPlayer.h"

// Shows and hides its object with an animation.
class ShowHideTweenAnimator : public Component {
public:
    void Show();
    void Hide();
    void Show(bool visible) { visible ? Show() : Hide(); }
    // Like Show and Hide. The tasks end when the animation has finished or is stopped.
    Task<> ShowAsync();
    Task<> HideAsync();

protected:
    void Awake() override;
    void OnEnable() override;

    TweenPlayer _onShow{*this}, _onHide{*this};
    bool _autoPlayOnShow = true;  // whether the animation also plays when the object is activated without Show
    bool _disableObjectAfterOnHideTween = true;
    bool _preventDuplicateCalls = false;  // whether Show does nothing if the object is already visible

private:
    bool _isShowing = false;
};
