#pragma once
#include "ui/panels/OpenedBy.h"
#include "ui/popups/QuittingPopup.h"

struct InternetNotReachableEvent;
struct SlowInternetEvent;
struct UIShowErrorPopupEvent;

// Tells the player why the game cannot go on.
class ErrorPopup : public QuittingPopup,
                   public OpenedBy<UIShowErrorPopupEvent>,
                   public OpenedBy<InternetNotReachableEvent>,
                   public OpenedBy<SlowInternetEvent> {
public:
    void OnShowPopup(const UIShowErrorPopupEvent&) override { ShowLook(_errorPopup); }
    void OnShowPopup(const InternetNotReachableEvent&) override { ShowLook(_noInternetPopup); }
    void OnShowPopup(const SlowInternetEvent&) override { ShowLook(_slowInternetPopup); }

protected:
    Ref<SceneObject> _errorPopup, _noInternetPopup, _slowInternetPopup;  // one of them is seen

private:
    void ShowLook(const Ref<SceneObject>& look);
};
