#include "engine/scene/prefab.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Tells the player that the store has not responded yet, and that a paid product will be delivered automatically.
class PurchaseLatePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowPurchaseLatePopupEvent&) { ShowPopup(); }
};
}  // namespace

CONTENT(PurchaseLatePopup, BASE(UIPanel_Popup))
OPENED_BY(PurchaseLatePopup, POPUP_PURCHASE_LATE, UIShowPurchaseLatePopupEvent)
