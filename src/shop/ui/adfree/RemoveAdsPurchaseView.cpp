#include "shop/ui/adfree/RemoveAdsPurchaseView.h"

#include "core/config/ConfigService.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/StorePrice.h"
#include "shop/ui/adfree/AdFreePerks.h"

CONTENT(RemoveAdsPurchaseView, _costText, _discountDisplay, _exitButtonText, _payoutText, _chestCardUI,
        ACTION(ShowChestProbability))

void RemoveAdsPurchaseView::ShowOffer(const RemoveAdsOfferDetails& offer) {
    _costText->Show(offer.Product->ProductId());
    _discountDisplay.Show(offer.Discount);
    _exitButtonText->Set(LocID(offer.OneTimeOffer ? "Offer_KeepAds_kkzurlq" : "Offer_Later_kfcxsfr"));
    _payoutText->SetSubstituteStrings(
        {std::to_string(SubscriptionPayout(_configService->GetGlobalConfig<IAPSettings>(), 1))});
    _chest = ChestOf(*offer.Product);
    _chestCardUI->object().setActive(_chest);
    if (_chest) _chestCardUI->ShowChestCardContent(_chest->ToOpen(true));  // the chest is for the main game
}

void RemoveAdsPurchaseView::ShowChestProbability() {
    if (_chest) publish(UIShowAllChestProbabilitiesPopupEvent{_chest->ToOpen(true)});
}
