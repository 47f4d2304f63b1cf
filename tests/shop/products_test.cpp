#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/storage/files.h"
#include "shop/staged/IAPStagedOffer.h"
#include "support/log_recorder.h"
#include "ui/settings/UISettings.h"

namespace products {
using enum RuntimePlatform;

TEST(StoreProducts, HaveAnIdForEachPlatform) {
    Game game;
    IAPProduct product;
    product.generalProductId = "general";
    product.platformProductId = {{PlatformFlags(Android).mask | PlatformFlags(LinuxPlayer).mask, "shared"}};
    product.SetProductIdForPlatform(Android, "own");
    EXPECT_EQ(product.GetProductIdForPlatform(Android), "own");
    EXPECT_EQ(product.GetProductIdForPlatform(LinuxPlayer), "shared");
    product.SetProductIdForPlatform(LinuxPlayer, "");
    EXPECT_EQ(product.GetProductIdForPlatform(LinuxPlayer), "general");
    EXPECT_EQ(product.platformProductId.size(), 1u);
}

TEST(StoreProducts, KeepTheTextsThatTheStoreLeavesBlank) {
    Game game;
    IAPProduct product;
    product.metaData = {.title = "Jar", .price = 5, .priceString = "5 sweets"};
    product.SetOverrideMetaData({.title = "Glas", .price = 6, .priceString = " "}, true);
    EXPECT_EQ(toJson(product.GetOverridableMetaData()),
              toJson(ProductMetaData{.title = "Glas", .price = 6, .priceString = "5 sweets"}));
    product.ResetData();
    EXPECT_EQ(product.GetOverridableMetaData().price, 5);
}

TEST(StoreProducts, OnlyEnabledOnesAreOffered) {
    Game game;
    ProductCatalogue& catalogue = *Asset<ProductCatalogue>("settings/shop/Catalogue");
    const size_t all = catalogue.GetProductsForPlatform().size();
    Asset<IAPProduct>("GameData/shop/store/gems_1")->enabled = false;
    Asset<IAPProduct>("GameData/shop/store/gems_2")->supportedPlatforms = Android;
    EXPECT_EQ(catalogue.GetProductsForPlatform().size(), all - 2);
    EXPECT_EQ(catalogue.GetProductsForPlatform(Android).size(), all - 1);
}

TEST(PurchaseSettings, MultiplyCurrenciesAndRepeatTheRest) {
    Game game;
    IAPSettings& settings = *Asset<IAPSettings>("settings/shop/Purchases");
    const Asset<Reward> chest("GameData/shop/products/ElixirVial");
    chest->RewardHolder = RewardHolder(std::make_shared<RewardChest>(ChestTypes::Silver));
    settings.SubscriptionPayoutRewards.push_back(chest);
    const auto rewards = settings.CompileSubscriptionRewards(3);
    ASSERT_EQ(rewards.size(), 4u);
    EXPECT_EQ(RewardAs<RewardCurrency>(rewards[0].get())->Amount, 450);
    EXPECT_EQ(rewards[3], chest->RewardHolder.RewardData);
    EXPECT_EQ(RewardAs<RewardCurrency>(settings.CompileSubscriptionRewards(1)[0].get())->Amount, 150);
    EXPECT_TRUE(settings.CompileSubscriptionRewards(0).empty());
}

TEST(PurchaseSettings, WhatWouldHangOrThrowIsAMistakeInTheContent) {
    const struct {
        const char *file, *right, *wrong, *complaint;
    } mistakes[] = {
        {"settings/shop/Catalogue", "shop/store/", "shop/none/", "gems_1 of GemsPinch is missing from the catalogue"},
        {"GameData/shop/products/GemsCone", "GameData/shop/store/gems_2", "GameData/shop/store/gems_1", "share gems_1"},
        {"GameData/shop/products/GemsCone", "\"Gem\"", "\"Gold\"", "GemsCone does not begin with gems"},
        {"settings/shop/Purchases", "products/DareDiriSmall\"", "products/GemsJar\"", "does not begin with minutes"},
        {"settings/shop/Purchases", "\"OfferData\": \"GameData/shop/products/RemoveAdsWeekly\"",
         "\"OfferData\": \"GameData/shop/products/GemsJar\"", "missing from AllAdFreeIAPToShow"},
        {"settings/shop/Purchases", "\"GameData/shop/products/RemoveAdsWeeklyLastCall\",", "",
         "missing from AllAdFreeIAPs"},
        {"GameData/shop/SubscriptionGems", "\"Gem\"", "\"Gold\"", "SubscriptionPayoutRewards needs gems"},
        {"GameData/shop/store/remove_ads_weekly", "P1W", "P0D", "needs a subscriptionPeriod"},
        {"GameData/shop/RemoveAdsStages", "Frequency\": \"P3D", "Frequency\": \"P0D", "never discounted"}};
    for (const auto& mistake : mistakes) {
        Game game;
        const TemporaryFolder folder;
        const LogRecorder log;
        const std::string name = std::string(mistake.file) + ".json", path = folder.path() + "/changed.json";
        std::string text = *readFile(ContentFiles::folder() + "/" + name);
        text.replace(text.find(mistake.right), std::string_view(mistake.right).size(), mistake.wrong);
        ASSERT_TRUE(writeFile(path, text));
        ContentFiles::addDownloaded(name, path);
        Asset<IAPSettings>("settings/shop/Purchases").get();
        EXPECT_TRUE(log.has(mistake.complaint)) << mistake.complaint << "\n" << log.text();
    }
}

// When a gem pack is delivered, its icon depends on the amount of gems. It must match the pack's icon in the shop, also
// with the web shop's bonus gems.
TEST(GemPackContent, HasThePictureOfWhatIsInside) {
    Game game;
    const Asset<UISettings> looks("settings/ui/UISettings");
    for (const IAPGemData& listed : Asset<IAPSettings>("settings/shop/Purchases")->AllGemIAPsData) {
        const Asset<IAPData>& pack = listed.Data;
        for (const OfferPurchaseTypes shop : {OfferPurchaseTypes::IAP, OfferPurchaseTypes::Xsolla}) {
            const auto* gems = pack->GetRewards(shop).at(0).GetRewardType<RewardCurrency>();
            EXPECT_EQ(looks->GetGemIcon(gems->Amount), pack->IconAddress)
                << pack.name() << " with " << gems->Amount << " gems; see AllGemIcons in UISettings.json";
        }
    }
}

// The web shop's cards show XsollaPrice. The player pays the price of the XsollaProduct.
TEST(WebShopContent, ShowsThePriceThatThePlayerPays) {
    Game game;
    int products = 0;
    for (const std::string& address : ContentFiles::addresses("GameData/")) {
        const IAPData* data = Asset<IAPData>(address).get();
        if (!data || !data->XsollaProduct) continue;
        ++products;
        const std::string price = format(" {:.2f}", data->XsollaProduct->metaData.price);
        EXPECT_TRUE(data->XsollaPrice.ends_with(price)) << address << ": " << data->XsollaPrice << ", not" << price;
    }
    EXPECT_GT(products, 0);
}

}  // namespace products
