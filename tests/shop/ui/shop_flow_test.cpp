// Flow tests for the shop screen and its popups.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "backend/api/IRemoteFeatureLocks.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/unlocks/unlock_level.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/pointer.h"
#include "events/lte/event_player.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "localisation/LocManager.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/chests/AllChestProbabilityPopup.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/offers/offers.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/store_dialog.h"
#include "shop/ui/ShopScreen.h"
#include "shop/ui/cards/ProductCards.h"
#include "shop/ui/shopper.h"
#include "shop/web/XsollaService.h"
#include "support/ads.h"
#include "support/whole_saves.h"

namespace {
using namespace TollmarkPanelIds;
constexpr CurrencyTypes Gem = CurrencyTypes::Gem;
constexpr int TenMinuteSkip = 41010;

std::vector<std::string> packsIn(const SceneObject& list) {
    std::vector<std::string> names;
    for (const auto* card : list.allBelow<IAPCard>(false)) names.push_back(card->object().name);
    return names;
}

// Returns how far a section's header is below the top of the list.
float depthOf(const Driver& game, const std::string& section) {
    const SceneObject& header = game.find(HUD, "ShopScreen/List/" + section + "Header");
    return header.parent()->rectangle()->rect().top() - header.localPosition().y - header.rectangle()->rect().top();
}

const ClaimAnalyticEvent& lastClaim(const std::vector<ClaimAnalyticEvent>& claims, std::string_view source) {
    const auto found = std::ranges::find(claims.rbegin(), claims.rend(), source, &ClaimAnalyticEvent::ClaimSource);
    if (found == claims.rend()) throw std::runtime_error("Nothing was reported of " + std::string(source));
    return *found;
}

TEST(ShopFlow, WritesAmountsInTheLanguageThatWasJustChosen) {
    Driver game({.level = 2});
    openShop(game);
    EXPECT_EQ(game.text(HUD, "Packs/GemsJar/Amount"), "1,200");
    LocManager::SetLanguage(LocLanguages::German);
    game.wait(0.1);
    EXPECT_EQ(game.text(HUD, "Packs/GemsJar/Amount"), "1.200");
}

TEST(ShopFlow, SellsTheRestWhenOperatorsTakeOneThingOffAShelf) {
    const auto without = [](const char* goods, const char* shelf, const char* asset) {
        return format(R"({{"{}": [{{"Key": "{}", "NestedChanges": [
            {{"Key": "1", "NestedChanges": [{{"Key": "{}", "Value": "null"}}]}}]}}]}})",
                      asset, shelf, goods);
    };
    for (const auto& [change, mistake] :
         {std::pair(without("Data", "AllGemIAPsData", "shop/Purchases"), "the gem pack  does not begin"),
          {without("Data", "AllDareDiriIAPsData", "shop/Purchases"), "the dare diri pack  does not begin"},
          {without("Reward", "AllElixirStoreItems", "rewards/Store"), "an item needs its Reward"},
          {R"({"ElixirBottle": [{"Key": "RewardHolder", "Value": null}]})", "an item needs its Reward"},
          {without("Item", "AllConsumableItems", "rewards/Store"), "an item needs its Item"},
          {R"({"GemsPinch": [{"Key": "AllRewards", "Value": null}]})", "GemsPinch does not begin"},
          {R"({"DareDiriSmallFirst": [{"Key": "AllRewards", "Value": null}]})", "SmallFirst does not begin"}}) {
        SCOPED_TRACE(change);
        Driver game({.level = 6, .prepare = [&](Scope&) { ApplyChangesFromJson(change); }});
        game.expectError(mistake);
        openShop(game);
        for (const char* other : {"Packs/GemsJar", "Chests/Silver", "DareDiriLargeFirst"})
            EXPECT_TRUE(game.sees(HUD, other)) << other;
    }
}

TEST(ShopFlow, ABadgeCountsInTheUnitsOfThePlayersLanguage) {
    Driver game({.level = 5, .language = "Japanese"});
    openShop(game);
    EXPECT_EQ(game.text(HUD, "DareDiriSmallFirst/Discount/Label"), "1時間 x2");
}

TEST(ShopFlow, AllGoodsLieOnTheBackgroundThatTheCampaignNames) {
    Driver game({.level = 9, .prepare = [](Scope&) {
                     Asset<UIPopupsSettings>("settings/ui/Popups")->ChestCard_BackgroundSpriteId = "shop_tile_gold";
                 }});
    openShop(game);
    for (const char* tile : {"GemsPinch", "ElixirVial", "TimeSkip30m", "Chests/Golden", "Chests/FreeChest"})
        EXPECT_EQ(game.find(HUD, tile).get<Image>()->overrideSprite(), "shop_tile_gold") << tile;
}

TEST(ShopFlow, WhoLacksGemsForATimeSkipCancelsFailsPaysAndBuysIt) {
    Driver game({.level = 5});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    const int skips = game.service<InventoryService>().CountOf(TenMinuteSkip);
    setGems(game, 40);
    openShop(game);
    game.tap(HUD, "Consumables/TimeSkip2h");
    game.tap(POPUP_ITEM_PURCHASE, "Buy");
    EXPECT_EQ(shortfalls.at(0).GemsNeeded, 35);
    for (const auto answer : {cancelAtStore, failAtStore, payAtStore}) {
        EXPECT_EQ(game.wallet(Gem), 40);
        game.tap(POPUP_NOT_ENOUGH_GEMS, "GemsPinch");
        answer(game);
    }
    game.waitUntilGone(POPUP_NOT_ENOUGH_GEMS);
    const Json engagement =
        lastClaim(claims, "ItemPurchasePopup|NotEnoughGemsPopup|GemsPopupEngagement").ClaimSourceParameters;
    EXPECT_EQ(engagement["PopUpEngagement"].asText(), "PURCHASED");
    EXPECT_EQ(engagement["OfferPuchased"].asText(), "GemsPinch");

    game.tap(POPUP_ITEM_PURCHASE, "Buy");
    game.waitFor(POPUP_GAINED_CONSUMABLES);
    game.waitUntilGone(POPUP_GAINED_CONSUMABLES);
    EXPECT_TRUE(game.canTap(HUD, "Consumables/TimeSkip2h")) << "back at the same shelf";
    game.kill();
    game.start();
    EXPECT_EQ(game.wallet(Gem), 65);
    EXPECT_EQ(game.service<InventoryService>().CountOf(TenMinuteSkip), skips + 12);
}

TEST(ShopFlow, ElixirIsPaidOnceAndNotByTheTapThatOpenedIt) {
    Driver game({.level = 3});
    const auto& transactions = game.record<TransactionAnalyticEvent>();
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    setGems(game, 600);
    openShop(game);
    game.tap(HUD, "ElixirBottle");
    game.wait(0.3);
    EXPECT_FALSE(game.canTap(POPUP_ELIXIR_PURCHASE, "Buy"));
    game.tap(POPUP_ELIXIR_PURCHASE, "Buy");
    EXPECT_FALSE(game.canTap(POPUP_ELIXIR_PURCHASE, "Buy"));
    EXPECT_EQ(transactions.back().TransactionClassification, TransactionClassificationTypes::FromStore);
    game.restart();
    EXPECT_EQ(game.wallet(Gem), 350);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 5500);
}

TEST(ShopFlow, WhoTapsOnBuysNothingThatHasAppearedUnderTheFinger) {
    const struct {
        PanelID panel;
        const char* button;
        void (*open)();
    } cases[] = {
        {POPUP_NOT_ENOUGH_RESOURCES, "Popup/Buy",
         [] {
             publish(UIShowNotEnoughResourcesPopupEvent{.MissingCurrencyCount = 1300,
                                                        .MissingCurrency = CurrencyTypes::Elixir});
         }},
        {POPUP_REMOVE_ADS, "Subscribe/Prices/Buy", [] { publish(UIShowRemoveAdsPopupEvent()); }},
        {POPUP_NOT_ENOUGH_GEMS, "GemsPinch", [] { publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 20}); }},
        {POPUP_NOT_ENOUGH_GEMS, "Offer/Picture", [] { publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 320}); }}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.panel.ToString());
        Driver game({.level = 5});
        setGems(game, 1000);
        const auto hasPaid = [&] { return game.wallet(Gem) != 1000 || game.service<MockPlatformDialog>().Shown(); };
        each.open();
        game.frame();
        for (const double pause : {0.0, 0.5, 1.5}) {  // seconds; 1.5 is the pace of tapping through a chest
            for (int tap = 0; tap < 4; ++tap) {
                const Rectangle& button = *game.find(each.panel, each.button).rectangle();
                game.tapScreen(button.toScreen(button.rect().center()));
                game.wait(pause);
            }
            EXPECT_FALSE(hasPaid()) << pause;
        }
        game.wait(3);
        game.tap(each.panel, each.button);
        game.wait(0.5);
        EXPECT_TRUE(hasPaid());
        game.kill();
    }
}

TEST(ShopFlow, ItemsThatCannotBeGrantedCostNothing) {
    Driver game({.level = 5});
    const auto& purchases = game.record<MissingResourcesPurchasedEvent>();
    setGems(game, 500);
    publish(UIShowConsumablePurchasePopupEvent{"TimeSkip30m"});
    publish(UIShowNotEnoughConsumablesPopupEvent{41030, 2});
    EXPECT_EQ(game.text(POPUP_NOT_ENOUGH_CONSUMABLES, "Amount"), "<color=green>+ 1h</color>");
    std::erase_if(game.service<ConfigService>().GetGlobalConfig<InventorySettings>().AllItems,
                  [](const auto& item) { return item->Id == ElementId(41030); });
    game.expectError("41030");
    game.expectError("[NotEnoughConsumablesPopup] Unable to grant");
    game.expectError("unable to grant the player the purchased items");
    game.tap(POPUP_NOT_ENOUGH_CONSUMABLES, "Buy");
    game.tap(POPUP_NOT_ENOUGH_CONSUMABLES, "Close");
    game.tap(POPUP_ITEM_PURCHASE, "Buy");
    EXPECT_EQ(game.wallet(Gem), 500);
    EXPECT_TRUE(purchases.empty());
}

TEST(ShopFlow, NoSaveHoldsOneSideOfATradeOnly) {
    const struct {
        PanelID popup;
        void (*open)();
    } trades[] = {
        {POPUP_ITEM_PURCHASE, [] { publish(UIShowConsumablePurchasePopupEvent{"TimeSkip2h"}); }},
        {POPUP_ELIXIR_PURCHASE, [] { publish(UIShowElixirPurchasePopupEvent{.ElixirDataID = "ElixirBottle"}); }},
        {POPUP_NOT_ENOUGH_CONSUMABLES, [] { publish(UIShowNotEnoughConsumablesPopupEvent{TenMinuteSkip, 3}); }},
        {POPUP_NOT_ENOUGH_RESOURCES,
         [] {
             publish(UIShowNotEnoughResourcesPopupEvent{.MissingCardsCount = CardCopies{"FudgeCard", 5},
                                                        .MissingCurrencyCount = 50,
                                                        .MissingCurrency = CurrencyTypes::Elixir});
         }},
    };
    Driver game({.level = 5});
    setGems(game, 5000);
    const auto owned = [&] {
        return std::pair(goodsOf(game), game.service<InventoryService>().CountOf(TenMinuteSkip));
    };
    for (const auto& [popup, open] : trades) {
        SCOPED_TRACE(popup.ToString());
        open();
        expectWholeSaves(game, owned, [&, id = popup] { game.tap(id, "Buy"); });
        game.backToLevel();
    }
}

TEST(ShopFlow, TheBagUsesTheSkipsThatGemsHaveBought) {
    Driver game({.level = 5});
    auto& inventory = game.service<InventoryService>();
    inventory.RevokeItems(TenMinuteSkip, inventory.CountOf(TenMinuteSkip));
    setGems(game, 15);
    game.tap(HUD, "Bag");
    game.tap(POPUP_INVENTORY_USE, "Use");
    game.tap(POPUP_NOT_ENOUGH_CONSUMABLES, "Buy");
    game.waitFor(POPUP_CONSUME_TIME_SKIP_SEQUENCE);
    game.backToLevel();
    EXPECT_EQ(game.wallet(Gem), 8);
    EXPECT_EQ(inventory.CountOf(TenMinuteSkip), 0);

    setGems(game, 31);
    publish(UIShowNotEnoughConsumablesPopupEvent{TenMinuteSkip, 3});
    game.tap(POPUP_NOT_ENOUGH_CONSUMABLES, "Buy");
    EXPECT_EQ(game.wallet(Gem), 12);
    EXPECT_EQ(inventory.CountOf(TenMinuteSkip), 3);
}

TEST(ShopFlow, AnUpgradeGoesOnWhenGemsHaveBoughtItsCardsAndElixir) {
    Driver game({.level = 3});
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    const CardInstance& card = cardOf(game, "FudgeCard");
    const int level = card.CardLevel();
    giveCards("FudgeCard", -card.CardAmount());
    game.grant(CurrencyTypes::Elixir, -game.wallet(CurrencyTypes::Elixir));
    const auto& prices = game.service<GemPrices>();
    const double price = prices.CalculateGemCostForCard(card.CardRarity(), card.GetNextUpgradeCostCards()) +
                         prices.CalculateGemCostForElixirs(CurrencyTypes::Elixir, card.GetNextUpgradeCostCurrency());
    setGems(game, price - 1);
    publish(UIShowCardInfoPopupEvent{.CardID = "FudgeCard"});
    game.tap(POPUP_CARD_INFO, "Buy");
    game.tap(POPUP_NOT_ENOUGH_RESOURCES, "Buy");
    EXPECT_EQ(shortfalls.at(0).GemsNeeded, 1);
    EXPECT_EQ(shortfalls.at(0).PurchaseSource, "CardUpgradePopup|NotEnoughResourcesPopup");
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");

    game.grant(Gem, 3);
    game.tap(POPUP_NOT_ENOUGH_RESOURCES, "Buy");
    game.waitFor(POPUP_CARD_UPGRADE);
    game.backToLevel();
    EXPECT_EQ(card.CardLevel(), level + 1);
    EXPECT_EQ(game.wallet(Gem), 2);
}

TEST(ShopFlow, TheGemsThatAreMissingChooseThePacks) {
    const struct {
        double missing;
        std::vector<std::string> packs;
    } cases[] = {{100.9, {"GemsPinch", "GemsCone", "GemsJar"}},
                 {101, {"GemsCone", "GemsJar", "GemsBucket"}},
                 {7000, {"GemsCart", "GemsHeap"}},
                 {90000, {"GemsHeap"}}};
    Driver game({.level = 3});
    auto& onSale = Asset<IAPSettings>("settings/shop/Purchases")->AllGemIAPsData;
    onSale.clear();
    for (const char* pack : {"GemsPinch", "GemsCone", "GemsJar", "GemsBucket", "GemsCart", "GemsHeap"})
        onSale.push_back({.Data = Asset<IAPData>(format("GameData/shop/products/{}", pack)), .ShowRegularIAP = true});
    game.service<ConfigService>().NeedDynamicConfig<OfferSettings>().GemBridgeOffers.clear();
    const auto& declines = game.record<NotEnoughGemsDeclinedEvent>();
    for (const auto& [missing, packs] : cases) {
        publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = missing, .HideStoreShortcut = packs.size() == 1});
        EXPECT_EQ(packsIn(game.find(POPUP_NOT_ENOUGH_GEMS)), packs) << missing;
        EXPECT_EQ(game.sees(POPUP_NOT_ENOUGH_GEMS, "Shop"), packs.size() > 1);
        game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");
    }
    EXPECT_EQ(declines.size(), 3u);

    const auto& claims = game.record<ClaimAnalyticEvent>();
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 5, .PurchaseSource = "Test"});
    EXPECT_EQ(game.text(POPUP_NOT_ENOUGH_GEMS, "Shop"), "Free gems in the shop!");
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Shop");
    game.wait(0.5);
    EXPECT_NEAR(depthOf(game, "Gems"), 0, 0.1);
    EXPECT_EQ(lastClaim(claims, "Test|NotEnoughGemsPopup|GemsPopupEngagement")
                  .ClaimSourceParameters["PopUpEngagement"]
                  .asText(),
              "STOREOPENED");
}

TEST(ShopFlow, ABargainStandsBesideItsPackUntilItEndsOrIsBought) {
    Driver game({.level = 5});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    setGems(game, 0);
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 300});
    EXPECT_EQ(packsIn(game.find(POPUP_NOT_ENOUGH_GEMS)), std::vector<std::string>{"GemsCone"});
    offersOf(game).RemoveOffer(offersOf(game).GetOfferInstance("BridgeCone"));
    EXPECT_EQ(packsIn(game.find(POPUP_NOT_ENOUGH_GEMS)).size(), 3u);
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");

    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 30, .PurchaseSource = "Test"});
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Offer/Buy");
    payAtStore(game);
    tapThroughRewards(game);
    EXPECT_FALSE(game.shows(POPUP_NOT_ENOUGH_GEMS));
    EXPECT_EQ(game.wallet(Gem), 150);
    EXPECT_EQ(
        lastClaim(claims, "Test|NotEnoughGemsPopup|GemsPopupEngagement").ClaimSourceParameters.write(),
        R"({"OffersSeen":["GemsPinch","BridgePinch"],"PopUpEngagement":"PURCHASED","OfferPuchased":"BridgePinch"})");
}

TEST(ShopFlow, OffersStandInTheirOrderWithoutBargainsAndOneThatIsBoughtGoes) {
    Driver game({.level = 7, .date = chainDay()});
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 30});
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");
    offersOf(game).AddManualOffer(*OfferData::Find("GatePicnic"), true, 60);
    openShop(game);
    const auto rows = [&] {
        std::vector<std::string> names;
        for (const SceneObject* row : game.find(HUD, "Content/Offers").children()) {
            if (row->active()) names.push_back(row->name);
        }
        return names;
    };
    const std::string weekly = liveOffer(game, OfferTypes::WeeklyOffers);
    EXPECT_EQ(rows(), (std::vector<std::string>{"RemoveAds", "GatePicnic", "PicnicTrail", weekly}));
    game.picture("offer_rows");
    game.tap(HUD, "Offers/GatePicnic/Buy");
    payAtStore(game);
    tapThroughRewards(game);
    EXPECT_EQ(rows(), (std::vector<std::string>{"RemoveAds", "PicnicTrail", weekly}));
}

TEST(ShopFlow, BeforeTheShopOpensNoGemsAreOffered) {
    Driver game({.level = levelWith(SystemUnlockingTypes::Store) - 1});
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = 5});
    game.waitFor(POPUP_NOT_ENOUGH_GEMS);
    EXPECT_TRUE(packsIn(game.find(POPUP_NOT_ENOUGH_GEMS)).empty());
    EXPECT_FALSE(game.canTap(POPUP_NOT_ENOUGH_GEMS, "Shop"));
}

TEST(ShopFlow, FreeGemsComeFirstThenThoseOfAVideoWhichAnyClosingShowsOnce) {
    Driver game({.level = 3});
    const auto& releases = game.record<ReleaseReserveHudCurrencyEvent>();
    setGems(game, 0);
    openShop(game);
    game.tap(HUD, "FreeGems");
    game.tapScreen(Pointer::current().position());
    EXPECT_EQ(game.wallet(Gem), 10);
    EXPECT_FALSE(game.shows(POPUP_FREE_GEMS)) << "the second click opens nothing";
    EXPECT_TRUE(game.sees(HUD, "FreeGems/Video"));

    game.tap(HUD, "FreeGems");
    EXPECT_EQ(game.text(POPUP_FREE_GEMS, "Timer/Header"), "Next free gems in");
    game.tap(POPUP_FREE_GEMS, "Video/Ready");
    watchAd(game);
    EXPECT_EQ(game.wallet(Gem), 20);
    EXPECT_FALSE(game.sees(POPUP_FREE_GEMS, "Close"));
    EXPECT_TRUE(releases.empty());
    game.back();
    game.waitUntilGone(POPUP_FREE_GEMS);
    EXPECT_EQ(game.text(HUD, "FreeGems/Price"), "See you later!");
    game.account().StoreData->LastFreeGemsTimeStamp = game.now().Ticks();
    game.tap(HUD, "FreeGems");
    EXPECT_TRUE(game.sees(POPUP_FREE_GEMS, "NotReady"));
    EXPECT_EQ(game.text(POPUP_FREE_GEMS, "Timer/Header"), "Next video in");
    removeAds(game);
    EXPECT_EQ(game.text(POPUP_FREE_GEMS, "Timer/Header"), "Next free gems in");
    game.tap(POPUP_FREE_GEMS, "Close");
    ASSERT_EQ(releases.size(), 1u);
    EXPECT_EQ(releases[0].Amount, 10);

    game.restart(TimeSpan::FromHours(7));
    openShop(game);
    for (int claim = 0; claim < 2; ++claim) game.tap(HUD, "FreeGems");
    EXPECT_EQ(game.wallet(Gem), 40);
}

TEST(ShopFlow, AVideoLeavesTheFreeOneThatHasComeMeanwhile) {
    Driver game({.level = 3});
    auto& gems = game.service<StoreService>();
    auto& chests = game.service<FreeChestFactory>();
    openShop(game);
    for (int i = 0; i < 2; ++i) game.tap(HUD, "FreeGems");
    game.tap(POPUP_FREE_GEMS, "Video/Ready");
    game.account().StoreData->StoredFreeGems = 1;
    watchAd(game);
    EXPECT_EQ(gems.GetStoredFreeGemsAmount(), 1);
    EXPECT_EQ(gems.GetStoredAdFreeGemsAmount(), 0);
    game.backToLevel();

    openShop(game);
    game.tap(HUD, "FreeChest");
    game.tap(POPUP_SHOP_FREECHEST_CLAIM, "Claim");
    tapThroughRewards(game);
    ASSERT_EQ(chests.GetFreeChestAmount(), 0);
    game.tap(POPUP_SHOP_FREECHEST_CLAIM, "Video/Ready");
    chests.GiveFreeChest();
    watchAd(game);
    EXPECT_EQ(chests.GetFreeChestAmount(), 1);
    EXPECT_EQ(chests.GetAdChestAmount(), 0);
}

TEST(ShopFlow, DareDiriMinutesAddUpAndOnlyTheFirstPurchaseIsDoubled) {
    Driver game({.level = 6});
    openShop(game);
    const DateTime start = game.now();
    for (const char* pack : {"DareDiriSmallFirst", "DareDiriSmall"}) {
        EXPECT_EQ(packsIn(game.find(HUD, "Content/DareDiri")).at(0), pack);
        game.tap(HUD, pack);
        payAtStore(game);
        game.wait(2);
        game.picture(pack);
        EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "Source/Name"), "Short fuse");
        tapThroughRewards(game);
    }
    EXPECT_EQ(game.text(HUD, "DareDiriHeader/Count"), "Golden bombs on call");
    game.account().BattlePassSaveData->IsPremium = true;
    game.restart();
    openShop(game);
    EXPECT_EQ(game.text(HUD, "DareDiriHeader/Count"), "Your golden bombs, sooner");
    for (const bool isPassLocked : {true, false}) {
        auto& locked = game.service<IRemoteFeatureLocks>().RemoteLockedFeatures;
        locked.assign(isPassLocked, SystemUnlockingTypes::BattlePass);
        publish(SystemsUpdatedEvent());
        game.wait(0.5);
        EXPECT_EQ(game.text(HUD, "DareDiriHeader/Count") == "Golden bombs on call", isPassLocked);
    }
    BattlePassSaveData& pass = *game.account().BattlePassSaveData;
    const DateTime end(pass.DareDiriReductionEndTimeStamp);
    EXPECT_NEAR((end - start).TotalSeconds(), 180 * 60, 30);

    // End the battle pass season, with no unclaimed rewards left.
    pass.BattlePassScheduleStartTimeStamp = pass.BattlePassEndDateTimestamp = 0;
    pass.ClaimedRewardsStr = pass.ClaimedPremiumRewardsStr = "1";
    game.waitUntil("the next season begins", [&] { return !pass.IsPremium; });
    EXPECT_EQ(game.text(HUD, "DareDiriHeader/Count"), "Golden bombs on call");
}

TEST(ShopFlow, SectionsComeWithTheLevels) {
    const struct {
        int level;
        bool offers, consumables, web;
        const char* inChests;
    } cases[] = {
        {3, false, false, false, "Cards"}, {5, true, true, false, "Cards"}, {10, true, true, true, "Cards or Wumbles"}};
    for (const auto& [level, offers, consumables, web, inChests] : cases) {
        SCOPED_TRACE(level);
        Driver game({.level = level});
        openShop(game);
        EXPECT_EQ(game.sees(HUD, "Offers/RemoveAds"), offers);
        EXPECT_EQ(game.sees(HUD, "OffersHeader"), offers);
        EXPECT_EQ(game.sees(HUD, "ConsumablesHeader"), consumables);
        EXPECT_EQ(bool(game.find(HUD).getBelow<ShopScreen>()->CheapestPurchasableTimeSkipCardUI()), consumables);
        EXPECT_EQ(game.sees(HUD, "WebHeader"), web);
        EXPECT_EQ(game.sees(HUD, "WebBanner"), web);
        EXPECT_EQ(game.text(HUD, "ChestsHeader/Count"), inChests);
    }
}

TEST(ShopFlow, HeadersStickAndPushAndARebuildLeavesTheListWhereItIs) {
    Driver game({.level = 5});
    publish(UIShowShopEvent{ShopGroups::Chests});
    game.wait(1);
    EXPECT_NEAR(depthOf(game, "Chests"), 0, 0.1);
    ScrollView& list = *game.find(HUD, "ShopScreen/List").get<ScrollView>();
    const auto scrollBy = [&](float way) {
        list.content().setAnchoredPosition(list.content().anchoredPosition() + Vec2{0, way});
        game.frame();
    };
    scrollBy(depthOf(game, "Gems") - 200);
    EXPECT_NEAR(depthOf(game, "Chests"), 0, 0.1);
    scrollBy(160);
    EXPECT_LT(depthOf(game, "Chests"), -40);

    publish(SystemsUpdatedEvent());
    game.wait(1);
    EXPECT_NEAR(depthOf(game, "Gems"), 40, 0.1);
}

TEST(ShopFlow, APlusLeadsToItsGroupAlsoWhileAnotherTabSlidesIn) {
    for (const char* tab : {"Cards", "Shop"}) {
        Driver game({.level = 5});
        game.tap(HUD, format("Tabs/{}", tab));
        game.tap(HUD, "Gem/Plus");
        game.wait(1.5);
        EXPECT_NEAR(depthOf(game, "Gems"), 0, 0.1) << tab;
    }
}

TEST(ShopFlow, ADoubleTapOnItsTabClosesNothingThatOpensInIt) {
    Driver game({.level = 5});
    for (int i = 0; i < 2; ++i) game.tap(HUD, "Tabs/Shop");
    game.tap(HUD, "ElixirBottle");
    game.waitFor(POPUP_ELIXIR_PURCHASE);
    game.wait(0.5);
    EXPECT_TRUE(game.shows(POPUP_ELIXIR_PURCHASE));
}

TEST(ShopFlow, InAWideWindowAListScrollsBesideItsColumnToo) {
    Driver game({.level = 5});
    Screen::current().resize({1920, 1080});
    for (const auto& [tab, screen] :
         {std::pair("Tabs/Shop", "ShopScreen"), std::pair("Tabs/Cards", "CardCollectionScreen/Body")}) {
        game.tap(HUD, tab);
        game.wait(1);
        const SceneObject& content = game.find(HUD, std::string(screen) + "/List/Window/Content");
        for (const float x : {20.f, 1900.f}) {
            const auto scrolls = [&](const std::function<void()>& how) {
                const float before = content.localPosition().y;
                how();
                return content.localPosition().y > before + 20;
            };
            EXPECT_TRUE(scrolls([&] { game.swipe({x, 300}, {x, 400}); })) << screen << " by a finger at " << x;
            game.wait(2);
            EXPECT_TRUE(scrolls([&] {
                Pointer::current().move({x, 500});
                Pointer::current().turnWheel(-1);
                game.wait(0.2);
            })) << screen
                << " by the wheel at " << x;
        }
    }
}

TEST(ShopFlow, TheBannerLeadsToTheWebShopWhosePackIsPaidAndClaimed) {
    Driver game({.level = 10});
    const auto& odds = game.record<UIShowAllChestProbabilitiesPopupEvent>();
    setGems(game, 0);
    openShop(game);
    game.tap(HUD, "WebBanner");
    EXPECT_GT(depthOf(game, "Web"), 100) << "it takes a moment";
    game.wait(0.5);
    EXPECT_NEAR(depthOf(game, "Web"), 0, 0.1);
    game.tap(HUD, "WebHeader/Info");
    game.tap(POPUP_LTE_INFO, "Continue");

    EXPECT_FALSE(game.sees(HUD, "Web/GemsJar/Odds"));
    game.tap(HUD, "Web/GemsCart/Odds");
    EXPECT_EQ(*odds.at(0).AdditionalCurrencies.Find(Gem), 7700);
    const auto rows = game.waitFor(POPUP_CHESTPROBABILITIES).object().allBelow<ChestProbabilityItem>(false);
    const auto gems = std::ranges::find_if(
        rows, [](const ChestProbabilityItem* row) { return row->object().getBelow<Label>()->text() == "Gems"; });
    ASSERT_NE(gems, rows.end());
    EXPECT_TRUE((*gems)->ItemProbabilityText->object().getBelow<Label>()->text().starts_with("7,700 + "))
        << "the pack's, as its tile says, and the chest's";
    game.tap(POPUP_CHESTPROBABILITIES, "Close");

    game.tap(HUD, "Web/GemsCone");
    payAtStore(game);
    game.waitFor(POPUP_XSOLLAPURCHASE);
    EXPECT_EQ(game.text(POPUP_XSOLLAPURCHASE, "Rewards/0/Amount"), "605") << "it says what has landed";
    publish(UIShowXsollaPurchasePopupEvent());
    game.tap(POPUP_XSOLLAPURCHASE, "Claim");
    tapThroughRewards(game);
    EXPECT_FALSE(game.shows(POPUP_XSOLLAPURCHASE));
    game.restart();
    EXPECT_EQ(game.wallet(Gem), 605);
}

TEST(ShopFlow, AParcelOfTheWebShopSaysHowMuchThePlayersTestGroupGets) {
    Driver game({.level = 10, .prepare = [](Scope&) {
                     Asset<InventorySettings>("settings/rewards/Inventory")->TestGroup = InventoryTestGroup::B;
                 }});
    run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData("ParcelPostBundle"), "test"));
    payAtStore(game);
    game.waitFor(POPUP_XSOLLAPURCHASE);
    EXPECT_EQ(game.text(POPUP_XSOLLAPURCHASE, "Rewards/2/Amount"), "1h") << "half of what the other group gets";
}

// The cards go to the main campaign. If the game looked them up in the event instead, it would log an error, and the
// test would fail.
TEST(ShopFlow, AChestOfTheWebShopShowsItsCardsAlsoInAnEvent) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData("GemsCart"), "test"));
    payAtStore(game);
    game.tap(POPUP_XSOLLAPURCHASE, "Claim");
    tapThroughRewards(game);
}

TEST(ShopFlow, TheReminderOfTheWebShopLeadsThereUnlessThePlayerHasSeenIt) {
    for (const bool hasSeenIt : {true, false}) {
        Driver game({.level = 10});
        const auto& claims = game.record<ClaimAnalyticEvent>();
        setGems(game, 1000);
        openShop(game);
        game.tap(HUD, "ElixirChurn");
        game.waitFor(POPUP_ELIXIR_PURCHASE);
        game.find(HUD, "ShopScreen/List").get<ScrollView>()->setVerticalPosition(1);
        game.tap(POPUP_ELIXIR_PURCHASE, "Buy");
        if (hasSeenIt) game.tap(HUD, "WebBanner");
        game.wait(1);
        game.back();
        game.wait(13);
        ASSERT_EQ(game.shows(POPUP_XSOLLAOFFER), !hasSeenIt);
        if (hasSeenIt) continue;
        game.tap(POPUP_XSOLLAOFFER, "Go");
        game.wait(0.5);
        EXPECT_NEAR(depthOf(game, "Web"), 0, 0.1);
        EXPECT_EQ(lastClaim(claims, "XsollaPopup").ClaimSourceParameters["PopUpEngagement"].asText(), "Opened");
    }
}

TEST(ShopFlow, WithoutAStorePricesAreDashesThatCannotBePressed) {
    Driver game(
        {.level = 5, .prepare = [](Scope& program) { program.get<LocalBilling>().Faults.IsUnavailable = true; }});
    publish(UIShowRemoveAdsPopupEvent{.OfferId = "RemoveAdsWeeklyOneTime"});
    game.waitFor(POPUP_REMOVE_ADS);
    EXPECT_EQ(game.text(POPUP_REMOVE_ADS, "Buy"), "–");
    EXPECT_FALSE(game.canTap(POPUP_REMOVE_ADS, "Buy"));
    EXPECT_FALSE(game.sees(POPUP_REMOVE_ADS, "Discount"));
    publish(UIShowShopEvent{ShopGroups::Gems});
    game.wait(1);
    EXPECT_EQ(game.text(HUD, "Packs/GemsPinch/Price"), "–");
    EXPECT_FALSE(game.canTap(HUD, "Packs/GemsPinch"));
}
}  // namespace
