#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "backend/client/ServerService.h"
#include "core/save/CurrencyMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/platform/events.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "outside/billing/LocalWebShop.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/web/GlobalXsollaSettings.h"
#include "shop/web/XsollaService.h"
#include "support/driver.h"

namespace web_shop {
using Fault = LocalWebShop::Fault;

struct WebShop : testing::Test {
    Driver game{{.level = 2}};
    const double gemsBefore = game.wallet(CurrencyTypes::Gem);
    const std::vector<UIShowXsollaPurchasePopupEvent>& popups = game.record<UIShowXsollaPurchasePopupEvent>();
    const std::vector<UIShowXsollaOfferPopupEvent>& reminders = game.record<UIShowXsollaOfferPopupEvent>();

    ~WebShop() override { game.close(); }  // so that tests may end with open popups

    XsollaService& shop() { return game.service<XsollaService>(); }
    double gained() { return game.wallet(CurrencyTypes::Gem) - gemsBefore; }
    void goToThePage(Fault fault = Fault::None) {
        game.service<LocalWebShop>().NextFault = fault;
        shop().BuyOnXsolla(*game.service<IAPService>().FindIAPData("GemsCone"), "pnl_store").cancel();
    }
    bool check() {
        Task<bool> checking = shop().CheckHasRewardToClaim(true);
        game.waitUntil("the check", [&] { return checking.done(); });
        game.wait(0.5);
        return checking.result();
    }
    size_t itemsOnTheBackend() {
        game.wait(0.5);
        run(ServerService::User().FetchInventory(true));
        game.wait(0.5);
        return ServerService::User().Inventory->Items.size();
    }
    void deposit(std::string order, TextMap changes = {}, int count = 1) {
        changes.insert({{"ProductID", "GemsPinch"}, {"SKU", "gems_1"}, {"OrderID", order}, {"UniqueID", "u"}});
        game.service<LocalBackend>().GrantItem(
            ServerService::User().UserData.UserMasterId, order,
            {.ItemId = "GenericXsollaPurchase", .RemainingUses = count, .CustomData = changes});
    }
};

TEST_F(WebShop, WhatIsPaidOnItsPageIsFoundOnReturnAndClaimedOnce) {
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& reports = game.record<TransactionAnalyticEvent>();
    const auto& bought = game.record<PurchaseDeliveredEvent>();
    goToThePage();
    cancelAtStore(game);
    game.wait(1);
    EXPECT_TRUE(popups.empty());

    goToThePage();
    game.wait(1);
    game.picture("web_page");
    EXPECT_EQ(claims.back().ClaimSource, "pnl_store|XsollaStore");
    const std::string unique = claims.back().ClaimSourceParameters["UniqueID"].asText();
    const HttpRequest& request = game.service<LocalWebShop>().LastRequest;
    EXPECT_EQ(request.url, "https://tollmark.example/shop/create-purchase");
    EXPECT_EQ(request.body, R"({"userId":")" + ServerService::User().UserData.UserMasterId +
                                R"(","items":[{"sku":"gems_2","quantity":1}],"customData":{"productID":"GemsCone",)" +
                                R"("uniqueID":")" + unique + R"(","advertisingID":""}})");
    payAtStore(game);
    game.wait(1);
    EXPECT_EQ(popups.size(), 1u);
    EXPECT_EQ(gained(), 0);

    EXPECT_EQ(shop().ClaimAnyPendingPurchases().size(), 1u);
    EXPECT_TRUE(shop().ClaimAnyPendingPurchases().empty());
    EXPECT_EQ(gained(), 605);
    EXPECT_EQ(bought.at(0).IAPID, "GemsCone");
    EXPECT_EQ(reports.back().ProductDetails.ReceiptOrderID, unique);
    EXPECT_EQ(itemsOnTheBackend(), 0u);
}

TEST_F(WebShop, NothingElseIsSoldUntilTheGoodsAreThere) {
    goToThePage();
    game.wait(1);
    game.service<LocalBackend>().Delay = 3;
    pressOnDialog(game, LocalBilling::Pay);
    game.wait(2);
    EXPECT_EQ(game.topPanel(), TollmarkPanelIds::POPUP_IAPPURCHASE_PROGRESS);
    game.waitFor(TollmarkPanelIds::POPUP_XSOLLAPURCHASE);
    EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_IAPPURCHASE_PROGRESS));
}

TEST_F(WebShop, ARequestThatFailsUncoversTheGameAndOpensNoPage) {
    for (const auto& [fault, error] : {std::pair{Fault::Status500, "status 500"},
                                       {Fault::NoAnswer, "no answer in 10 s"},
                                       {Fault::BrokenAnswer, "names no page"}}) {
        game.expectError(error);
        goToThePage(fault);
        game.wait(fault == Fault::NoAnswer ? 11 : 1);
        EXPECT_FALSE(game.service<MockPlatformDialog>().Shown()) << error;
        EXPECT_EQ(game.whatIsHeld(), "") << error;
    }
}

TEST_F(WebShop, ALateItemIsOfferedAtTheNextStart) {
    game.service<LocalWebShop>().ItemDelay = 3;
    goToThePage();
    payAtStore(game);
    game.wait(4);
    EXPECT_TRUE(popups.empty());
    game.restart();
    game.wait(1);
    EXPECT_EQ(popups.size(), 1u);
}

TEST_F(WebShop, ALateItemIsFoundInTheNextLevelAndWhenTheBrowserBesideTheGameIsLeft) {
    for (const bool isBeside : {false, true}) {
        game.service<LocalWebShop>().ItemDelay = 3;
        goToThePage();
        payAtStore(game);
        game.wait(4);
        EXPECT_EQ(popups.size(), size_t(isBeside));
        if (isBeside)
            publish(ProgramFocused{true});
        else
            publish(LoadMiningGameEvent());
        game.waitFor(TollmarkPanelIds::POPUP_XSOLLAPURCHASE);
        game.backToLevel();
    }
}

TEST_F(WebShop, SellsNothingWhileItIsClosed) {
    Asset<GlobalXsollaSettings>("settings/shop/WebShop")->IsActive = false;
    goToThePage();
    game.wait(1);
    EXPECT_FALSE(game.service<MockPlatformDialog>().Shown());
}

TEST_F(WebShop, DamagedItemsAreSkippedAndOpenNothing) {
    game.expectError("No Xsolla sku Data was found!");
    game.expectError("could not be found with ID: Nothing");
    goToThePage(Fault::DamagedItem);
    payAtStore(game);
    deposit("1", {{"ProductID", "Nothing"}});
    EXPECT_FALSE(check());
    deposit("2");
    EXPECT_TRUE(check());
    shop().ClaimAnyPendingPurchases();
    EXPECT_EQ(gained(), 110);
    EXPECT_EQ(itemsOnTheBackend(), 2u);
}

TEST_F(WebShop, EachUnitIsGrantedOnceAlsoWhenConsumingFails) {
    deposit("1", {}, 3);
    game.service<LocalBackend>().DropNext("ConsumeItem");
    game.expectError("Failed to consume item");
    for (int units = 1; units <= 3; ++units) {
        ASSERT_TRUE(check());
        shop().ClaimAnyPendingPurchases();
        EXPECT_EQ(gained(), 110 * units);
    }
    EXPECT_FALSE(check());
    EXPECT_EQ(itemsOnTheBackend(), 0u);
}

TEST_F(WebShop, AUnitThatIsBeingConsumedTakesNoOtherAlong) {
    deposit("1", {}, 2);
    ASSERT_TRUE(check());
    double& delay = game.service<LocalBackend>().Delay;
    delay = 1;
    shop().ClaimAnyPendingPurchases();
    game.wait(0.2);
    delay = 0;  // so that the next inventory request overtakes the pending consumption
    EXPECT_TRUE(check());
    game.wait(1);
    EXPECT_EQ(itemsOnTheBackend(), 1u) << "nobody has claimed the second one";

    deposit("2", {}, 2);
    ASSERT_TRUE(check());
    delay = 1;
    // Clicking "Claim" also focuses the window, which can start this check at the same time.
    const Task<bool> looking = shop().CheckHasRewardToClaim(true);
    game.wait(0.2);
    shop().ClaimAnyPendingPurchases();
    game.wait(10);
    delay = 0;
    EXPECT_EQ(itemsOnTheBackend(), 1u) << "the second one of these";
}

TEST_F(WebShop, RemindsAfterALargeSpendingOrThreeRefusalsOnceADay) {
    publish(UIGemPurchaseEvent{500});
    game.wait(11);
    EXPECT_TRUE(reminders.empty()) << "it is locked";
    publish(UnlockSystemEvent{SystemUnlockingTypes::XsollaPurchasing});

    publish(UIGemPurchaseEvent{499});
    game.wait(11);
    publish(UIGemPurchaseEvent{500});
    shop().ResetXsollaPopups();
    game.wait(11);
    publish(UIGemPurchaseEvent{500});
    for (int i = 0; i < 3; ++i) publish(NotEnoughGemsDeclinedEvent());
    game.wait(9);
    EXPECT_TRUE(reminders.empty());
    game.wait(3);
    EXPECT_EQ(reminders.size(), 1u);
    game.tap(TollmarkPanelIds::POPUP_XSOLLAOFFER, "Close");

    for (int i = 0; i < 3; ++i) publish(NotEnoughGemsDeclinedEvent());
    game.pause(TimeSpan::FromDays(1));
    game.wait(1);
    game.backToLevel();
    game.playOn();
    for (int i = 0; i < 2; ++i) publish(NotEnoughGemsDeclinedEvent());
    EXPECT_EQ(reminders.size(), 1u);
    publish(NotEnoughGemsDeclinedEvent());
    game.waitFor(TollmarkPanelIds::POPUP_XSOLLAOFFER);
    EXPECT_EQ(reminders.size(), 2u);
}

}  // namespace web_shop
