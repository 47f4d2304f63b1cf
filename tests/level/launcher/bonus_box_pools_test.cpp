#include <gtest/gtest.h>

#include "core/save/data/SpawnerData.h"
#include "engine/base/game.h"
#include "level/launcher/SpawnerSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Returns an entry of a pool. A quantity of 0 means no limit.
static BonusTimerReward poolEntry(const std::string& reward, int quantity = 0, int allowedInARow = -1) {
    return {.MaxInARowAllowed = allowedInARow,
            .Reward = Asset<Reward>("GameData/level/launcher/" + reward),
            .MaxQuantity = quantity,
            .Infinite = quantity == 0,
            .SpawnChance = 1};
}

// In the free pool, a random number below 0.25 picks a limited reward.
TEST(BonusBoxPools, AreDrawnByTheirWeightsAndLimits) {
    Game game;
    BonusTimerRewards pools;
    pools.AllBonusBoxRewards = {{.BoxRewardType = BonusBoxRewardTypes::Free,
                                 .Weighting = 70,
                                 .UnlimitedRewardWeighting = 75,
                                 .LimitedRewardWeighting = 25,
                                 .AllUnlimitedRewards = {poolEntry("BonusGold", 0, 0), poolEntry("BonusWorker", 0, 0)},
                                 .AllLimitedRewards = {poolEntry("BonusGems", 3), poolEntry("BonusDareDiri")},
                                 .DareDiriOverrideReward = poolEntry("BonusDareDiri")},
                                {.MaxInARowAllowed = 2,
                                 .BoxRewardType = BonusBoxRewardTypes::AdWatch,
                                 .Weighting = 25,
                                 .LimitedRewardWeighting = 1,
                                 .AllLimitedRewards = {poolEntry("VideoGold", 10), poolEntry("VideoWorker", 10)}},
                                {.MaxInARowAllowed = 1,
                                 .BoxRewardType = BonusBoxRewardTypes::GemPurchase,
                                 .Weighting = 5,
                                 .LimitedRewardWeighting = 1,
                                 .AllLimitedRewards = {poolEntry("GemWorker", 10, 0)}}};
    const BonusBoxRewardType &free = pools.AllBonusBoxRewards[0], &video = pools.AllBonusBoxRewards[1];
    const struct {
        const char* what;
        std::vector<float> chances;
        const char* reward;
        BonusBoxRepeatCounter repeats = {};
        std::map<std::string, int> given = {};
        bool canOfferGems = true, dareDiriComes = false;
    } cases[] = {
        {"free, unlimited", {0.69f, 0.26f, 0.49f}, "BonusGold"},
        {"free, unlimited", {0, 0.9f, 0.51f}, "BonusWorker"},
        {"free, limited", {0, 0.24f, 0.51f}, "BonusDareDiri", {}, {}, true, true},
        {"no room for a dare diri", {0, 0.9f, 1}, "BonusWorker"},
        {"free, limited", {0.5f, 0.24f}, "BonusGems"},
        {"used up", {0.5f, 0.14f}, "BonusGold", {}, {{"BonusGems", 3}}},
        {"one is left", {0.5f, 0.14f}, "BonusGems", {}, {{"BonusGems", 2}}},
        {"not twice in a row", {0.5f, 0.14f}, "BonusGold", {&free.AllLimitedRewards[0], 1}},
        {"video", {0.71f, 0.5f, 0.2f}, "VideoGold"},
        {"the other video", {0.94f, 0.5f}, "VideoWorker", {&video.AllLimitedRewards[0], 1, 1}},
        {"no third video", {0.9f, 0.9f, 0.8f}, "BonusWorker", {nullptr, 0, 2}},
        {"gems", {0.96f, 0.5f}, "GemWorker"},
        {"no second offer for gems", {0.96f, 0.5f, 0.9f}, "VideoWorker", {nullptr, 0, 0, 1}},
        {"no shop", {0.96f, 0.5f, 0.9f}, "VideoWorker", {}, {}, false},
        {"gold turns into a dare diri", {0, 0.9f, 0}, "BonusDareDiri", {}, {}, true, true},
        {"but not twice", {0, 0.9f, 0}, "BonusGold", {&free.DareDiriOverrideReward, 1}, {}, true, true},
    };
    for (const auto& each : cases) {
        const SpawnerData data{.LimitedSpawnedQuantity = each.given};
        size_t drawn = 0;
        const BonusDrawResult choice = pools.GetRandomReward({
            .Data = data,
            .Repeats = each.repeats,
            .CanOfferGems = each.canOfferGems,
            .Chance = [&] { return each.chances.at(drawn++); },
            .CanSpawn = [&](RewardTypes type) { return type != RewardTypes::DareDiri || each.dareDiriComes; },
            .Replace =
                [&](RewardTypes) { return each.dareDiriComes ? std::optional(RewardTypes::DareDiri) : std::nullopt; },
        });
        ASSERT_TRUE(choice.Entry) << each.what;
        EXPECT_EQ(choice.Entry->Reward.name(), each.reward) << each.what;
        EXPECT_EQ(drawn, each.chances.size()) << each.what;
    }

    const SpawnerData buyer{.SegmentResetTime = 100};
    EXPECT_EQ(&pools.GetActiveRewards(buyer, 99), &pools.AllBonusBoxRewardsOverrides);
    EXPECT_EQ(&pools.GetActiveRewards(buyer, 100), &pools.AllBonusBoxRewards);
}

TEST(BonusBoxPools, NeedPrices) {
    Game game;
    ContentFolder content{{"Launcher.json", R"({"type": "SpawnerSettings"})"}};
    LogRecorder log;
    Asset<SpawnerSettings>("Launcher").get();
    EXPECT_TRUE(log.has("BoxGem needs GemCosts"));
}
