#pragma once
#include "ui/popups/QuittingPopup.h"

struct InternetNotReachableEvent;
struct SlowInternetEvent;
struct UIShowErrorPopupEvent;
struct UIShowTryAgainPopupEvent;
class UILocLabelTextMesh;

// Tells the player why the game cannot go on.
class ErrorPopup : public QuittingPopup {
public:
    void OnShowPopup(const UIShowErrorPopupEvent&) { ShowLook(_errorPopup); }
    void OnShowPopup(const InternetNotReachableEvent&) { ShowLook(_noInternetPopup); }
    void OnShowPopup(const SlowInternetEvent&) { ShowLook(_slowInternetPopup); }

protected:
    Ref<SceneObject> _errorPopup, _noInternetPopup, _slowInternetPopup;  // one of them is seen

private:
    void ShowLook(const Ref<SceneObject>& look);
};

// The same for what may have gone at the next try; whoever has shown it waits until it is closed.
class TryAgainPopup : public QuittingPopup {
public:
    void OnShowPopup(const UIShowTryAgainPopupEvent& message);

protected:
    Ref<UILocLabelTextMesh> _reason;
};
