#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/time/TimeService.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "events/lte/event_player.h"
#include "outside/billing/LocalBilling.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/InterruptedPurchaseFinisher.h"
#include "shop/store_dialog.h"
#include "shop/test_products.h"
#include "shop/web/XsollaService.h"
#include "support/log_recorder.h"

namespace pending_queue {
using Queue = PendingPurchaseQueue;

static Queue queueIn(Preferences& preferences) {
    Scope scope("Queue");
    scope.existing(preferences);
    const Scope::Injecting here(scope);
    return Queue();
}

TEST(PendingQueue, IsReadAsItWasWritten) {
    Game game;
    TemporaryFolder data;
    Preferences preferences(data.path() + "/preferences.json");
    Queue written = queueIn(preferences);
    written.Add({IAPPurchaseEvent{"GemsJar",
                                  DateTime::Of(2026, 3, 4, 9, 59),
                                  "Frost",
                                  TransactionClassificationTypes::FromOffers,
                                  {.sku = "gems_3"}}});
    const RewardHolder gems(std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 7));
    written.Add({IAPGrantEvent{"gems_1", RewardGrantingTypes::MultiReward, true, {gems}}});
    written.Add({IAPRevokeEvent{"remove_ads_weekly"}});

    Preferences next(data.path() + "/preferences.json");
    const std::string text = next.getText("PendingPurchase");
    EXPECT_TRUE(text.starts_with(R"([{"IapID":"GemsJar","TimeOfPurchase":"2026-03-04T09:59:00Z","LTEID":"Frost",)"
                                 R"("TransactionClassificationType":2048,"ProductParameters":{"sku":"gems_3",)"))
        << text;
    EXPECT_TRUE(text.ends_with(R"({"ProductId":"remove_ads_weekly","Type":2}])")) << text;
    Queue read = queueIn(next);
    ASSERT_EQ(read.Entries().size(), 3u);
    EXPECT_EQ(read.Entries()[1]->ToString(), "[Grant] Secondary - DirectCurrency");
    read.SavePendingEvents();
    EXPECT_EQ(next.getText("PendingPurchase"), text);
}

TEST(PendingQueue, KeepsWhatCanBeReadAndACopyOfTheRest) {
    const struct {
        const char *stored, *read, *complaint;
    } cases[] = {{R"([{"IapID": "GemsJar"}])", "Purchase GemsJar;", ""},
                 {R"([{"IapID": "GemsJar")", "", "cannot all be read"},
                 {R"({"IapID": "GemsJar"})", "", "no list"},
                 {R"([{"Type": 7}, 5, {"Type": 2, "ProductId": "a"}])", "[Revoke] a;", "Unable to deserialise '7'"},
                 {R"([{"Type": 1, "RewardData": " "}])", "[Grant] Secondary - ;", ""},
                 {R"([{"Type": 1, "RewardData": "[{\"RewardHolder\": {\"RewardType\": \"Chest\", )"
                  R"(\"RewardData\": {\"$type\": \"GameController\"}}}]"}])",
                  "", "'GameController' is not the class"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.stored);
        Game game;
        TemporaryFolder data;
        const LogRecorder log;
        Preferences preferences(data.path() + "/preferences.json");
        preferences.setText(Queue::PENDING_EVENTS, each.stored);
        const Queue queue = queueIn(preferences);
        std::string read;
        for (const Queue::Entry& entry : queue.Entries()) read += entry->ToString() + ";";
        EXPECT_EQ(read, each.read);
        EXPECT_TRUE(log.has(each.complaint)) << log.text();
        EXPECT_EQ(preferences.getText(Queue::UNREADABLE_COPY), *each.complaint ? each.stored : "");
    }
}

struct PendingEvents : testing::Test {
    Driver game{{.level = 2, .content = testBundle()}};
    const double gems = game.wallet(CurrencyTypes::Gem), elixir = game.wallet(CurrencyTypes::Elixir);

    IAPService& purchases() { return game.service<IAPService>(); }
    Queue& queue() { return game.service<Queue>(); }
    size_t left() { return queue().Entries().size(); }
    void add(IAPQueuedEvent event) { queue().Add(std::move(event)); }
};

TEST_F(PendingEvents, APurchaseFromAnEventThatIsOverArrivesWholeAtHome) {
    const auto& reports = game.record<TransactionAnalyticEvent>();
    add({IAPPurchaseEvent{"TestBundle", game.now() - TimeSpan::FromMinutes(1), "LongGone",
                          TransactionClassificationTypes::FromOffers}});
    game.service<LocalBilling>().OrderElsewhere("test_bundle");
    game.wait(2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems) << "an order that an entry waits for is left to the queue";
    game.restart();
    game.wait(2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 400);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 70);
    EXPECT_EQ(std::ranges::count(reports, TransactionClassificationTypes::FromOffers,
                                 &TransactionAnalyticEvent::TransactionClassification),
              1);
    EXPECT_EQ(left(), 0u);
}

TEST(PendingEventPurchase, IsKeptUntilThePlayerIsInItsEventAgain) {
    Player player = eventPlayer();
    player.content = testBundle();
    Driver game(player);
    const auto& granted = game.record<PurchaseDeliveredEvent>();
    enterEvent(game);
    game.backToLevel();
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    auto& purchases = game.service<IAPService>();
    const double gems = game.wallet(CurrencyTypes::Gem);
    for (const char* product : {"TestBundle", "GemsPinch"}) {
        run(purchases.PurchaseItem(*purchases.FindIAPData(product), {.forceMainGame = false}));
        payAtStore(game);
    }

    leaveEvent(game);
    game.restart();
    game.backToLevel();
    game.wait(2);
    ASSERT_EQ(granted.size(), 1u) << "gems are the same everywhere";
    EXPECT_EQ(granted[0].IAPID, "GemsPinch");
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 100);
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 1);

    enterEvent(game);
    EXPECT_EQ(granted.size(), 2u);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 70);
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
}

// The event ends while the store's page is open. Then the player pays.
TEST(PendingEventPurchase, OneThatIsPaidAsTheEventEndsArrivesAtHome) {
    for (const bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        Player player = eventPlayer();
        player.content = testBundle();
        Driver game(player);
        const double atHome = game.wallet(CurrencyTypes::Elixir);
        enterEvent(game);
        game.backToLevel();
        auto& purchases = game.service<IAPService>();
        run(purchases.PurchaseItem(*purchases.FindIAPData("TestBundle"), {}));
        game.wait(1);
        game.service<TimeService>().SkipActualTime(30 * 24 * 3600);
        game.service<LocalBilling>().Faults.ThrowsAfterPayment = isKilled;
        if (isKilled) game.expectError("broke off");
        payAtStore(game);
        if (isKilled) {
            game.kill();
            game.start();
        }
        game.backToLevel();
        EXPECT_EQ(game.account().MainCampaignData->Currencies[CurrencyTypes::Elixir], atHome + 70);
    }
}

TEST(PendingEventPurchase, WhatIsNotBoughtForTheEventGoesHomeWhicheverWayItComes) {
    Player player = eventPlayer();
    player.content = testBundle();
    Driver game(player);
    const double atHome = game.wallet(CurrencyTypes::Elixir);
    auto& store = game.service<LocalBilling>();
    store.Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    buyProduct(game, "TestBundle");
    store.Faults = {};
    enterEvent(game);
    game.backToLevel();

    run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData("TestBundle"), "test"));
    payAtStore(game);
    game.tap(TollmarkPanelIds::POPUP_XSOLLAPURCHASE, "Claim");
    game.backToLevel();

    store.OrderElsewhere("test_bundle");
    game.wait(2);
    EXPECT_EQ(store.OpenOrderCount(), 1) << "it waits until the player is home";
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), 0);
    leaveEvent(game);
    game.backToLevel();
    game.wait(2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), atHome + 3 * 70);
}

TEST(PendingEventPurchase, CardsBoughtAtHomeArriveThereWhenTheNextStartLeadsIntoAnEvent) {
    Driver game(eventPlayer());
    const auto copiesAtHome = [&] {
        int copies = 0;
        for (const auto& card : game.account().MainCampaignData->AllCardData->CardSaveDataList)
            copies += card->CardID == "PickCard" ? card->CardAmount : 0;
        return copies;
    };
    const int before = copiesAtHome();
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    buyProduct(game, "LunchBreakBundle");
    game.service<LocalBilling>().Faults = {};
    enterEvent(game);
    game.wait(2);
    EXPECT_EQ(copiesAtHome(), before + 30);
}

TEST_F(PendingEvents, TheQueueLeavesARunningPurchaseAlone) {
    buyProduct(game, "GemsPinch");
    game.pause(TimeSpan::FromMinutes(2));
    run(purchases().PurchaseItem(*purchases().FindIAPData("GemsPinch"), {}));
    game.service<InterruptedPurchaseFinisher>().CheckAllPendingEvents();
    EXPECT_EQ(left(), 1u);
    cancelAtStore(game);
}

TEST_F(PendingEvents, AnUnpaidOneGoesAfterFourDaysAndAnUnknownOneNever) {
    add({IAPPurchaseEvent{"GemsJar", game.now()}});
    add({IAPPurchaseEvent{"FromALaterVersion", game.now()}});
    game.expectError("Cant find iap data FromALaterVersion");
    game.restart(TimeSpan::FromHours(95));
    EXPECT_EQ(left(), 2u);
    game.restart(TimeSpan::FromHours(1));
    ASSERT_EQ(left(), 1u);
    EXPECT_EQ(queue().Entries()[0]->ToString(), "Purchase FromALaterVersion");
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
}

// A grant's delivery ID is saved in its queue entry before the rewards are granted. So if a crash leaves the entry in
// the queue, the rewards are not granted again.
TEST_F(PendingEvents, AGrantWhoseEntryOutlivesItComesOnce) {
    const auto entry = std::make_shared<std::string>();  // shared, because the listener outlives this function
    game.hear<GrantCurrencyEvent>([this, entry](const GrantCurrencyEvent& grant) {
        if (entry->empty() && grant.Type == CurrencyTypes::Elixir)
            *entry = game.service<Preferences>().getText(Queue::PENDING_EVENTS);
    });
    const RewardHolder seven(std::make_shared<RewardCurrency>(CurrencyTypes::Elixir, 7));
    add({IAPGrantEvent{"gems_1", RewardGrantingTypes::DirectNoVisuals, true, {seven}}});
    for (int start = 0; start < 2; ++start) {
        game.restart();
        EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 7);
        EXPECT_EQ(left(), 0u);
        game.service<Preferences>().setText(Queue::PENDING_EVENTS, *entry);
    }
}

TEST_F(PendingEvents, GrantsAndRevokesGoOnPastOneThatFails) {
    game.account().HasRemovedAds = true;
    const RewardHolder seven(std::make_shared<RewardCurrency>(CurrencyTypes::Elixir, 7));
    add({IAPRevokeEvent{"unknown"}});
    add({IAPRevokeEvent{"remove_ads_1"}});
    add({IAPGrantEvent{"gems_1", RewardGrantingTypes::DirectNoVisuals, true, {seven}}});
    game.expectError("corresponds to unknown");
    game.restart();
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 7);
    EXPECT_FALSE(game.account().HasRemovedAds);
    EXPECT_EQ(left(), 1u);
}

}  // namespace pending_queue
