/*
 * Checks the texts that describe stat values, and the names of leaderboard places. Cards,
 * checkpoints and treat boxes each have their own function, and the stat type decides whether a
 * value is shown as a percentage, a factor, an amount or a time. The same number can therefore
 * read differently from one function to another.
 */
#include "core/text/StatText.h"

#include <gtest/gtest.h>

#include "core/text/TypeLocIds.h"
#include "engine/base/error.h"

TEST(StatText, SaysWhatAValueMeans) {
    struct Case {
        std::string given;
        const char* wanted;
    };
    // A profit of 1.25 is a factor, so only the part above 1 shows, as "+25%", while a critical
    // chance of 0.05 is already the addition. For cards, a factory speed of 0.8 shows the distance
    // below 1, "+20%"; for treat boxes the same 0.8 shows "+80%". A type outside the enum gives
    // "Not Setup" instead of an error.
    const Case cases[] = {
        {GetStatValueText(CardStatTypes::GlobalBaseObstacleProfit, 1.25), "+25%"},
        {GetStatValueText(CardStatTypes::GlobalWumbleCriticalChance, 0.05), "+5%"},
        {GetStatValueText(CardStatTypes::GlobalFactorySpeed, 0.8), "+20%"},
        {GetStatValueText(CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles, 0.025), "2.5%"},
        {GetStatValueText(CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles, 0.07), "7%"},
        {GetStatValueText(CardStatTypes::GlobalWumbleLimit, 3), "+3"},
        {GetStatValueText(CardStatTypes::GlobalFactoryIncome, 2500), "x2.5K"},
        {GetStatValueText(CardStatTypes::GlobalFactoryCritIncome, 2.5), "x2.5"},
        {GetStatValueText(CardStatTypes::GlobalFactoryCritIncome, 1234), "x1.23K"},
        {GetStatValueText(CardStatTypes::GlobalWorkerSpawnTimeReduction, 90), "-1m 30s"},
        {GetStatValueText(CardStatTypes(-1), 1), "Not Setup"},
        {GetCheckPointStatValueText(CheckPointStatTypes::CheckPointBonusBoxGold, 0.5), "+50%"},
        {GetCheckPointStatValueText(CheckPointStatTypes::CheckPointFactorySpeed, 0.5), "+50%"},
        {GetCheckPointStatValueText(CheckPointStatTypes(-1), 1), "Not Setup"},
        {GetTreatBoxStatValueText(TreatBoxStatTypes::TreatBoxFactorySpeed, 0.8), "+80%"},
        {GetTreatBoxStatValueText(TreatBoxStatTypes::TreatBoxWorkerCostReduction, 12), "x12"},
        {GetTreatBoxStatValueText(TreatBoxStatTypes::TreatBoxWorkerCostReduction, 4.4), "x4.4"},
        // Rounding errors of single precision must not show.
        {GetTreatBoxStatValueText(TreatBoxStatTypes::TreatBoxAllFactoryIncome, 2.2f), "x2.2"},
        {GetStatValueText(CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles, 0.007f), "0.7%"},
        {GetStatValueText(CardStatTypes::GlobalWumbleLimit, 1.1f), "+1.1"},
    };
    for (const auto& [given, wanted] : cases) EXPECT_EQ(given, wanted);
}

TEST(StatText, PlacesHaveNames) {
    // Places 14 and 15 have different names, and from 16 on the last bracket is used. Place 0 also
    // falls into the last bracket. Only a bracket that has no name throws.
    EXPECT_EQ(GetLeaderboardPlacement(2), GetBracketLocID(LeaderboardBracketTypes::Second));
    EXPECT_NE(GetLeaderboardPlacement(15), GetLeaderboardPlacement(14));
    EXPECT_EQ(GetLeaderboardPlacement(16), GetBracketLocID(LeaderboardBracketTypes::Last));
    EXPECT_EQ(GetLeaderboardPlacement(0), GetBracketLocID(LeaderboardBracketTypes::Last));
    EXPECT_THROW(GetBracketLocID(LeaderboardBracketTypes::CantClassify), Error);
}
