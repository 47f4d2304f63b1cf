/*
 * Checks that gem prices are whole numbers and that huge amounts cost INT_MAX instead of wrapping
 * to a negative price.
 */
#include "rewards/prices/GemPrices.h"

#include <gtest/gtest.h>

#include <climits>

#include "support/driver.h"

TEST(GemPrices, AreRoundedUpAndNeverOverflow) {
    Driver game;
    const auto& prices = game.service<GemPrices>();
    EXPECT_EQ(prices.CalculateGemCostForElixirs(CurrencyTypes::Elixir, 101), 5);
    EXPECT_EQ(prices.CalculateGemCostForElixirs(CurrencyTypes::Syrup, 16), 1);
    // A single Gold already costs INT_MAX, so this result does not always mean a huge amount.
    EXPECT_EQ(prices.CalculateGemCostForElixirs(CurrencyTypes::Gold, 1), INT_MAX);
    EXPECT_EQ(prices.CalculateGemCostForCard(CardRarityTypes::Rare, 3), 150);
    EXPECT_EQ(prices.CalculateGemCostForCard(CardRarityTypes::Legendary, 30'000'000), INT_MAX);
    EXPECT_EQ(prices.CalculateGemCostForMetaWumbles(MetaWumbleRarityTypes::Epic, 50'000'000), INT_MAX);
    EXPECT_EQ(prices.CalculateGemCostForTimeSkip(2.5f), 2);
}
