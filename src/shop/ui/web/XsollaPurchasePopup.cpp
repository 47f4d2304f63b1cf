#include <utility>

#include "core/application/FromLevel.h"
#include "engine/scene/template.h"
#include "rewards/api/RewardScreenMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/OffersService.h"
#include "shop/web/XsollaService.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Hands over what was bought in the web shop. It waits its turn behind other popups.
class XsollaPurchasePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowXsollaPurchasePopupEvent&) {
        if (std::exchange(_popupActive, true)) return;
        // That is also called when another popup throws it out of the queue. It does not wait for an offer's popup,
        // which is where the player may have bought it.
        ShowPopup({.OnClosed = callback([this](const std::string&) { _popupActive = false; }),
                   .ClearQueue = _offersService && _offersService->AreHeld()});
    }

    void ClaimXsollaPurchases() {
        if (!IsShown()) return;
        const RewardResultsList results =
            _xsollaService ? _xsollaService->ClaimAnyPendingPurchases() : RewardResultsList();
        UI_ClosePopup_Cancel();
        if (!results.empty()) publish(UIShowMultiRewardPopupEvent{.AllResults = results, .ForceMainGame = true});
    }

private:
    FromLevel<OffersService> _offersService;
    FromLevel<XsollaService> _xsollaService;
    bool _popupActive = false;  // shown, or waiting to be
};
}  // namespace

CONTENT(XsollaPurchasePopup, BASE(UIPanel_Popup), ACTION(ClaimXsollaPurchases))
OPENED_BY(XsollaPurchasePopup, POPUP_XSOLLAPURCHASE, UIShowXsollaPurchasePopupEvent)
