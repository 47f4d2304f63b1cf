#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/application/ApplicationService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "engine/canvas/label.h"
#include "engine/scene/scene.h"
#include "hud/api/HudPanelIds.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPProduct.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/PurchasedRewards.h"
#include "shop/store_dialog.h"
#include "shop/test_products.h"
#include "shop/ui/shopper.h"
#include "support/driver.h"

namespace purchase_flow {
using namespace TollmarkPanelIds;
constexpr auto Gem = CurrencyTypes::Gem;

Task<bool> beginToBuy(Driver& game, std::string_view name) {
    auto& purchases = game.service<IAPService>();
    return purchases.PurchaseItem(*purchases.FindIAPData(name), {.productParameters = {.source = "test"}});
}

TEST(Purchases, ARewardThatFailsTakesNoOtherAlong) {
    Driver game({.level = 3});
    const double gems = game.wallet(Gem);
    game.expectError("There is no reward");
    GrantPurchasedRewards(game.service<IRewardGrantingService>(), {nullptr, std::make_shared<RewardCurrency>(Gem, 5)},
                          {});
    EXPECT_EQ(game.wallet(Gem), gems + 5);
}

TEST(Purchases, OnlyWhatIsPaidIsGrantedAndItOutlivesAKill) {
    Driver game({.level = 3});
    const double gems = game.wallet(Gem);
    const auto& transactions = game.record<TransactionAnalyticEvent>();
    const auto reports = [&] {
        std::vector<TransactionAnalyticEvent> ofProducts = transactions;
        std::erase_if(ofProducts, [](const auto& each) { return !each.ProductDetails.IAPData; });
        return ofProducts;
    };
    const auto& purchases = game.record<IAPPurchasedEvent>();

    Task<bool> purchase = beginToBuy(game, "GemsCone");
    game.waitFor(POPUP_IAPPURCHASE_PROGRESS);
    game.picture("store_page");
    EXPECT_TRUE(*ApplicationService::BlockApplicationChanges);
    EXPECT_FALSE(beginToBuy(game, "GemsPinch").result()) << "one at a time";
    game.back();
    game.waitUntilGone(POPUP_IAPPURCHASE_PROGRESS);
    EXPECT_FALSE(purchase.result());

    purchase = beginToBuy(game, "GemsCone");
    failAtStore(game);
    EXPECT_FALSE(purchase.result());
    EXPECT_EQ(game.wallet(Gem), gems);
    ASSERT_EQ(reports().size(), 2u);
    EXPECT_EQ(reports()[0].FailedReason, "UserCancelled");
    EXPECT_EQ(reports()[1].TransactionCategory, TransactionCategoryTypes::FAILEDIAP);

    beginToBuy(game, "GemsCone").cancel();  // as if the shop card that started the purchase had been rebuilt
    payAtStore(game);
    EXPECT_FALSE(*ApplicationService::BlockApplicationChanges);
    ASSERT_EQ(purchases.size(), 1u);
    EXPECT_FLOAT_EQ(purchases[0].Cost, 4.99f);
    EXPECT_TRUE(reports().back().TransactionID.starts_with("STORE.")) << reports().back().TransactionID;
    EXPECT_EQ(reports().back().ProductDetails.PriceCurrencyCode, "XTS");
    EXPECT_EQ(reports().back().ProductParameters->source, "test");
    EXPECT_TRUE(game.service<PendingPurchaseQueue>().Entries().empty());

    game.kill();
    game.start();
    game.wait(2);
    EXPECT_EQ(game.wallet(Gem), gems + 550);
}

TEST(Purchases, TheRewardScreenComesOutFromUnderTheProgressPopup) {
    Driver game({.level = 3, .content = testBundle()});
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    buyProduct(game, "TestBundle");
    game.waitFor(POPUP_MULTIREWARDS);
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_EQ(screens[0].AllResults.size(), 3u);
    EXPECT_EQ(screens[0].IAPId, "test_bundle");
}

// If the store's response to a payment is lost, the purchase must still arrive soon, without a restart.
TEST(Purchases, AnAnswerThatBreaksOffIsToldAndMadeUpForInTheSameLevel) {
    Driver game({.level = 4, .content = testBundle()});
    const double gems = game.wallet(Gem);
    const auto& delivered = game.record<PurchaseDeliveredEvent>();
    const auto cutOff = [&](const char* product) {
        game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
        game.expectError("broke off");
        buyProduct(game, product);
        EXPECT_FALSE(*ApplicationService::BlockApplicationChanges);
        game.tap(POPUP_PURCHASE_LATE, "Continue");
        game.wait(4);
        game.service<LocalBilling>().Faults = {};
    };
    cutOff("TestBundle");
    EXPECT_EQ(game.wallet(Gem), gems);
    // The next purchase removes its own queue entry, not that of the interrupted purchase.
    buyProduct(game, "GemsCone");
    EXPECT_EQ(delivered.at(0).IAPID, "GemsCone");
    game.waitFor(POPUP_MULTIREWARDS);
    game.backToLevel();
    EXPECT_EQ(game.wallet(Gem), gems + 550 + 400);

    cutOff("RemoveAdsWeekly");
    game.waitUntil("the ads have gone", [&] { return game.account().HasRemovedAds; });
    game.backToLevel();
    EXPECT_TRUE(game.service<PendingPurchaseQueue>().Entries().empty());
    EXPECT_EQ(delivered.size(), 3u);
}

// While a payment may still be pending, the game does not sell a one-time product again, because the player might pay
// twice. Gems can be bought any number of times.
TEST(Purchases, WhatMayBePaidAlreadyIsNotSoldAgainForAWhile) {
    const struct {
        const char *bought, *wanted;
        bool isSold;
    } cases[] = {{"PremiumPass", "PremiumPassDiscount", false},
                 {"RemoveAdsWeekly", "RemoveAdsForEver", false},
                 {"LunchBreakBundle", "LunchBreakBundle", false},
                 {"LunchBreakBundle", "TuckBoxBundle", true},
                 {"GemsPinch", "GemsPinch", true}};
    for (const auto& [bought, wanted, isSold] : cases) {
        SCOPED_TRACE(format("{}, then {}", bought, wanted));
        Driver game({.level = 4});
        const auto& delivered = game.record<PurchaseDeliveredEvent>();
        const auto tryToBuy = [&] {
            Task<bool> purchase = beginToBuy(game, wanted);
            game.wait(1);
            const bool isAtTheTill = game.service<MockPlatformDialog>().Shown();
            EXPECT_EQ(game.shows(POPUP_PURCHASE_LATE), !isAtTheTill);
            isAtTheTill ? cancelAtStore(game) : game.tap(POPUP_PURCHASE_LATE, "Continue");
            return isAtTheTill;
        };
        run(beginToBuy(game, bought));
        cancelAtStore(game);
        EXPECT_TRUE(tryToBuy()) << "nothing was paid";

        run(beginToBuy(game, bought));
        game.wait(1);
        game.kill();  // while the payment dialog is open
        game.start();
        EXPECT_EQ(tryToBuy(), isSold);
        game.restart(TimeSpan::FromMinutes(15));
        EXPECT_TRUE(tryToBuy());

        game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
        game.expectError("broke off");
        buyProduct(game, bought);
        game.tap(POPUP_PURCHASE_LATE, "Continue");
        EXPECT_EQ(tryToBuy(), isSold);
        EXPECT_TRUE(delivered.empty());
        game.service<LocalBilling>().Faults = {};
        game.waitUntil("it has come", [&] { return !delivered.empty(); }, 600);
        game.backToLevel();
    }
}

TEST(Purchases, WhatIsNoLongerSoldComesToWhoHasPaidForIt) {
    bool isSold = true;
    Driver game({.level = 4, .prepare = [&](Scope&) {
                     for (const char* id : {"gems_1", "remove_ads_1"})
                         Asset<IAPProduct>(format("GameData/shop/store/{}", id))->enabled = isSold;
                 }});
    const double gems = game.wallet(Gem);
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    for (const char* product : {"GemsPinch", "RemoveAdsForEver"}) buyProduct(game, product);
    game.kill();
    isSold = false;
    game.start();
    game.wait(1);
    EXPECT_GE(game.wallet(Gem), gems + 100);
    EXPECT_TRUE(game.account().HasRemovedAds);
    EXPECT_TRUE(
        game.service<IAPService>().HasPurchasedIAP(*game.service<IAPService>().FindIAPData("RemoveAdsForEver")));

    EXPECT_EQ(game.service<IAPService>().GetIAPPriceString("gems_1").result(), IAPService::NO_PRICE);
    game.expectError("Failed to find product with ID gems_1");
    Task<bool> purchase = beginToBuy(game, "GemsPinch");
    game.wait(1);
    EXPECT_FALSE(purchase.result());
}

TEST(Purchases, AProductMayHaveTheIdOfOneThatIsNoLongerSold) {
    ContentTexts content = testBundle();
    content["GameData/shop/store/before_test_bundle.json"] =
        R"({"type": "IAPProduct", "generalProductId": "test_bundle", "enabled": false, "metaData": {"price": 9.99}})";
    Driver game({.level = 3, .content = content});
    const double gems = game.wallet(Gem);
    EXPECT_FLOAT_EQ(game.service<IAPService>().GetIAPPrice("test_bundle").result().value(), 1.99f);
    buyProduct(game, "TestBundle");
    EXPECT_EQ(game.wallet(Gem), gems + 400);
}

TEST(Purchases, APriceThatComesLateIsShownAllTheSame) {
    Driver game({.level = 4, .prepare = [](Scope& program) { program.get<LocalBilling>().Faults.Delay = 30; }});
    openShop(game);
    EXPECT_EQ(game.text(HUD, "Packs/GemsPinch/Price"), IAPService::NO_PRICE);
    game.wait(30);
    EXPECT_EQ(game.text(HUD, "Packs/GemsPinch/Price"), "<sprite name=banknote> 0.99");
}

TEST(Purchases, ThePaymentDialogNamesThemLikeTheShopDoes) {
    Driver game({.level = 4, .language = "Brazilian_Portuguese"});
    const auto& dialog = game.service<MockPlatformDialog>();
    for (const auto& [product, subject] : {std::pair{"GemsCone", "Cone de gemas\n<sprite name=banknote> 4,99"},
                                           {"PicnicTrail6", "Trilha Doce\n<sprite name=banknote> 2,99"},
                                           {"PetTreatsBundle", "Petiscos\n<sprite name=banknote> 1,99"}}) {
        run(beginToBuy(game, product));
        game.waitUntil("the dialog", [&] { return dialog.Shown(); });
        EXPECT_EQ(dialog.Shown()->child("Page/Subject")->get<Label>()->text(), subject);
        cancelAtStore(game);
    }
}

// Any button of the payment dialog may appear exactly where the player tapped the price. A double tap must not press
// it.
TEST(Purchases, ADoubleTapOnAPriceNeitherPaysNorFails) {
    Driver game({.level = 4});
    const auto& dialog = game.service<MockPlatformDialog>();
    for (const char* button : {"Page/Buttons/0", "Page/Buttons/2"}) {  // "Pay" and "Let it fail"
        run(beginToBuy(game, "GemsCone"));
        game.waitUntil("the dialog", [&] { return dialog.Shown(); });
        const Ref<SceneObject> shown = dialog.Shown();
        const Rectangle& place = *shown->child(button)->rectangle();
        for (const double pause : {0.1, 0.5, 1.5}) {  // seconds; 1.5 is the pace of tapping through a chest
            for (int tap = 0; tap < 4; ++tap) {
                game.tapScreen(place.toScreen(place.rect().center()));
                game.wait(pause);
                ASSERT_TRUE(shown) << button << ", " << pause;
            }
        }
        payAtStore(game);
    }
}

TEST(Purchases, APackThatOnlyTheNextStartDeliversIsShownAllTheSame) {
    Driver game({.level = 4});
    const auto& shown = game.record<UIShowMultiRewardPopupEvent>();
    const double gems = game.wallet(Gem);
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    buyProduct(game, "PicnicTrail6");
    game.kill();
    for (const bool isUnseen : {true, false}) {
        game.start();
        game.wait(1);
        EXPECT_GT(game.wallet(Gem), gems + 450);
        EXPECT_EQ(game.shows(POPUP_MULTIREWARDS), isUnseen);
        EXPECT_EQ(shown.size(), 1u);
        const auto* first = dynamic_cast<const CurrencyRewardResults*>(shown.at(0).AllResults.at(0).get());
        EXPECT_TRUE(first && first->Amount == 450) << "its gems come first";
        game.backToLevel();
        game.close();
    }
}

TEST(Purchases, AnOrderOfTheLastMinuteDoesNotPayForTheNextOne) {
    Driver game({.level = 2});
    const double gems = game.wallet(Gem);
    buyProduct(game, "GemsPinch");
    run(beginToBuy(game, "GemsPinch"));
    game.kill();
    game.start();
    game.wait(1);
    EXPECT_EQ(game.wallet(Gem), gems + 100);
}

TEST(Purchases, WhatHasArrivedDoesNotComeAgainInANewSave) {
    Driver game({.level = 2});
    run(beginToBuy(game, "GemsPinch"));  // never paid, so its entry stays in the queue
    game.wait(1);
    game.kill();
    game.start();
    buyProduct(game, "GemsPinch");
    run(game.service<IPlayerDataService>().ClearData());
    game.waitUntil("the program ends", [&] { return game.wantsToQuit(); });
    game.restart();
    game.wait(2);
    EXPECT_EQ(game.level(), 1);
    EXPECT_EQ(game.wallet(Gem), 0);
}

TEST(Purchases, AnOrderFromElsewhereWaitsUntilThePlayerIsIdle) {
    Driver game({.level = 2});
    const double gems = game.wallet(Gem);
    game.tap(HUD, "Settings");
    game.waitFor(POPUP_SETTINGS);
    game.service<LocalBilling>().OrderElsewhere("gems_3");
    game.wait(2);
    EXPECT_EQ(game.wallet(Gem), gems);
    game.backToLevel();
    game.wait(2);
    EXPECT_EQ(game.wallet(Gem), gems + 1200);
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
}

// A store that never receives order confirmations, as if the game always crashed just before them.
struct UninformedStore : LocalBilling {
    void Confirm(const std::string&) override {}
};

TEST(Purchases, OpenOrdersAreGrantedOnceHoweverManyThereAre) {
    Driver game(
        {.level = 2, .prepare = [](Scope& program) { program.service<UninformedStore, LocalBilling, IBilling>(); }});
    const double gems = game.wallet(Gem);
    for (const char* product : {"gems_1", "gems_3"}) game.service<LocalBilling>().OrderElsewhere(product);
    for (int start = 0; start < 2; ++start) {
        game.wait(2);
        EXPECT_EQ(game.wallet(Gem), gems + 100 + 1200);
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 2);
        game.kill();
        game.start();
    }
}

TEST(Purchases, TheGameStartsWhateverTheStoreDoes) {
    const struct {
        const char* name;
        void (*spoil)(LocalBilling&);
        const char* price;
    } stores[] = {{"unavailable", [](LocalBilling& store) { store.Faults.IsUnavailable = true; }, "–"},
                  {"silent", [](LocalBilling& store) { store.Faults.Delay = 1e6; }, "–"},
                  {"throws ten times", [](LocalBilling& store) { store.Faults.SetUpsThatThrow = 10; },
                   "<sprite name=banknote> 0.99"},
                  {"throws eleven times", [](LocalBilling& store) { store.Faults.SetUpsThatThrow = 11; }, "–"}};
    for (const auto& each : stores) {
        SCOPED_TRACE(each.name);
        Driver game(
            {.prepare = [&](Scope& program) { each.spoil(program.get<LocalBilling>()); }, .startsByHand = true});
        if (std::string_view(each.name).starts_with("throws")) game.expectError("could not be set up");
        game.start();
        auto& purchases = game.service<IAPService>();
        EXPECT_EQ(purchases.GetIAPPriceString("gems_1").result(), each.price);
        EXPECT_EQ(purchases.GetIAPPrice("gems_1").result().has_value(), purchases.StoreAvailable());
        EXPECT_EQ(purchases.GetIAPPriceString("no_such_thing").result(), IAPService::NO_PRICE);
        if (each.name != std::string_view("unavailable")) continue;
        Task<bool> purchase = beginToBuy(game, "GemsPinch");
        game.wait(1);
        EXPECT_FALSE(purchase.result());
    }
}

TEST(Purchases, SignsThatTheFontsLackBecomeCodes) {
    Driver game;
    Asset<IAPProduct>("GameData/shop/store/gems_1")->SetOverrideMetaData({.priceString = "₴35,00 ₴"}, true);
    EXPECT_EQ(game.service<IAPService>().GetIAPPriceString("gems_1").result(), "UAH35,00 UAH");
}

}  // namespace purchase_flow
