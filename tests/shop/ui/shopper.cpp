#include "shop/ui/shopper.h"

#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "shop/staged/IAPStagedOffer.h"

void openShop(Driver& game) {
    game.tap(TollmarkPanelIds::HUD, "Tabs/Shop");
    game.wait(0.6);
}

void setGems(Driver& game, double gems) { game.grant(CurrencyTypes::Gem, gems - game.wallet(CurrencyTypes::Gem)); }

static const PlayerShare adFreeOffersDeclined([](AccountData& account, int) {
    for (const AdFreeOffer& offer : Asset<IAPSettings>("settings/shop/Purchases")->AllAdFreeIAPToShow)
        account.AllAdVarientsShown[offer.OfferData.name()] = offer.LevelsToShow;
    account.IAPData->StagedOfferData->CompletedOffers = {Asset<IAPStagedOffer>("shop/RemoveAdsStages")->Id};
});

void meetsAdFreeOffers(AccountData& account) {
    account.AllAdVarientsShown.clear();
    account.IAPData->StagedOfferData->CompletedOffers.clear();
}
