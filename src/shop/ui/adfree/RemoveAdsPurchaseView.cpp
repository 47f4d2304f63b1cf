#include "shop/ui/adfree/RemoveAdsPurchaseView.h"

#include "core/config/ConfigService.h"
#include "core/save/PlayerLevels.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/StorePrice.h"
#include "shop/ui/adfree/AdFreePerks.h"

CONTENT(RemoveAdsPurchaseView, _costText, _discountDisplay, _exitButtonText, _payoutText, _chestCardUI,
        ACTION(ShowChestProbability))

void RemoveAdsPurchaseView::ShowOffer(const RemoveAdsDisplaySettings& offer) {
    _costText->Show(offer.Product->ProductId());
    _discountDisplay.Show(offer.Discount);
    _exitButtonText->Set(LocID(offer.OneTimeOffer ? "Offer_KeepAds_kkzurlq" : "Offer_Later_kfcxsfr"));
    _payoutText->SetSubstituteStrings(
        {std::to_string(SubscriptionPayout(_configService->GetGlobalConfig<IAPSettings>(), 1))});
    const RewardChest* chest = ChestOf(*offer.Product);
    _chestCardUI->object().setActive(chest);
    if (chest) _chestCardUI->ShowChestCardContent(AtHome(chest->ChestType));
}

// It is opened there, wherever it is bought.
ChestOnShow RemoveAdsPurchaseView::AtHome(ChestTypes chest) const {
    return {.ChestType = chest,
            .ForceMainGame = true,
            .ProgressionLevel = _playerLevels->MainGameRewardProgressionLevel(),
            .ConfigID = ConfigService::DEFAULT_ID};
}

void RemoveAdsPurchaseView::ShowChestProbability() {
    publish(UIShowAllChestProbabilitiesPopupEvent{AtHome(ChestTypes::Legendary), {}});
}
