#include "shop/ui/shopper.h"

#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "hud/api/HudPanelIds.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/staged/IAPStagedOffer.h"

void openShop(Driver& game) {
    game.tap(TollmarkPanelIds::HUD, "Tabs/Shop");
    game.wait(0.6);
}

void setGems(Driver& game, double gems) { game.grant(CurrencyTypes::Gem, gems - game.wallet(CurrencyTypes::Gem)); }

// Makes one attempt to close an offer's popup. One-time offers ask for confirmation, which takes a second call.
static void leaveOffer(Driver& game, PanelID popup) {
    game.sees(popup, "Leave") ? game.tap(popup, "Leave") : game.back();
}
static const WayOut leavingOffer(TollmarkPanelIds::POPUP_Offer_Info,
                                 [](Driver& game) { leaveOffer(game, TollmarkPanelIds::POPUP_Offer_Info); });
static const WayOut leavingAdFreeOffer(TollmarkPanelIds::POPUP_REMOVE_ADS,
                                       [](Driver& game) { leaveOffer(game, TollmarkPanelIds::POPUP_REMOVE_ADS); });

static const PlayerShare adFreeOffersDeclined([](AccountData& account, int) {
    for (const AdFreeOffer& offer : Asset<IAPSettings>("settings/shop/Purchases")->AllAdFreeIAPToShow)
        account.AllAdVarientsShown[offer.OfferData.name()] = offer.LevelsToShow;
    account.IAPData->StagedOfferData->CompletedOffers = {Asset<IAPStagedOffer>("GameData/shop/RemoveAdsStages")->Id};
});

void meetsAdFreeOffers(AccountData& account) {
    account.AllAdVarientsShown.clear();
    account.IAPData->StagedOfferData->CompletedOffers.clear();
}
