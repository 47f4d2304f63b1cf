#include <optional>
#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/ui/RewardLook.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/OffersService.h"
#include "shop/web/XsollaService.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Shows what the player has bought in the web shop, and grants it when claimed.
class XsollaPurchasePopup : public UIPanel_Popup {
public:
    // Does not wait for an open offer popup to close, because the player may have bought these rewards there.
    std::optional<UIShowXsollaPurchasePopupEvent> OnAsked(const UIShowXsollaPurchasePopupEvent& message) {
        if (std::exchange(_isComing, true)) return {};
        if (!_offersService || !_offersService->AreHeld()) return message;
        ShowRewards(message);
        ShowPopup({.ClearQueue = true});
        return {};
    }
    void OnShowPopup(const UIShowXsollaPurchasePopupEvent& message) {
        ShowRewards(message);
        ShowPopup();
    }

    void ClaimXsollaPurchases() {
        if (!IsShown()) return;
        const RewardResultsList results =
            _xsollaService ? _xsollaService->ClaimAnyPendingPurchases() : RewardResultsList();
        UI_ClosePopup_Cancel();
        if (!results.empty()) publish(UIShowMultiRewardPopupEvent{.AllResults = results, .ForceMainGame = true});
    }

protected:
    void OnHideCalled() override { _isComing = false; }

    Ref<PooledItems> _rewards;

private:
    void ShowRewards(const UIShowXsollaPurchasePopupEvent& parcel) {
        _rewards->Fill(parcel.Rewards, [](RewardTile& tile, const std::shared_ptr<const RewardData>& reward) {
            tile.Show(ScaledLookOf(*reward, ConfigService::DEFAULT_ID));
        });
    }

    InjectFromLevel<OffersService> _offersService;
    InjectFromLevel<XsollaService> _xsollaService;
    bool _isComing = false;  // whether the popup is queued or open
};
}  // namespace

CONTENT(XsollaPurchasePopup, BASE(UIPanel_Popup), _rewards, ACTION(ClaimXsollaPurchases))
OPENED_BY(XsollaPurchasePopup, POPUP_XSOLLAPURCHASE, UIShowXsollaPurchasePopupEvent)
