#include "minigames/rewarded/CardRoll.h"

#include <gtest/gtest.h>

#include <set>

#include "core/util/Random.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

namespace {

struct MiniGameCards : testing::Test {
    using enum CardRarityTypes;
    Game game;
    MiniGameCardDistributionSettings table;
    MiniGameCards() {
        GameRandom = Random(7);
        table.CardDistributionData = {{Common, 60, 4, 8}, {Rare, 30, 4, 8}, {Epic, 10, 4, 8}};
    }
};

TEST_F(MiniGameCards, CommonTakesWhatRoundingLeaves) {
    EXPECT_EQ(table.GetCardDistribution(10), (std::vector{6, 3, 1}));
    EXPECT_EQ(table.GetCardDistribution(7), (std::vector{5, 2, 0}));
    EXPECT_EQ(table.GetCardDistribution(10, {{Rare, 4}}), (std::vector{5, 5, 0}));
}

TEST_F(MiniGameCards, NoCardIsLostWhateverThePools) {
    for (int sizes = 1; sizes < 5 * 5 * 5; ++sizes) {
        OrderedMap<CardRarityTypes, std::vector<std::string>> pools;
        int rest = sizes;
        for (const CardRarityTypes rarity : {Common, Rare, Epic}) {
            for (int i = 0; i < rest % 5; ++i) pools[rarity].push_back(format("{}{}", enumName(rarity), i));
            rest /= 5;
        }
        for (int total = 0; total < 40; ++total) {
            int sum = 0;
            std::set<std::string> seen;
            for (const auto& [rarity, cards] : RollMiniGameCards(total, table, pools)) {
                for (const CardCopies& card : cards) {
                    ASSERT_TRUE(card.Amount > 0 && card.Id.starts_with(enumName(rarity)) &&
                                seen.insert(card.Id).second);
                    sum += card.Amount;
                }
            }
            ASSERT_EQ(sum, total) << sizes;
        }
    }
}

TEST_F(MiniGameCards, LargerSharesAreSplitAndForcedCardsComeFirst) {
    table.CardDistributionData = {{Common, 1, 4, 8}};
    const OrderedMap<CardRarityTypes, std::vector<std::string>> pools{{Common, {"a", "b", "c", "d"}}};
    for (const auto [total, different] : {std::pair{3, 1u}, {4, 2u}, {7, 2u}, {8, 3u}, {50, 3u}})
        EXPECT_EQ(RollMiniGameCards(total, table, pools)[Common].size(), different) << total;
    CardsByRarity rolled = RollMiniGameCards(5, table, pools, {{Common, {{"c", 4}}}});
    ASSERT_EQ(rolled[Common].size(), 2u);
    EXPECT_EQ(rolled[Common][0], (CardCopies{"c", 4}));
    EXPECT_EQ(rolled[Common][1].Amount, 1);
}

// The reward screen has only eight tiles for the chest's cards, and shows the rarest last.
TEST_F(MiniGameCards, TheChestCanShowEveryKind) {
    table.CardDistributionData = {{Common, 60, 4, 10}, {Uncommon, 25, 4, 10}, {Rare, 12, 4, 10}, {Epic, 3, 4, 10}};
    OrderedMap<CardRarityTypes, std::vector<std::string>> pools;
    for (const CardRarityTypes rarity : {Common, Uncommon, Rare, Epic}) {
        for (const char* name : {"a", "b", "c", "d"}) pools[rarity].push_back(enumName(rarity) + std::string(name));
    }
    for (int total = 1; total < 500; ++total) {
        size_t kinds = 0;
        int sum = 0;
        const CardsByRarity rolled = RollMiniGameCards(total, table, pools);
        for (const auto& [rarity, cards] : rolled) {
            kinds += cards.size();
            for (const CardCopies& card : cards) sum += card.Amount;
        }
        ASSERT_LE(kinds, 8u) << total;
        ASSERT_EQ(sum, total);
        ASSERT_EQ(rolled.size(), total < 4 ? 1 : total < 9 ? 2 : total < 34 ? 3 : 4) << total;
    }
}

TEST(MiniGameProfile, FindsItsPrizesByPoints) {
    MinigameRewardProfile profile;
    profile.Rewards = {{10, {}}, {20, {}}, {30, {}}};
    struct Case {
        int points, next, last;
        size_t reached;
    };
    for (const Case each : {Case{9, 10, 10, 0}, {10, 20, 10, 1}, {11, 20, 20, 1}, {30, 30, 30, 3}, {31, 30, 0, 3}}) {
        const JDReward* last = profile.GetLastReward(each.points);
        EXPECT_EQ(profile.GetReward(each.points).PointsNeeded, each.next) << each.points;
        EXPECT_EQ(last ? last->PointsNeeded : 0, each.last) << each.points;
        EXPECT_EQ(profile.GetAllReward(each.points).size(), each.reached) << each.points;
    }
}

TEST(MiniGameProfile, WhatIsMissingIsNamed) {
    Game game;
    const ContentFolder content{{"Empty.json", R"({"type": "MinigameRewardProfile"})"},
                                {"Table.json", R"({"type": "MiniGameCardDistributionSettings"})"}};
    const LogRecorder log;
    Asset<AssetObject>("Empty").get();
    Asset<AssetObject>("Table").get();
    EXPECT_TRUE(log.has("at least one") && log.has("an entry for Common")) << log.text();
}

}  // namespace
