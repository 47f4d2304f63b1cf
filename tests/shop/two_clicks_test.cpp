// A double click must not buy anything by accident. These tests cover the store pages, and what appears after them.
// LongAnswers tests the game's own buttons.
#include <gtest/gtest.h>

#include "backend/client/ServerService.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/web/XsollaService.h"
#include "support/price_wall.h"

namespace {
using namespace TollmarkPanelIds;

struct TwoClicks : testing::TestWithParam<double> {
    Driver game{PriceWall::in({.level = 5})};
    PriceWall wall{game};

    void again() {
        game.wait(GetParam());
        game.tapScreen(Pointer::current().position());
        game.wait(1.2);
        EXPECT_EQ(wall.Sold, 0);
        EXPECT_FALSE(game.service<MockPlatformDialog>().Shown());
    }
    void buy(bool isInWebShop) {
        const IAPData& pinch = *game.service<IAPService>().FindIAPData("GemsPinch");
        if (isInWebShop)
            run(game.service<XsollaService>().BuyOnXsolla(pinch, "pnl_store"));
        else
            run(game.service<IAPService>().PurchaseItem(pinch, {}));
    }
};

TEST_P(TwoClicks, OnThePageOfAStorePayOnceAndOpenNoOther) {
    for (const bool isInWebShop : {true, false}) {
        for (const int answer : {LocalBilling::Cancel, LocalBilling::Pay}) {
            SCOPED_TRACE(format("web shop {}, answer {}", isInWebShop, answer));
            const double gems = game.wallet(CurrencyTypes::Gem);
            game.wait(3.1);  // so that earlier taps no longer count as part of a series
            buy(isInWebShop);
            pressOnDialog(game, answer);
            again();
            if (isInWebShop && answer == LocalBilling::Pay) {
                game.tap(POPUP_XSOLLAPURCHASE, "Claim");
                tapThroughRewards(game);
                again();
            }
            const double bought = answer == LocalBilling::Cancel ? 0 : isInWebShop ? 110 : 100;
            EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + bought);
            game.backToLevel();
        }
    }
}

TEST(Prices, LookAsleepForAsLongAsAFingerThatTapsOnCannotUseThem) {
    Driver game{PriceWall::in({.level = 5})};
    const PriceWall wall(game);
    const auto look = [&] { return wall.Price->get<CanvasGroup>()->alpha(); };
    game.wait(1);
    EXPECT_EQ(look(), 1);
    publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedCard("FudgeCard", 2)}});
    game.waitFor(POPUP_MULTIREWARDS);
    tapThroughRewards(game);
    game.waitUntilGone(POPUP_MULTIREWARDS);
    game.wait(0.6);
    game.tapScreen(Screen::current().size() / 2);
    EXPECT_EQ(wall.Sold, 0);
    EXPECT_LT(look(), 1);
    game.waitUntil("the price is awake", [&] { return look() == 1; }, 3.1);
    game.tapScreen(Screen::current().size() / 2);
    EXPECT_EQ(wall.Sold, 1);
}

INSTANTIATE_TEST_SUITE_P(Pauses, TwoClicks, testing::Values(0.05, 0.15, 0.25, 0.4),
                         [](auto row) { return format("{:.0f}ms", row.param * 1000); });
}  // namespace
