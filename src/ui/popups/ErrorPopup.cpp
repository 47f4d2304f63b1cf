#include "ui/popups/ErrorPopup.h"

#include "engine/scene/template.h"

CONTENT(ErrorPopup, BASE(QuittingPopup), _errorPopup, _noInternetPopup, _slowInternetPopup)

void ErrorPopup::ShowLook(const Ref<SceneObject>& look) {
    for (const Ref<SceneObject>& each : {_errorPopup, _noInternetPopup, _slowInternetPopup}) {
        if (each) each->setActive(each == look);
    }
    ShowPopup({.ClearQueue = true});
}
