#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/InjectFromLevel.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/web/XsollaService.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Reminds the player of the web shop, and has a button that opens its section.
class XsollaOfferPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowXsollaOfferPopupEvent&) {
        _opened = false;
        ShowPopup();
    }

    void GoToXsollaSection() {
        _opened = true;
        publish(UIShowShopEvent{.group = ShopGroups::XsollaGems});  // this also hides all popups
    }

protected:
    void OnSeen() override {
        if (_webShop) _webShop->ResetXsollaPopups();
    }
    void OnHideCalled() override {
        Json parameters = Json::object();
        parameters.set("PopUpEngagement", _opened ? "Opened" : "CLOSED");
        publish(ClaimAnalyticEvent{.ClaimSource = "XsollaPopup", .ClaimSourceParameters = parameters});
    }

private:
    InjectFromLevel<XsollaService> _webShop;
    bool _opened = false;
};
}  // namespace

CONTENT(XsollaOfferPopup, BASE(UIPanel_Popup), ACTION(GoToXsollaSection))
OPENED_BY(XsollaOfferPopup, POPUP_XSOLLAOFFER, UIShowXsollaOfferPopupEvent)
