#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/offers/BaseOfferPopup.h"
#include "shop/ui/offers/OfferPriceButton.h"
#include "shop/ui/offers/OfferRewardViews.h"
#include "ui/panels/OpenedBy.h"

namespace {
struct TieredOfferElement {
    Ref<OfferRewardsView> rewards;
    Ref<OfferPriceButton> buyButton;
    FIELDS(rewards, buyButton)
};

// Shows the tiers of an offer side by side, and closes once one of them is bought.
class TieredOfferPopup : public SubOffersPopup {
public:
    void OnShowPopup(const UIShowTieredOfferPopupEvent& message) {
        const SharedOffer offer = FindOffer(OfferTypes::TieredOffer);
        if (!offer) return;
        ShowHeading(*offer, message.OverrideTitleLocID, message.OverrideSubTitleLocID);
        for (size_t i = 0; i < _allTieredOfferGroups.size(); ++i) {
            const IAPData& product = offer->SubOffer(int(i));
            const bool isGiven = product.OfferPurchaseType == OfferPurchaseTypes::Free ||
                                 product.OfferPurchaseType == OfferPurchaseTypes::AdWatch;
            if (isGiven) logError("Not Supported Purchase type for tiered offers");
            const TieredOfferElement& tier = _allTieredOfferGroups[i];
            tier.buyButton->object().setActive(!isGiven);
            tier.buyButton->Show(product);
            tier.rewards->Show(product.AllRewards, offer->OfferID());
        }
        ShowPopupOf(offer);
    }

    void UI_PurchaseOffer(int tier) { Buy(tier, _allTieredOfferGroups.at(size_t(tier)).buyButton->PriceText()); }

protected:
    void OnPurchasedOffer() override { publish(UITieredOfferClaimedEvent()); }
    void AfterRewards() override { UI_ClosePopup_Cancel(); }

    std::vector<TieredOfferElement> _allTieredOfferGroups;
};
}  // namespace

CONTENT(TieredOfferPopup, BASE(SubOffersPopup), _allTieredOfferGroups, ACTION(UI_PurchaseOffer))
OPENED_BY(TieredOfferPopup, POPUP_TIERED_OFFERS, UIShowTieredOfferPopupEvent)
