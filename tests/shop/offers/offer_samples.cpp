#include "collections/api/MetaWumbleRewards.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "hud/api/HudPanelIds.h"
#include "offers.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPData.h"
#include "support/gallery.h"

using namespace TollmarkPanelIds;

// By default, test players have already turned down the starter offer and the one-time popup, and have seen this week's
// popup.
static const PlayerShare usedOffersShare([](AccountData& account, int level) {
    auto& finished = account.MainCampaignData->CampaignOffersData->AllFinishedCampaignOffers;
    if (level > levelOfOffer("TeaParty")) finished.push_back("TeaParty");
    if (level > 1) finished.push_back("SweetSurprise");
});
static const PlayerShare seenOffersShare([](Driver& game, int) {
    if (const SharedOffer weekly = offersOf(game).AllActiveOffers.Find(OfferTypes::WeeklyOffers))
        weekly->SaveData->HasShownOfferPopup = true;
});

void hasSeenNoOffers(AccountData& account) { account.MainCampaignData->CampaignOffersData.reset(); }

static GallerySample::Description offerSample(const char* id, int level = 6) {
    return {.panel = POPUP_Offer_Info, .state = id, .player = {.level = level}, .show = [id](Driver& game) {
                OffersService& offers = offersOf(game);
                offers.RemoveOfferByIDAndAllowToReactivate(id, OfferTypes::SpecialOffers);
                offers.AddManualOffer(*OfferData::Find(id), true, 23 * 60 + 40);
                publish(UIShowOfferPopupEvent{id});
            }};
}
static const GallerySample starterOfferSample(offerSample("TeaParty")), cardOfferSample(offerSample("LunchBreak")),
    fourRewardsOfferSample(offerSample("TuckBox")), oneRewardOfferSample(offerSample("PrizeBooth")),
    twoRewardsOfferSample(offerSample("MidnightFeast")), webOfferSample(offerSample("ParcelPost", 10)),
    eventOfferSample(offerSample("SecondWind")), lastEventOfferSample(offerSample("FinalSprint")),
    afterEventOfferSample(offerSample("Souvenirs"));

// No offer of the main campaign contains a Wumble or a worker, so this sample changes one.
static const GallerySample livingOfferSample(
    {.panel = POPUP_Offer_Info, .state = "WumbleAndWorker", .player = {.level = 6}, .show = [](Driver& game) {
         Asset<IAPData>("GameData/shop/offers/products/MidnightFeastBundle")->AllRewards = {
             RewardHolder(std::make_shared<RewardSpecificMetaWumble>(ElementId(1501), 5)),
             RewardHolder(std::make_shared<RewardWorker>(1))};
         offerSample("MidnightFeast").show(game);
     }});

static const GallerySample oneTimeOfferSample({.panel = POPUP_Offer_Info,
                                               .state = "Leaving",
                                               .player = {.level = 5, .save = hasSeenNoOffers},
                                               .show = [](Driver& game) { game.tap(POPUP_Offer_Info, "Later"); }});

static const GallerySample chainOfferSample({.panel = POPUP_CHAIN_OFFERS,
                                             .player = {.level = 7, .date = chainDay()},
                                             .show = [](Driver& game) { game.tap(HUD, "ChainOfferButton"); }});

static const GallerySample verticalChainOfferSample({.panel = POPUP_CHAIN_OFFERS_VERTICAL,
                                                     .player = {.level = 7, .date = verticalChainDay()},
                                                     .show = [](Driver& game) {
                                                         game.tap(HUD, "ChainOfferButton");
                                                         game.tap(POPUP_CHAIN_OFFERS_VERTICAL,
                                                                  "Slot3/Step/Body/Buttons/Buy/Other");
                                                     }});

static const GallerySample tieredOfferSample({.panel = POPUP_TIERED_OFFERS,
                                              .player = {.level = 7, .date = tiersDay()},
                                              .show = [](Driver& game) { game.tap(HUD, "TieredOfferButton"); }});

static const GallerySample purchaseConfirmationSample(
    {.panel = POPUP_PurchaseConfirmation, .show = [](Driver&) {
         publish(
             UIShowPurchaseConfirmationPopupEvent{{},
                                                  "<sprite name=gem> 150",
                                                  LocID("Offer_PicnicTrail"),
                                                  1,
                                                  1,
                                                  Asset<IAPData>("GameData/shop/offers/products/PicnicTrail3").get()});
     }});
