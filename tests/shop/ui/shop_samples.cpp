/*
 * Declares the shop's gallery samples, each pairing a panel and an optional state label with the
 * player setup and the callback that brings that panel up. Popups that need nothing but a message
 * go through one helper and sit in a table; the others have their own callback, which first
 * changes config, save data or game time. Nothing here reads the sample objects, so their effect
 * comes from being constructed during static initialization. The callbacks run later, against the
 * Driver they are handed.
 */
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/api/RewardData.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/refills/StoreService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/offers/OfferSettings.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"

namespace {
using namespace TollmarkPanelIds;

template <class Message>
GallerySample sampleOf(PanelID panel, const Message& message, const std::string& state = "", int level = 5) {
    // The lambda captures the message by value because the argument is usually a temporary that is
    // gone by the time the callback runs.
    return GallerySample(
        {.panel = panel, .state = state, .player = {.level = level}, .show = [message](Driver&) { publish(message); }});
}

// Where a panel appears more than once, the state label tells the entries apart. Level is 5 unless
// given: a shortfall of 20 gems at level 1 is the ShopLocked case, while 320 at level 5 is
// Bargain.
const GallerySample shopSamples[] = {
    sampleOf(HUD, UIShowShopEvent{ShopGroups::Top}, "ShopTop", 10),
    sampleOf(HUD, UIShowShopEvent{ShopGroups::Chests}, "ShopChests"),
    sampleOf(HUD, UIShowShopEvent{ShopGroups::XsollaGems}, "ShopWeb", 10),
    sampleOf(HUD, UIShowShopEvent{ShopGroups::DareDiri}, "ShopEnd"),
    sampleOf(POPUP_FREE_GEMS, UIShowFreeGemPopupEvent()),
    sampleOf(POPUP_ELIXIR_PURCHASE, UIShowElixirPurchasePopupEvent{.ElixirDataID = "ElixirBottle"}),
    sampleOf(POPUP_ITEM_PURCHASE, UIShowConsumablePurchasePopupEvent{"TimeSkip2h"}),
    sampleOf(POPUP_NOT_ENOUGH_GEMS, UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 320}, "Bargain"),
    sampleOf(POPUP_NOT_ENOUGH_GEMS, UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 20}, "ShopLocked", 1),
    sampleOf(POPUP_NOT_ENOUGH_CONSUMABLES, UIShowNotEnoughConsumablesPopupEvent{41010, 9}),
    sampleOf(POPUP_NOT_ENOUGH_RESOURCES,
             UIShowNotEnoughResourcesPopupEvent{.MissingCardsCount = CardCopies{"FudgeCard", 12},
                                                .MissingCurrencyCount = 1300,
                                                .MissingCurrency = CurrencyTypes::Elixir}),
    sampleOf(POPUP_REMOVE_ADS, UIShowRemoveAdsPopupEvent()),
    sampleOf(POPUP_PURCHASE_LATE, UIShowPurchaseLatePopupEvent()),
    sampleOf(POPUP_XSOLLAOFFER, UIShowXsollaOfferPopupEvent()),
    sampleOf(POPUP_XSOLLAPURCHASE,
             UIShowXsollaPurchasePopupEvent{{std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 3000),
                                             std::make_shared<RewardChest>(ChestTypes::Golden)}}),
};

// Publishes the same 320 gem shortfall at the same level as the Bargain sample, so the emptied
// offer list is what makes the difference. The list has to be cleared before the popup is
// requested.
void lackGemsWithoutBargains(Driver& game) {
    game.service<ConfigService>().NeedDynamicConfig<OfferSettings>().GemBridgeOffers.clear();
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 320});
}
const GallerySample gemPacks({.panel = POPUP_NOT_ENOUGH_GEMS, .player = {.level = 5}, .show = lackGemsWithoutBargains});

// The claim comes first so that the popup opens with the free gems already taken.
void claimFreeGemsAndOpen(Driver& game) {
    game.service<StoreService>().ClaimFreeGems({}, false);
    publish(UIShowFreeGemPopupEvent());
}
const GallerySample freeGemsForVideo(
    {.panel = POPUP_FREE_GEMS, .state = "Video", .player = {.level = 5}, .show = claimFreeGemsAndOpen});

// No message is published here. The popup has to come up from the game itself after the restart 30
// hours on, given the save prepared by meetsAdFreeOffers.
void awaitDiscount(Driver& game) {
    game.wait(1);
    game.restart(TimeSpan::FromHours(30));
}
const GallerySample removeAdsDiscount({.panel = POPUP_REMOVE_ADS,
                                       .state = "Discount",
                                       .player = {.level = 5, .save = meetsAdFreeOffers},
                                       .show = awaitDiscount});

// The tap needs the popup already open, so it follows the publish. The sample still names the same
// panel, now in the state that refusing leads to.
void refuseOneTimeOffer(Driver& game) {
    publish(UIShowRemoveAdsPopupEvent{.OfferId = "RemoveAdsWeeklyOneTime"});
    game.tap(POPUP_REMOVE_ADS, "Exit");
}
const GallerySample removeAdsQuestion(
    {.panel = POPUP_REMOVE_ADS, .state = "Question", .player = {.level = 5}, .show = refuseOneTimeOffer});

void offerForEver(Driver& game) {
    // Changes the shared settings object through the service, before the popup is requested.
    game.service<ConfigService>().GetGlobalConfig<IAPSettings>().PurchasableRemoveAdsType =
        RemoveAdsIAPType::NonConsumable;
    publish(UIShowRemoveAdsPopupEvent());
}
const GallerySample removeAdsForEver(
    {.panel = POPUP_REMOVE_ADS, .state = "ForEver", .player = {.level = 5}, .show = offerForEver});

const GallerySample removeAdsAgain(
    {.panel = POPUP_REMOVE_ADS, .state = "Again", .player = {.level = 5}, .show = [](Driver& game) {
         // The value is a bit mask: 2 sets bit 1 alone and replaces whatever the account held.
         game.account().IAPData->PurchasedAdFreeSubMask = 2;
         publish(UIShowRemoveAdsPopupEvent());
     }});

const GallerySample purchaseInfo({.panel = POPUP_IAP_INFO,
                                  .show = [](Driver& game) { game.service<UIPanelService>().Show(POPUP_IAP_INFO); }});

// Order matters: the purchase must be in the account before time moves on 15 days. As with the
// discount, the restart and not a message is what brings up the panel.
void subscribeAndStayAway(Driver& game) {
    buyProduct(game, "RemoveAdsWeekly");
    game.backToLevel();
    game.restart(TimeSpan::FromDays(15));
}
const GallerySample subscriptionPayout({.panel = POPUP_COLLECTED_SUBSCRIPTION_REWARDS,
                                        .player = {.level = 5},
                                        .show = subscribeAndStayAway});

const GallerySample adsRemoved(
    {.panel = POPUP_MULTIREWARDS,
     .state = "AdsRemoved",
     .show = [](Driver&) { publish(UIShowMultiRewardPopupEvent{.AllResults = {resultOf(RewardTypes::RemoveAds)}}); },
     .after = 2.5});
}  // namespace
