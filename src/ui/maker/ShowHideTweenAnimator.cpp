#include "ui/maker/ShowHideTweenAnimator.h"

#include "engine/base/scoped_flag.h"

CONTENT(ShowHideTweenAnimator, "onShow", _onShow, "onHide", _onHide, "autoPlayOnShow", _autoPlayOnShow,
        "disableObjectAfterOnHideTween", _disableObjectAfterOnHideTween, "preventDuplicateCalls",
        _preventDuplicateCalls)

void ShowHideTweenAnimator::Awake() {
    on(_onHide.OnComplete, [this] {
        if (_disableObjectAfterOnHideTween) object().setActive(false);
    });
}

void ShowHideTweenAnimator::OnEnable() {
    if (_autoPlayOnShow && !_isShowing) Show();
}

void ShowHideTweenAnimator::Show() {
    if (_preventDuplicateCalls && object().active() && !_onHide.IsAnimating()) return;
    _onHide.Stop();
    {
        const ScopedFlag showing(_isShowing);
        object().setActive(true);
    }
    _onShow.Play();
}

void ShowHideTweenAnimator::Hide() {
    if (!object().activeInHierarchy()) return;
    _onShow.Stop();
    _onHide.Play();
}

Task<> ShowHideTweenAnimator::ShowAsync() {
    Show();
    if (_onShow.IsAnimating()) co_await until([this] { return !_onShow.IsAnimating(); });
}

Task<> ShowHideTweenAnimator::HideAsync() {
    Hide();
    if (_onHide.IsAnimating()) co_await until([this] { return !_onHide.IsAnimating(); });
}
