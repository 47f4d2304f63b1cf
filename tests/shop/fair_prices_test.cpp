// Checks the shop's prices against each other, for example whether offers are worth as much as they claim.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "core/config/ConfigService.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/chests/PurchasableChestSettings.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/offers/OfferData.h"
#include "shop/purchases/IAPSettings.h"
#include "support/driver.h"

namespace fair_prices {
constexpr int FirstLevel = 4, Levels = 40;  // the shop sells chests from level 4 on

struct Pack {
    double amount, price;
};

// Returns what `amount` would cost at the unit price of the largest pack that is not larger than `amount`, or of the
// first pack if all are larger.
double costOf(double amount, const std::vector<Pack>& packs) {
    Pack best = packs.front();
    for (const Pack& pack : packs) {
        if (pack.amount <= amount) best = pack;
    }
    return amount * best.price / best.amount;
}

struct FairPricesContent : testing::Test {
    Driver game{{.level = FirstLevel}};
    ConfigService& config = game.service<ConfigService>();
    const GemPrices& prices = game.service<GemPrices>();
    const CardService& cards = game.service<CardService>();
    const StoreSettings& store = config.NeedDynamicConfig<StoreSettings>();
    const std::vector<PurchasableChestData>& chests =
        config.NeedDynamicConfig<PurchasableChestSettings>().AllPuchasableChests;
    const std::vector<Pack> elixir = packsOf(store.AllElixirStoreItems), gems = gemPacks();

    static std::vector<Pack> packsOf(const std::vector<GemPricedReward>& items) {
        std::vector<Pack> packs;
        for (const GemPricedReward& item : items)
            packs.push_back({item.Reward->RewardHolder.GetRewardType<RewardCurrency>()->Amount, double(item.GemCost)});
        return packs;
    }
    std::vector<Pack> gemPacks() const {
        std::vector<Pack> packs;
        for (const IAPGemData& pack : config.GetGlobalConfig<IAPSettings>().AllGemIAPsData) {
            if (!pack.ShowRegularIAP) continue;
            packs.push_back({pack.Data->AllRewards[0].GetRewardType<RewardCurrency>()->Amount,
                             pack.Data->IAPProduct->metaData.price});
        }
        return packs;
    }

    // Returns how many card copies of this rarity the chest contains at this level.
    int promised(ChestTypes chest, CardRarityTypes rarity, int level) const {
        const ChestSettings& settings = config.NeedDynamicConfig<AllChestSettings>().GetChestSettings(chest);
        return settings.GetNumberOfCardsToReward(level - 1, cards, false)[rarity];
    }
    std::vector<const CardInstance*> drawn(CardRarityTypes rarity, int level) const {
        std::vector<const CardInstance*> found;
        for (const CardInstance* card : cards.GetAllCards()) {
            if (card->CardRarity() == rarity && !card->IsManuallyUnlocked() && card->UnlockLevel() <= level)
                found.push_back(card);
        }
        return found;
    }

    double gemsFor(const RewardHolder& reward) const {
        if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward.RewardData.get())) {
            if (currency->CurrencyType == CurrencyTypes::Gem) return currency->Amount;
            if (currency->CurrencyType == CurrencyTypes::Elixir) return costOf(currency->Amount, elixir);
            return prices.CalculateGemCostForElixirs(currency->CurrencyType, int(currency->Amount));
        }
        if (const auto* chest = dynamic_cast<const RewardChest*>(reward.RewardData.get())) {
            const auto sold = std::ranges::find(chests, chest->ChestType, &PurchasableChestData::ChestType);
            return sold == chests.end() ? 0 : sold->GemCost * chest->Amount;
        }
        if (const auto* card = dynamic_cast<const RewardSpecificCard*>(reward.RewardData.get())) {
            return prices.CalculateGemCostForCard(cards.GetCardInstance(card->CardID)->CardRarity(), card->CardAmount);
        }
        if (const auto* item = dynamic_cast<const RewardConsumable*>(reward.RewardData.get())) {
            for (const ConsumableSettingsData& sold : store.AllConsumableItems) {
                if (sold.Item->Id == item->VariantId) return double(sold.GemCost) * item->Count / sold.Quantity;
            }
        }
        return 0;
    }
};

TEST_F(FairPricesContent, AnOfferIsWorthAsManyTimesItsPriceAsItSays) {
    int offers = 0;
    const auto timesOf = [&](const IAPData& product) {
        const OfferPurchaseTypes way = product.OfferPurchaseType;
        double worth = 0;
        for (const RewardHolder& reward : product.GetRewards(way)) worth += gemsFor(reward);
        return way == OfferPurchaseTypes::Currency ? worth / product.CurrencyCostAmount
                                                   : costOf(worth, gems) / product.IAPProduct->metaData.price;
    };
    for (const std::string& address : ContentFiles::addresses("GameData/")) {
        const OfferData* offer = Asset<OfferData>(address).get();
        if (!offer) continue;
        for (const Asset<IAPData>& step : offer->AllIAPData) {
            if (!step->ShowDiscount) continue;
            const double times = timesOf(*step);
            EXPECT_EQ(step->DiscountText, format("{}%", 50 * int(2 * times + 1e-6)))
                << step.name() << " is worth " << times;
        }
        if (offer->OfferValue == 0) continue;
        const double times = timesOf(*offer->AllIAPData[0]);
        EXPECT_EQ(offer->OfferValue, int(times + 1e-6)) << address << " is worth " << times;
        ++offers;
    }
    EXPECT_GT(offers, 10);
}

TEST_F(FairPricesContent, WhatIsMissingNeverCostsMoreThanInTheShop) {
    for (const Pack& pack : elixir)
        EXPECT_LE(prices.CalculateGemCostForElixirs(CurrencyTypes::Elixir, int(pack.amount)), pack.price);
    for (const ConsumableSettingsData& item : store.AllConsumableItems) {
        const float minutes = dynamic_cast<const TimeSkipItemVariant&>(*item.Item).SkipAmountMin;
        EXPECT_EQ(prices.CalculateGemCostForTimeSkip(minutes * float(item.Quantity)), item.GemCost)
            << item.ID << ": the bag sells the same";
    }
    using enum CardRarityTypes;
    for (int level = FirstLevel; level <= Levels; ++level) {
        for (const CardRarityTypes rarity : {Common, Uncommon, Rare, Epic, Legendary}) {
            for (const PurchasableChestData& chest : chests) {
                const int copies = promised(chest.ChestType, rarity, level);
                if (!copies) continue;
                const double each = double(chest.GemCost) * double(drawn(rarity, level).size()) / copies;
                EXPECT_LE(prices.CalculateGemCostForCard(rarity, 1), each)
                    << enumName(rarity) << " in level " << level << ", " << enumName(chest.ChestType);
            }
        }
    }
}

// After ten chests of one type, at least one card of each rarity in them must still be upgradable.
TEST_F(FairPricesContent, ACardOfEachRarityInAChestCanStillGrow) {
    using enum CardRarityTypes;
    for (int level = FirstLevel; level <= Levels; ++level) {
        for (const PurchasableChestData& chest : chests) {
            for (const CardRarityTypes rarity : {Common, Uncommon, Rare, Epic, Legendary}) {
                const std::vector<const CardInstance*> found = drawn(rarity, level);
                const int copies = 10 * promised(chest.ChestType, rarity, level);
                const auto canGrow = [&](const CardInstance* card) {
                    return card->GetTotalUpgradeCostCards(1, card->MaxLevel()) >= copies / int(found.size());
                };
                EXPECT_TRUE(!copies || std::ranges::any_of(found, canGrow))
                    << enumName(chest.ChestType) << " in level " << level << ": " << enumName(rarity);
            }
        }
    }
}
}  // namespace fair_prices
