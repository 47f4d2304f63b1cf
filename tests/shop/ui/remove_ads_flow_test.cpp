#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "ads/api/IAdsService.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/time/GameStateHold.h"
#include "core/time/TimeService.h"
#include "core/types/StatTypes.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "outside/billing/LocalBilling.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/SubscriptionService.h"
#include "shop/store_dialog.h"
#include "shop/ui/adfree/Discount.h"
#include "shop/ui/shopper.h"
#include "support/ads.h"

namespace {
using namespace TollmarkPanelIds;

std::string priced(const std::string& price) { return "<sprite name=banknote> " + price; }
bool isAdFree(const Driver& game) { return game.service<IAdsService>().CheckHasRemovedAds(); }

TEST(RemoveAdsFlow, ASubscriberIsCelebratedPaidEachWeekAndWelcomedBack) {
    Driver game({.level = 5});
    const auto& odds = game.record<UIShowAllChestProbabilitiesPopupEvent>();
    openShop(game);
    EXPECT_EQ(game.text(HUD, "Offers/RemoveAds/Card/Price"), priced("2.99 a week"));
    game.tap(HUD, "Offers/RemoveAds/Card");
    EXPECT_TRUE(game.sees(POPUP_REMOVE_ADS, "Subscribe"));
    EXPECT_FALSE(game.sees(POPUP_REMOVE_ADS, "Discount"));
    game.tap(POPUP_REMOVE_ADS, "Goods/Chest");
    EXPECT_EQ(odds.at(0).ChestType, ChestTypes::Legendary);
    game.tap(POPUP_CHESTPROBABILITIES, "Close");
    game.tap(POPUP_REMOVE_ADS, "Prices/Info");
    game.tap(POPUP_IAP_INFO, "Close");
    game.tap(POPUP_REMOVE_ADS, "Buy");
    cancelAtStore(game);
    game.tap(POPUP_REMOVE_ADS, "Buy");
    payAtStore(game);
    game.waitUntil("the film is shown", [&] { return game.sees(POPUP_MULTIREWARDS, "AdsRemoved"); });
    game.wait(0.4);
    game.picture("Film");
    game.tapScreen({540, 900});
    game.wait(2);
    EXPECT_TRUE(game.sees(POPUP_MULTIREWARDS, "AdsRemoved/Prompt")) << "an early tap does not count";
    tapThroughRewards(game);
    EXPECT_FALSE(game.shows(POPUP_REMOVE_ADS));
    EXPECT_FALSE(game.sees(HUD, "Offers/RemoveAds"));
    const double before = game.wallet(CurrencyTypes::Gem);
    game.waitFor(POPUP_COLLECTED_SUBSCRIPTION_REWARDS);
    game.tap(POPUP_COLLECTED_SUBSCRIPTION_REWARDS, "Collect");
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), before + 150) << "in the shop, where it was bought";
    game.backToLevel();

    game.restart(TimeSpan::FromDays(15));
    EXPECT_TRUE(isAdFree(game));
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.waitFor(POPUP_COLLECTED_SUBSCRIPTION_REWARDS);
    const int due = game.service<SubscriptionService>().PendingSubscriptionRewards() * 150;
    EXPECT_GE(due, 300);
    EXPECT_EQ(game.text(POPUP_COLLECTED_SUBSCRIPTION_REWARDS, "Amount"), std::to_string(due));
    game.tap(POPUP_COLLECTED_SUBSCRIPTION_REWARDS, "Collect");
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + due);

    game.tap(HUD, "Settings");
    game.tap(POPUP_SETTINGS, "Subscription");
    EXPECT_TRUE(game.text(POPUP_SETTINGS_SUBSCRIPTION, "Date").starts_with("Renews on 20"));
    game.tap(POPUP_SETTINGS_SUBSCRIPTION, "Manage");
    pressOnDialog(game, 0);
    EXPECT_TRUE(game.text(POPUP_SETTINGS_SUBSCRIPTION, "Date").starts_with("Runs until 20"));
    game.backToLevel();
    game.restart(TimeSpan::FromDays(8));
    game.wait(2);
    game.backToLevel();
    EXPECT_FALSE(isAdFree(game));
    openShop(game);
    game.tap(HUD, "Offers/RemoveAds/Card");
    EXPECT_TRUE(game.sees(POPUP_REMOVE_ADS, "Resubscribe"));
}

TEST(RemoveAdsFlow, OneSettingSellsItForEver) {
    Driver game({.level = 5, .save = meetsAdFreeOffers});
    game.wait(1);
    game.restart(TimeSpan::FromHours(30));  // the subscription is now at half price
    game.waitFor(POPUP_REMOVE_ADS);
    game.tap(POPUP_REMOVE_ADS, "Exit");
    game.service<ConfigService>().GetGlobalConfig<IAPSettings>().PurchasableRemoveAdsType =
        RemoveAdsIAPType::NonConsumable;
    openShop(game);
    EXPECT_EQ(game.text(HUD, "Offers/RemoveAds/Card/Price"), priced("9.99"));
    game.tap(HUD, "Offers/RemoveAds/Card");
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "ForEver/Prices/Buy"), priced("9.99"));
    game.tap(POPUP_REMOVE_ADS, "Buy");
    payAtStore(game);
    game.restart(TimeSpan::FromDays(40));
    EXPECT_TRUE(isAdFree(game));
}

TEST(RemoveAdsFlow, ALevelsOfferComesUntilItWasSeenAndNeverToWhoHasNoAds) {
    const auto levelOf = [](std::string_view offer) {
        const auto& offers = Asset<IAPSettings>("settings/shop/Purchases")->AllAdFreeIAPToShow;
        const auto nameOf = [](const AdFreeOffer& each) { return std::string(each.OfferData.name()); };
        return std::ranges::find(offers, offer, nameOf)->LevelsToShow.front();
    };
    const int weekly = levelOf("RemoveAdsWeekly"), oneTime = levelOf("RemoveAdsWeeklyOneTime");
    const struct {
        int level;
        bool hasAds;
        std::vector<std::string> offers;
    } cases[] = {{weekly, true, {"RemoveAdsWeekly"}},
                 {weekly + 1, true, {}},
                 {oneTime, true, {"RemoveAdsWeeklyOneTime"}},
                 {weekly, false, {}}};
    for (const auto& each : cases) {
        Driver game({.level = each.level, .save = meetsAdFreeOffers, .startsByHand = true});
        const auto& requests = game.record<UIShowRemoveAdsPopupEvent>();
        game.start();
        if (!each.hasAds) removeAds(game);
        for (double end = game.time() + 6; game.time() < end && !game.shows(POPUP_REMOVE_ADS);) game.frame();
        game.wait(0.5);
        game.kill();  // too early for the popup to count as seen
        game.start();
        game.wait(7);
        game.kill();
        game.start(TimeSpan::FromDays(3));
        game.wait(5);
        std::vector<std::string> offers;
        for (const auto& request : requests) {
            if (!request.IsGeneric()) offers.push_back(request.OfferId);
        }
        std::vector<std::string> twice = each.offers;
        twice.insert(twice.end(), each.offers.begin(), each.offers.end());
        EXPECT_EQ(offers, twice) << each.level;
    }
}

TEST(RemoveAdsFlow, AOneTimeOfferStillComesAfterADiscountThatWasShownInItsPlace) {
    Driver game({.level = 8, .save = meetsAdFreeOffers});
    game.wait(1);
    for (const auto& [hours, price] : {std::pair(30, "1.49"), {80, "1.99"}}) {
        game.restart(TimeSpan::FromHours(hours));
        game.waitFor(POPUP_REMOVE_ADS);
        EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), priced(price));
        game.tap(POPUP_REMOVE_ADS, "Exit");
    }
}

TEST(RemoveAdsFlow, AOneTimeOfferAsksBeforeItGoesAndTwoMessagesHoldOneState) {
    Driver game({.level = 5});
    publish(UIShowRemoveAdsPopupEvent());
    publish(UIShowRemoveAdsPopupEvent{.OfferId = "RemoveAdsWeeklyOneTime"});
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "OldPrice"), "<s>" + priced("2.99") + "</s>");
    game.tap(POPUP_REMOVE_ADS, "Popup/Close");
    game.tap(POPUP_REMOVE_ADS, "Stay");
    game.tap(POPUP_REMOVE_ADS, "Popup/Close");
    game.tap(POPUP_REMOVE_ADS, "Leave");
    game.waitUntilGone(POPUP_REMOVE_ADS);
    EXPECT_EQ(game.whatIsHeld(), "");

    game.expectError("Failed to find the offer of 'Nothing' for display");
    publish(UIShowRemoveAdsPopupEvent{.OfferId = "Nothing"});
    game.frame();
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST(RemoveAdsFlow, TheStagedDiscountComesTwiceCountsToItsEndAndEndsUnderTheOpenPopup) {
    Driver game({.level = 5, .save = meetsAdFreeOffers});
    const auto& requests = game.record<UIShowRemoveAdsPopupEvent>();
    game.wait(1);
    game.restart(TimeSpan::FromHours(30));
    game.waitFor(POPUP_REMOVE_ADS);
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Discount"), "-50%");
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Timer/Label"), "2d 23h");
    game.tap(POPUP_REMOVE_ADS, "Exit");
    game.restart(TimeSpan::FromHours(25));
    game.wait(2);
    EXPECT_EQ(requests.size(), 1u) << "within the cooldown";
    game.restart(TimeSpan::FromHours(23));
    game.waitFor(POPUP_REMOVE_ADS);
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Timer/Label"), "23h 59m") << "it never begins anew";
    game.tap(POPUP_REMOVE_ADS, "Exit");
    EXPECT_EQ(requests.size(), 2u);

    openShop(game);
    EXPECT_EQ(game.text(HUD, "RemoveAds/Card/Price"), priced("1.49 a week"));
    EXPECT_EQ(game.text(HUD, "RemoveAds/Card/Discount"), "-50%");
    game.picture("Discount");
    publish(UIShowRemoveAdsPopupEvent{.OfferId = "RemoveAdsWeekly"});
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), priced("1.49")) << "no other price, whoever asks";
    game.tap(POPUP_REMOVE_ADS, "Exit");
    game.tap(HUD, "Offers/RemoveAds/Card");
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), priced("1.49"));
    game.service<TimeService>().SkipClockOnly(TimeSpan::FromDays(3).TotalSeconds());
    game.wait(2);
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), priced("2.99"));
    EXPECT_FALSE(game.sees(POPUP_REMOVE_ADS, "Timer"));
    EXPECT_FALSE(game.sees(HUD, "RemoveAds/Card/Discount"));
}

TEST(RemoveAdsFlow, ADiscountIsShownHoweverLateItsPricesCome) {
    double delay = 0;
    Driver game({.level = 5, .save = meetsAdFreeOffers, .prepare = [&](Scope& program) {
                     program.get<LocalBilling>().Faults.Delay = delay;
                 }});
    game.wait(1);
    delay = 60;
    game.restart(TimeSpan::FromHours(30));
    openShop(game);
    EXPECT_EQ(game.text(HUD, "RemoveAds/Card/Price"), IAPService::NO_PRICE);
    publish(UIShowRemoveAdsPopupEvent());
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), IAPService::NO_PRICE);
    game.wait(60);
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), priced("1.49"));
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Discount"), "-50%");
    EXPECT_EQ(game.text(HUD, "RemoveAds/Card/Price"), priced("1.49 a week"));
    EXPECT_EQ(game.text(HUD, "RemoveAds/Card/Discount"), "-50%");
}

TEST(RemoveAdsFlow, ADiscountThatEndsWhileItWaitsForItsTurnDoesNotComeAtTheFullPrice) {
    Driver game({.level = 5, .save = meetsAdFreeOffers});
    const auto& requests = game.record<UIShowRemoveAdsPopupEvent>();
    game.wait(1);
    game.restart(TimeSpan::FromHours(30));
    {
        const GameStateHold elsewhere(GameStateTypes::ChestOpening);
        game.wait(2);
        game.service<TimeService>().SkipClockOnly(TimeSpan::FromDays(3.5).TotalSeconds());
        game.wait(2);
        EXPECT_TRUE(requests.empty());
    }
    game.wait(9);
    EXPECT_TRUE(requests.empty());
}

TEST(RemoveAdsFlow, ADiscountIsAShareOfTheBasePrice) {
    EXPECT_FLOAT_EQ(Discount::ShareOf(6, 10), 0.4f);
    EXPECT_EQ(Discount::ShareOf(6, 0), 1);
    EXPECT_EQ(Discount::ShareOf({}, 10), 0);
}

TEST(RemoveAdsFlow, ATreatBoxOffersItAndThenPaysTheBetterBox) {
    Driver game({.level = 5});
    const auto& boxes = game.record<GrantTreatBoxEvent>();
    game.backToLevel();
    publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = ObstacleRewardTypes::TreatBoxA});
    game.waitFor(POPUP_TREATBOX);
    game.picture("treat_box");
    game.tap(POPUP_TREATBOX, "NoAds/RemoveAds");
    game.tap(POPUP_REMOVE_ADS, "Buy");
    payAtStore(game);
    game.wait(1);
    EXPECT_TRUE(boxes.back().Upgrade);
    EXPECT_FALSE(game.sees(POPUP_TREATBOX, "NoAds/RemoveAds"));
}
}  // namespace
