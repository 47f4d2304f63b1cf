#pragma once
#include "ui/popups/PopupWithQuitButton.h"

class UILocLabelTextMesh;
struct InternetNotReachableEvent;
struct SlowInternetEvent;
struct UIShowErrorPopupEvent;
struct UIShowTryAgainPopupEvent;

// Tells the player about an error, a missing connection or a slow connection.
class ErrorPopup : public PopupWithQuitButton {
public:
    void OnShowPopup(const UIShowErrorPopupEvent&) { ShowLook(_errorPopup); }
    void OnShowPopup(const InternetNotReachableEvent&) { ShowLook(_noInternetPopup); }
    void OnShowPopup(const SlowInternetEvent&) { ShowLook(_slowInternetPopup); }

protected:
    Ref<SceneObject> _errorPopup, _noInternetPopup, _slowInternetPopup;  // one of these is shown

private:
    void ShowLook(const Ref<SceneObject>& look);
};

// Explains why startup cannot continue, when retrying may help. Closing the popup retries.
class TryAgainPopup : public PopupWithQuitButton {
public:
    void OnShowPopup(const UIShowTryAgainPopupEvent& message);

protected:
    Ref<UILocLabelTextMesh> _reason;
};
