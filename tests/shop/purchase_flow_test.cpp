#include <gtest/gtest.h>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/application/ApplicationService.h"
#include "outside/billing/LocalStore.h"
#include "outside/sheet/PlainSheet.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_sheet.h"
#include "support/driver.h"
#include "ui/TollmarkPanelIds.h"

namespace purchase_flow {
using namespace TollmarkPanelIds;
constexpr auto Gem = CurrencyTypes::Gem;

Task<bool> beginToBuy(Driver& game, std::string_view name) {
    auto& purchases = game.service<IAPService>();
    return purchases.PurchaseItem(*purchases.FindIAPData(name), {.productParameters = {.source = "test"}});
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

    beginToBuy(game, "GemsCone").cancel();  // as when the card that asked is rebuilt
    payAtStore(game);
    EXPECT_FALSE(*ApplicationService::BlockApplicationChanges);
    ASSERT_EQ(purchases.size(), 1u);
    EXPECT_FLOAT_EQ(purchases[0].Cost, 4.99f);
    EXPECT_EQ(reports().back().TransactionID, game.service<LocalStore>().CompletedPurchase("gems_2")->OrderId);
    EXPECT_EQ(reports().back().ProductDetails.PriceCurrencyCode, "XTS");
    EXPECT_EQ(reports().back().ProductParameters->source, "test");
    EXPECT_TRUE(game.service<IAPService>().PendingEvents().Entries().empty());

    game.kill();
    game.start();
    game.wait(2);
    EXPECT_EQ(game.wallet(Gem), gems + 550);
}

TEST(Purchases, TheRewardScreenIsUncoveredSoonAfterPaying) {
    Driver game({.level = 3});
    buyProduct(game, "DareDiriSmall");
    game.waitFor(POPUP_MULTIREWARDS);
}

}  // namespace purchase_flow
