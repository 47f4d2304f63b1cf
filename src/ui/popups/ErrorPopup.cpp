#include "ui/popups/ErrorPopup.h"

#include "core/util/NetworkCheck.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/OpenedBy.h"

CONTENT(ErrorPopup, BASE(PopupWithQuitButton), _errorPopup, _noInternetPopup, _slowInternetPopup)
OPENED_BY(ErrorPopup, POPUP_ERROR, UIShowErrorPopupEvent, InternetNotReachableEvent, SlowInternetEvent)

CONTENT(TryAgainPopup, BASE(PopupWithQuitButton), _reason)
OPENED_BY(TryAgainPopup, POPUP_TRY_AGAIN, UIShowTryAgainPopupEvent)

void TryAgainPopup::OnShowPopup(const UIShowTryAgainPopupEvent& message) {
    _reason->Set({LocID(message.Reason)});
    ShowPopup();
}

void ErrorPopup::ShowLook(const Ref<SceneObject>& look) {
    for (const Ref<SceneObject>& each : {_errorPopup, _noInternetPopup, _slowInternetPopup}) {
        if (each) each->setActive(each == look);
    }
    ShowPopup();
}
