// Flow tests for the shop's chests, their previews and their odds.
#include <gtest/gtest.h>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/chests/AllChestProbabilityPopup.h"
#include "rewards/ui/chests/ChestPurchasePopup.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "support/ads.h"
#include "support/kill_at.h"

using namespace TollmarkPanelIds;

TEST(ShopChests, OneForGemsIsPaidOnceAndNeitherAtOnceNorWithoutThem) {
    Driver game({.level = 4});
    const auto& chests = game.record<GrantChestEvent>();
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    game.grant(CurrencyTypes::Gem, 200 - game.wallet(CurrencyTypes::Gem));
    openTabOf(game, "Shop");
    game.tap(HUD, "Chests/Royal");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    ASSERT_EQ(shortfalls.size(), 1u);
    EXPECT_EQ(shortfalls[0].GemsNeeded, 200);
    game.backToLevel();

    game.service<StoreService>().GiveChest(
        Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
    openTabOf(game, "Shop");
    game.tap(HUD, "Chests/Silver");
    game.waitFor(POPUP_SHOP_CHEST_PURCHASE);
    EXPECT_FALSE(game.canTap(POPUP_SHOP_CHEST_PURCHASE, "Buy"));
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    game.find(POPUP_SHOP_CHEST_PURCHASE).get<ChestPurchasePopup>()->UI_BuyChest();
    ASSERT_EQ(chests.size(), 1u);
    EXPECT_EQ(chests[0].ChestType, ChestTypes::Silver);
    const auto preview = game.service<ChestFactory>()
                             .GetChestSettings(ChestTypes::Silver)
                             .GetAllCurrencyRewards(chests[0].ProgressionLevel);
    const double* inside = preview.Find(CurrencyTypes::Gem);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 140 + (inside ? *inside : 0));
    tapThroughRewards(game);
    EXPECT_TRUE(game.sees(HUD, "FreeChest")) << "back in the shop";
    EXPECT_EQ(game.text(HUD, "Chests/Golden/Price"), "Free") << "the guide's gift still waits";
}

TEST(ShopChests, AGiftCostsNothingAndIsNoSale) {
    Driver game({.level = 4});
    const auto& chests = game.record<GrantChestEvent>();
    const auto& transactions = game.record<TransactionAnalyticEvent>();
    publish(UIShowChestPurchasePopupEvent{{.ChestType = ChestTypes::Royal}, 99999, true});
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    EXPECT_EQ(chests.size(), 1u);
    for (const auto& each : transactions) EXPECT_NE(each.TransactionMethod, TransactionMethodTypes::SINK);
}

TEST(ShopChests, TheGuidesGiftPromisesAndGivesItsContentsOnceHoweverLateItIsTaken) {
    Driver game({.level = 4});
    const int copies = cardOf(game, "FudgeCard").CardAmount();
    const double gems = game.wallet(CurrencyTypes::Gem);
    openTabOf(game, "Shop");
    game.service<StoreService>().GiveChest(
        Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
    EXPECT_EQ(game.text(HUD, "Chests/Golden/Price"), "Free");
    EXPECT_NE(game.text(HUD, "Chests/Royal/Price"), "Free");
    EXPECT_TRUE(game.sees(HUD, "Chests/Golden/Gift")) << "it looks like all that is free";
    EXPECT_FALSE(game.sees(HUD, "Chests/Royal/Gift"));
    game.picture("GuidesChest");
    game.tap(HUD, "Chests/Golden");
    game.waitFor(POPUP_SHOP_CHEST_PURCHASE);
    game.back();
    game.kill();
    game.start();
    openTabOf(game, "Shop");
    game.tap(HUD, "Chests/Golden");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Odds");
    const auto rows = game.waitFor(POPUP_CHESTPROBABILITIES).object().allBelow<ChestProbabilityItem>(false);
    EXPECT_EQ(rows.back()->object().getBelow<Label>()->text(), "<sprite name=art_fudge> Fudge");
    EXPECT_EQ(rows.back()->object().child("Chance")->get<Label>()->text(), "100%");
    game.picture("FixedOdds");
    game.tap(POPUP_CHESTPROBABILITIES, "Close");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    game.frame();
    game.kill();
    game.start();
    game.backToLevel();
    openTabOf(game, "Shop");
    EXPECT_EQ(cardOf(game, "FudgeCard").CardAmount(), copies + 4);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
    EXPECT_TRUE(game.text(HUD, "Chests/Golden/Price").ends_with("150"));
}

TEST(ShopChests, AGiftPromisesAndGivesNoCardThatTheOperatorsHaveSwitchedOff) {
    Driver game(
        {.level = 4, .prepare = [](Scope&) { Asset<CardData>("GameData/rewards/cards/FudgeCard")->Enabled = false; }});
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    game.service<StoreService>().GiveChest(
        Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
    openTabOf(game, "Shop");
    game.tap(HUD, "Chests/Golden");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Odds");
    const SceneObject& odds = game.waitFor(POPUP_CHESTPROBABILITIES).object();
    EXPECT_EQ(odds.allBelow<ChestProbabilityItem>(false).size(), 1u) << "only the elixir is left";
    game.tap(POPUP_CHESTPROBABILITIES, "Close");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    tapThroughRewards(game);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 40);
}

TEST(ShopChests, TheGuidesGiftIsNotLostByAKillWhileItIsTaken) {
    Driver game({.level = 4});
    const KillAt<GrantChestEvent> moment(game);
    game.service<StoreService>().GiveChest(
        Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
    game.restart();
    openTabOf(game, "Shop");
    game.tap(HUD, "Chests/Golden");
    game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
    moment.kill();
    game.start();
    openTabOf(game, "Shop");
    EXPECT_EQ(game.text(HUD, "Chests/Golden/Price"), "Free");
}

TEST(ShopChests, FreeOnesGoFirstThenThoseForAVideoThenTheClockRuns) {
    Driver game({.level = 3});
    game.restart(TimeSpan::FromHours(13));
    game.backToLevel();
    const auto& chests = game.record<GrantChestEvent>();
    openTabOf(game, "Shop");
    EXPECT_FALSE(game.sees(HUD, "FreeChest/Timer"));
    game.tap(HUD, "FreeChest");
    EXPECT_EQ(game.text(POPUP_SHOP_FREECHEST_CLAIM, "NextRare"), "Chests until <sprite name=silver_chest>: 9");
    game.tap(POPUP_SHOP_FREECHEST_CLAIM, "NextRare");
    EXPECT_EQ(game.text(POPUP_CHEST_INFO, "Preview/Name"), "Silver Chest");
    game.tap(POPUP_CHEST_INFO, "Close");
    for (const char* button : {"Claim", "Claim", "Video/Ready", "Video/Ready"}) {
        EXPECT_FALSE(game.sees(POPUP_SHOP_FREECHEST_CLAIM, "NotReady"));
        game.tap(POPUP_SHOP_FREECHEST_CLAIM, button);
        if (std::string_view(button) != "Claim") watchAd(game);
        tapThroughRewards(game);
    }
    EXPECT_EQ(chests.size(), 4u);
    EXPECT_TRUE(game.sees(POPUP_SHOP_FREECHEST_CLAIM, "NotReady"));
    EXPECT_TRUE(game.text(POPUP_SHOP_FREECHEST_CLAIM, "Timer").starts_with("Next chest in 3h 5"));
    EXPECT_EQ(game.text(HUD, "FreeChest/Price"), "Soon");
}

TEST(ShopChests, TheTileOfAnOfferCountsSeveralAndSaysWhatTheyHold) {
    Driver game;
    SceneObject& hud = game.find(HUD);
    SceneObject& tile = spawn("rewards/ChestTile", hud.scope(), &hud);
    tile.name = "Offered";
    const ChestParameters chest{.ChestType = ChestTypes::Royal, .ProgressionLevel = 5};
    tile.get<ChestCardUI>()->ShowChestCardContent(chest);
    EXPECT_FALSE(game.sees(HUD, "Offered/Amount"));
    tile.get<ChestCardUI>()->ShowChestCardContent(chest, 3);
    EXPECT_EQ(game.text(HUD, "Offered/Amount"), "x3");
    game.picture("ChestTile");
    game.tap(tile);
    EXPECT_EQ(game.text(POPUP_CHEST_INFO, "Preview/Name"), "Royal Chest");
}
