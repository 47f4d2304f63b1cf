#include "account/PageSettings.h"
#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "core/util/OpenURL.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/popups/PopupWithQuitButton.h"

namespace {
// Tells the player that this build is too old. The popup cannot be closed; its only button opens the store.
class ForceUpdatePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowForceUpdatePopupEvent&) { ShowPopup(); }
    void UI_GoToStore() { OpenURL(_pages->Store); }

private:
    Asset<PageSettings> _pages{PageSettings::Address};
};

// Tells the player why the game must be restarted.
class ForceReOpenAppPopup : public PopupWithQuitButton {
public:
    void OnShowPopup(const UIShowForceReopenAppPopupEvent& message) {
        _reason->Set({LocID(message.Reason)});
        ShowPopup();
    }

protected:
    Ref<UILocLabelTextMesh> _reason;
};

// Blocks the screen while the game waits for the store or the backend.
class IAPPurchaseInProgressPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowIAPPurchaseInProgressPopupEvent&) { ShowPopup(); }

protected:
    void OnInit() override {
        on([this](const UIHideIAPPurchaseInProgressPopupEvent&) { UI_ClosePopup_Cancel(); });
    }
};
}  // namespace

CONTENT(ForceUpdatePopup, BASE(UIPanel_Popup), ACTION(UI_GoToStore))
OPENED_BY(ForceUpdatePopup, POPUP_FORCE_UPDATE, UIShowForceUpdatePopupEvent)
CONTENT(ForceReOpenAppPopup, BASE(PopupWithQuitButton), _reason)
OPENED_BY(ForceReOpenAppPopup, POPUP_FORCE_ReOpen, UIShowForceReopenAppPopupEvent)
CONTENT(IAPPurchaseInProgressPopup, BASE(UIPanel_Popup))
OPENED_BY(IAPPurchaseInProgressPopup, POPUP_IAPPURCHASE_PROGRESS, UIShowIAPPurchaseInProgressPopupEvent)
