#include "ui/ErrorPopup.h"

#include "core/shared/NetworkCheck.h"
#include "engine/platform/events.h"
#include "engine/template.h"
#include "ui/SystemPopupMessages.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(ErrorPopup, errorPopup, noInternetPopup, ACTION(UI_QuitGame))

void ErrorPopup::Awake() {
    on([this](const UIShowErrorPopupEvent&) { ShowOnly(errorPopup); });
    on([this](const InternetNotReachableEvent&) { ShowOnly(noInternetPopup); });
}

void ErrorPopup::ShowOnly(const Ref<SceneObject>& look) {
    for (const Ref<SceneObject>& each : {errorPopup, noInternetPopup}) each->setActive(each == look);
    _panelService->Show(TollmarkPanelIds::POPUP_ERROR);
}

void ErrorPopup::UI_QuitGame() { publish(QuitProgram()); }
