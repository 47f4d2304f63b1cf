// Tests the shop during an event. Purchases for the event stay in it; all others are kept when it ends.
#include <gtest/gtest.h>

#include "analytics/api/GrantChestAnalyticEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/time/TimeService.h"
#include "engine/canvas/group.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "shop/web/XsollaService.h"

namespace event_shop {
using namespace TollmarkPanelIds;
using enum CurrencyTypes;

struct EventShop : testing::Test {
    Driver game{eventPlayer()};
    const double elixirAtHome = game.wallet(Elixir);

    EventShop() {
        enterEvent(game);
        game.backToLevel();
        openShop(game);
    }
};

TEST_F(EventShop, GemsAreThoseOfTheWholeGameAndElixirIsTheEvents) {
    const double elixir = game.wallet(Elixir);
    setGems(game, 0);
    game.picture("event_shop");
    game.tap(HUD, "Packs/GemsPinch");
    payAtStore(game);
    game.tap(HUD, "ElixirVial");
    game.tap(POPUP_ELIXIR_PURCHASE, "Buy");
    game.backToLevel();
    EXPECT_EQ(game.wallet(Elixir), elixir + 1000);
    leaveEvent(game);
    EXPECT_EQ(game.wallet(Gem), 50);
    EXPECT_EQ(game.wallet(Elixir), elixirAtHome);
}

TEST_F(EventShop, TellsTheOddsOfTheChestThatComesWithAGameWithoutAds) {
    const auto& odds = game.record<UIShowAllChestProbabilitiesPopupEvent>();
    const auto& opened = game.record<GrantChestAnalyticEvent>();
    game.tap(HUD, "Offers/RemoveAds/Card");
    game.tap(POPUP_REMOVE_ADS, "Goods/Chest");
    game.tap(POPUP_CHESTPROBABILITIES, "Close");
    game.tap(POPUP_REMOVE_ADS, "Buy");
    payAtStore(game);
    const ChestRewardPreview promised = game.service<ChestFactory>().GetChestRewardPreview(odds.at(0));
    EXPECT_EQ(opened.at(0).ChestRewardContentsArgs->CurrencyRewards, promised.CurrencyRewardsRanges);
    EXPECT_EQ(opened.at(0).ForceMainCampaign, odds[0].ForceMainGame);
}

TEST_F(EventShop, HasTheWebShopOnceItIsOpenAtHome) {
    const auto& webShop = game.service<XsollaService>();
    EXPECT_FALSE(webShop.IsAvailable());
    game.service<IPlayerDataService>().MainSection<SystemUnlockSaveData>()->UnlockedSystems.push_back(
        SystemUnlockingTypes::XsollaPurchasing);
    EXPECT_TRUE(webShop.IsAvailable());
}

TEST_F(EventShop, AWebOrderThatAClosedWindowCutOffComesAtTheNextStart) {
    const double gems = game.wallet(Gem);
    game.service<XsollaService>()
        .BuyOnXsolla(*game.service<IAPService>().FindIAPData("GemsCone"), "pnl_store")
        .cancel();
    payAtStore(game);
    game.restart();
    game.waitFor(POPUP_XSOLLAPURCHASE);
    game.tap(POPUP_XSOLLAPURCHASE, "Claim");
    game.backToLevel();
    EXPECT_EQ(game.wallet(Gem), gems + 605);
}

TEST_F(EventShop, AChestOfTheWebShopSaysThatItWaitsAtHome) {
    game.service<XsollaService>()
        .BuyOnXsolla(*game.service<IAPService>().FindIAPData("GemsBucket"), "pnl_store")
        .cancel();
    payAtStore(game);
    game.tap(POPUP_XSOLLAPURCHASE, "Claim");
    game.waitFor(POPUP_MULTIREWARDS);
    const auto isSeen = [&](const char* sign) {
        return game.find(POPUP_MULTIREWARDS, sign).get<CanvasGroup>()->alpha() > 0.9f;
    };
    // The first sign is shown while the chest is closed, the second one beside its contents.
    for (const char* sign : {"Boards/Home", "Boards/HomeNote"}) {
        game.waitUntil("the sign", [&] {
            if (isSeen(sign)) return true;
            tapRewardScreen(game);
            game.wait(1);
            return false;
        });
        game.picture(sign + 7);
    }
}

TEST_F(EventShop, LeavesTheGuidesGiftAtHome) {
    game.service<StoreService>().GiveChest(
        Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
    EXPECT_NE(game.text(HUD, "Chests/Golden/Price"), "Free");
    leaveEvent(game);
    game.backToLevel();
    openShop(game);
    EXPECT_EQ(game.text(HUD, "Chests/Golden/Price"), "Free");
}

TEST_F(EventShop, SellsNoChestOfWumblesWhichAnEventHasNot) {
    EXPECT_EQ(game.find(HUD, "Content/Chests").allBelow<PurchasableChestCardUI>(false).size(), 3u);
}

TEST_F(EventShop, SellsNothingThatEndsWithItInItsLastMinutes) {
    game.backToLevel();
    game.account().ActiveLTEData->EndDate = game.now() + TimeSpan::FromMinutes(16);
    openShop(game);
    EXPECT_TRUE(game.sees(HUD, "ElixirVial"));
    game.service<TimeService>().SkipClockOnly(120);
    game.frame();
    game.picture("last_minutes");
    EXPECT_FALSE(game.sees(HUD, "ElixirVial"));
    EXPECT_TRUE(game.find(HUD, "Content/Chests").allBelow<PurchasableChestCardUI>(false).empty());
    EXPECT_TRUE(game.sees(HUD, "TimeSkip30m")) << "it still helps";
}

TEST_F(EventShop, APanelThatWasOpenBeforeItsLastMinutesSellsNothingEither) {
    setGems(game, 1000);
    const std::string card = game.service<CardService>().GetAllUnlockedCardsOfRarity(CardRarityTypes::Common).at(0);
    giveCards(card, 100);
    game.grant(Elixir, -game.wallet(Elixir));
    for (const PanelID panel : {POPUP_SHOP_CHEST_PURCHASE, POPUP_NOT_ENOUGH_RESOURCES}) {
        game.account().ActiveLTEData->EndDate = game.service<TimeService>().Now() + TimeSpan::FromMinutes(16);
        game.wait(1);
        if (panel == POPUP_SHOP_CHEST_PURCHASE) {
            game.tap(HUD, "Chests/Golden");
        } else {
            publish(UIShowCardInfoPopupEvent{.CardID = card});
            game.tap(POPUP_CARD_INFO, "Buy");
        }
        game.waitFor(panel);
        game.service<TimeService>().SkipClockOnly(120);
        game.tap(panel, "Buy");
        game.waitUntilGone(panel);
        EXPECT_EQ(game.wallet(Gem), 1000);
    }
    publish(UIShowCardInfoPopupEvent{.CardID = card});
    game.waitFor(POPUP_CARD_INFO);
    game.picture("last_minutes_card");
    EXPECT_FALSE(game.canTap(POPUP_CARD_INFO, "Buy")) << "what is not sold is not offered";
}

TEST_F(EventShop, MinutesThatWerePaidBeforeAKillComeAlsoWhenTheEventIsOver) {
    game.tap(HUD, "DareDiriSmallFirst");
    game.waitUntil("the dialog", [&] { return game.service<MockPlatformDialog>().Shown(); });
    game.service<MockPlatformDialog>().Press(LocalBilling::Pay);
    game.frame();
    game.kill();
    game.start(TimeSpan::FromDays(5));
    game.backToLevel();
    const DateTime end(game.account().BattlePassSaveData->DareDiriReductionEndTimeStamp);
    EXPECT_NEAR((end - game.now()).TotalMinutes(), 120, 2);
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
}

}  // namespace event_shop
