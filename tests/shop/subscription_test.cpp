#include <gtest/gtest.h>

#include <algorithm>
#include "account/api/AccountPanelIds.h"
#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IAPSaveData.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "outside/DeviceClock.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/purchases/PurchaseRestorer.h"
#include "shop/purchases/SubscriptionService.h"
#include "shop/store_dialog.h"
#include "support/driver.h"
#include "support/orders.h"
#include "tutorial/pupil.h"

namespace subscription {
using namespace TollmarkPanelIds;

struct Subscription : testing::Test {
    Driver game{{.level = 2}};
    const std::vector<UIShowSubscriptionRewardsEvent>& announced = game.record<UIShowSubscriptionRewardsEvent>();
    const std::vector<UIShowMultiRewardPopupEvent>& screens = game.record<UIShowMultiRewardPopupEvent>();

    SubscriptionService& subscriptions() { return game.service<SubscriptionService>(); }

    // Closes other popups until the subscription's payout is announced. Then collects it, and returns the gems
    // received.
    double collect() {
        const size_t before = announced.size();
        const int due = subscriptions().PendingSubscriptionRewards();
        const double gems = game.wallet(CurrencyTypes::Gem);
        const auto isAnnounced = [&] {
            return announced.size() > before || game.shows(POPUP_COLLECTED_SUBSCRIPTION_REWARDS);
        };
        for (int attempt = 0; !isAnnounced() && attempt < 60; ++attempt) {
            if (!game.whatIsHeld().empty()) game.tryToLeave(attempt);
            for (int frames = 0; frames < 10 && !isAnnounced(); ++frames) game.frame();
        }
        game.waitUntil("payouts are announced", isAnnounced, 5);
        EXPECT_EQ(announced.back().PendingRewards, due);
        EXPECT_TRUE(subscriptions().CollectPendingRewards());
        EXPECT_FALSE(subscriptions().CollectPendingRewards());
        game.backToLevel();
        return game.wallet(CurrencyTypes::Gem) - gems;
    }
    void subscribe() {
        buyProduct(game, "RemoveAdsWeekly");
        game.waitFor(POPUP_MULTIREWARDS);
        EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 1);
        game.restart();
        EXPECT_EQ(collect(), 150);
    }
};

TEST_F(Subscription, PaysEachWeekUntilTheEndOfThePeriodInWhichItWasCancelled) {
    EXPECT_EQ(subscriptions().GetSubscriptionStatus(), "Unsubscribed");
    subscribe();
    EXPECT_TRUE(game.account().HasRemovedAds);
    EXPECT_EQ(subscriptions().GetSubscriptionStatus(), "Subscribed|remove_ads_weekly");
    EXPECT_FALSE(game.service<IAPService>().PurchaseItem(*subscriptions().HasPurchasedSubscription(), {}).result());

    game.restart(TimeSpan::FromDays(22));
    EXPECT_EQ(collect(), 450);

    game.tap(HUD, "Settings");
    game.tap(POPUP_SETTINGS, "Subscription");
    const auto looks = [&] {
        return std::pair(game.sees(POPUP_SETTINGS_SUBSCRIPTION, "Scene/Active"),
                         game.sees(POPUP_SETTINGS_SUBSCRIPTION, "Scene/Cancelled"));
    };
    game.waitFor(POPUP_SETTINGS_SUBSCRIPTION);
    EXPECT_EQ(looks(), std::pair(true, false));
    game.tap(POPUP_SETTINGS_SUBSCRIPTION, "Manage");
    game.wait(0.2);
    game.picture("subscription_page");
    pressOnDialog(game, 0);
    game.wait(0.5);
    EXPECT_EQ(looks(), std::pair(false, true));
    EXPECT_EQ(subscriptions().GetSubscriptionStatus(), "Cancelled|remove_ads_weekly");
    EXPECT_TRUE(game.account().HasRemovedAds);

    game.restart(TimeSpan::FromDays(70));
    EXPECT_FALSE(game.account().HasRemovedAds);
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 0);
    game.restart();
    EXPECT_FALSE(game.account().HasRemovedAds);
    subscribe();
    EXPECT_TRUE(game.account().HasRemovedAds);
}

TEST_F(Subscription, WhoSubscribesAgainGetsWhatTheLastOneStillOwes) {
    subscribe();
    game.pause(TimeSpan::FromDays(22));
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    game.kill();
    game.start(TimeSpan::FromDays(70));
    ASSERT_EQ(subscriptions().GetSubscriptionStatus(), "Unsubscribed");
    const double gems = game.wallet(CurrencyTypes::Gem);
    buyProduct(game, "RemoveAdsWeekly");
    EXPECT_EQ(std::ranges::count(screens, "backpay_subscription_rewards", &UIShowMultiRewardPopupEvent::IAPId), 1);
    game.kill();
    game.start();
    EXPECT_GE(game.wallet(CurrencyTypes::Gem), gems + 450) << "beside what the new one's chest holds";
    EXPECT_EQ(collect(), 150);
}

TEST_F(Subscription, AnotherOneFirstPaysWhatIsDueOfTheRunningOne) {
    subscribe();
    game.restart(TimeSpan::FromDays(22));
    game.waitFor(POPUP_COLLECTED_SUBSCRIPTION_REWARDS);
    const double gems = game.wallet(CurrencyTypes::Gem);
    buyProduct(game, "RemoveAdsWeeklyHalfPrice");
    game.kill();
    game.start();
    EXPECT_GE(game.wallet(CurrencyTypes::Gem), gems + 450) << "beside what the new one's chest holds";
    EXPECT_EQ(collect(), 150);
}

TEST_F(Subscription, WhatWasDueBeforeItExpiredIsStillPaid) {
    subscribe();
    game.pause(TimeSpan::FromDays(15));
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    game.kill();
    game.start(TimeSpan::FromDays(70));
    const size_t shown = screens.size();
    EXPECT_EQ(collect(), 300);
    EXPECT_EQ(screens.at(shown).IAPId, "backpay_subscription_rewards");
}

TEST_F(Subscription, PaysEachWeekOnceThoughTheStoreBooksItLate) {
    game.service<ProductGranter>().GrantIAP(*Asset<IAPData>("GameData/shop/products/RemoveAdsWeekly"), {});
    game.restart();
    EXPECT_EQ(collect(), 150);
    game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
    game.restart(TimeSpan::FromDays(8));
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    EXPECT_EQ(collect(), 150);
    game.restart(TimeSpan::FromDays(70));
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 0);
}

TEST_F(Subscription, AClockThatWasAheadNeitherEndsItNorMakesItLastForEver) {
    subscribe();
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    for (const auto& [days, isAdFree] : {std::pair(60, false), {-60, true}, {1, true}, {30, false}}) {
        game.restart(TimeSpan::FromDays(days));
        game.backToLevel();
        game.wait(1);
        EXPECT_EQ(game.account().HasRemovedAds, isAdFree) << days;
    }
}

TEST_F(Subscription, PaysAndExpiresWhileTheGameRuns) {
    subscribe();
    game.pause(TimeSpan::FromDays(7) - TimeSpan::FromMinutes(5));
    game.backToLevel();
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 0);
    game.service<DeviceClock>().Pass(300);
    EXPECT_EQ(collect(), 150);

    const auto& updates = game.record<SubscriptionUpdatedEvent>();
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    game.wait(1);
    EXPECT_TRUE(updates.empty());
    game.pause(TimeSpan::FromDays(7));
    game.waitUntil("the ads are back", [&] { return !game.account().HasRemovedAds; }, 5);
    ASSERT_EQ(updates.size(), 1u);
    EXPECT_EQ(updates[0].ProductId, "remove_ads_weekly");
}

TEST_F(Subscription, AnExpiryLeavesTheAdsOffForWhoOwnsTheProductForEver) {
    subscribe();
    game.service<LocalBilling>().OrderElsewhere("remove_ads_1");
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    const auto& changes = game.record<SetRemoveAdsStateEvent>();
    game.pause(TimeSpan::FromDays(8));
    game.wait(5);
    EXPECT_EQ(subscriptions().GetSubscriptionStatus(), "Unsubscribed");
    EXPECT_TRUE(game.account().HasRemovedAds);
    EXPECT_TRUE(changes.empty()) << "not even until they are restored";
}

TEST_F(Subscription, AnExpiryLeavesTheAdsOffForWhoWasGivenThat) {
    subscribe();
    const auto& changes = game.record<SetRemoveAdsStateEvent>();
    giveOrders(game.dataFolder(),
               R"({"PlayerData": {"Gift": {"RemoteRewardData": [{"RewardType": "RemoveAds", "RewardData": {}}]}}})");
    game.restart();
    game.waitUntil("the gift", [&] { return !changes.empty(); });
    game.service<LocalBilling>().SetRenewing("remove_ads_weekly", false);
    game.restart(TimeSpan::FromDays(70));
    game.wait(5);
    EXPECT_EQ(subscriptions().GetSubscriptionStatus(), "Unsubscribed");
    EXPECT_TRUE(game.service<IAdsService>().CheckHasRemovedAds());

    game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
    game.restart();
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 1) << "the weeks without a subscription pay nothing";
}

TEST_F(Subscription, OutlivesTheSave) {
    subscribe();
    run(game.service<PlayerDataService>().ClearData());
    game.waitUntil("the program ends", [&] { return game.wantsToQuit(); });
    game.restart();
    EXPECT_EQ(game.level(), 1);
    EXPECT_TRUE(game.account().HasRemovedAds);
    EXPECT_EQ(game.account().IAPData->PurchasedAdFreeSubMask, 0b10);
}

TEST(AfterDeletion, ASubscriptionPaysOnlyWhoHasBegunTheNewGame) {
    Driver game({.isNew = true, .isGuided = true});
    const auto& announced = game.record<UIShowSubscriptionRewardsEvent>();
    game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
    run(game.service<PurchaseRestorer>().RestorePurchases());
    game.waitUntil("it is owed", [&] { return game.service<SubscriptionService>().PendingSubscriptionRewards() > 0; });
    game.forgetNews();
    game.wait(20);
    EXPECT_TRUE(announced.empty());
    Pupil(game).finish(FTUESectionId::OnNewGameStart, 120);
    EXPECT_TRUE(announced.empty());
    game.backToLevel();  // closes the reward screen for the subscription's chest
    game.forgetNews();
    game.waitUntil("the payday", [&] { return !announced.empty(); }, 60);
    game.close();
}

TEST_F(Subscription, TheRestoreButtonBringsWhatWasBoughtElsewhere) {
    game.service<LocalBilling>().OrderElsewhere("remove_ads_1");
    game.wait(1);
    EXPECT_FALSE(game.account().HasRemovedAds);
    run(game.service<PurchaseRestorer>().RestorePurchases());
    game.wait(0.5);
    EXPECT_TRUE(game.account().HasRemovedAds);
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 0);
}

TEST_F(Subscription, OneThatWasRestoredIsNotDeliveredAgainByTheQueue) {
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    buyProduct(game, "RemoveAdsWeekly");
    game.tap(POPUP_PURCHASE_LATE, "Continue");
    game.service<LocalBilling>().Faults = {};
    run(game.service<PurchaseRestorer>().RestorePurchases());
    game.waitUntil("it is restored", [&] { return game.account().HasRemovedAds; });
    EXPECT_EQ(collect(), 150);
    game.restart();
    EXPECT_EQ(subscriptions().PendingSubscriptionRewards(), 0);
}

TEST(AdFree, ItsChestGoesHomeHoweverItIsBoughtDuringAnEvent) {
    for (const std::string way : {"bought", "held up", "restored"}) {
        SCOPED_TRACE(way);
        Driver game(eventPlayer());
        enterEvent(game);
        game.backToLevel();
        const auto atHome = [&] { return game.account().MainCampaignData->Currencies[CurrencyTypes::Elixir]; };
        const double before = atHome(), inEvent = game.wallet(CurrencyTypes::Elixir);
        if (way == "restored") {
            game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
            run(game.service<PurchaseRestorer>().RestorePurchases());
        } else {
            publish(UIShowRemoveAdsPopupEvent{.IsManual = true});
            game.tap(POPUP_REMOVE_ADS, "Buy");
            if (way == "held up") {
                game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
                game.expectError("broke off");
            }
            payAtStore(game);
            if (way == "held up") game.restart();
        }
        game.waitUntil("it is there", [&] { return game.account().HasRemovedAds; });
        EXPECT_GT(atHome(), before);
        EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), inEvent);
    }
}

TEST(Restoring, BringsAnOutfitOnce) {
    Driver game(
        {.level = 2,
         .content = {{"GameData/shop/store/hat.json",
                      R"({"type": "IAPProduct", "generalProductId": "hat", "productType": "NonConsumable"})"},
                     {"GameData/shop/TestHat.json", R"({"type": "IAPData", "IAPProduct": "GameData/shop/store/hat",
                               "AllRewards": [
                                 {"RewardType": "PetOutfit", "RewardData": {"PetOutfitID": "ExplorerGold", "IsGrant": true}},
                                 {"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": 5}}]})"}}});
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.service<LocalBilling>().OrderElsewhere("hat");
    game.restart();
    game.restart();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 5);
}

}  // namespace subscription
