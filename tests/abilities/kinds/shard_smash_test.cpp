#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "level/api/LevelMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerInstanceBase.h"
#include "presentation/input/InputService.h"

namespace {
constexpr GridVector PileCell{3, 3};

void leavePile(AbilityQuarry& game) {
    game.addWorker({0, 0}, 1);
    game.force("ShardSmash");
    game.dig(PileCell);
    game.wait(1);
    game.picture("ShardSmash_pile");
}

// Shards hit the front row first, starting with the weakest obstacle.
void expectThreeShardsHit(AbilityQuarry& game) {
    for (const GridVector cell : {game.Weak, {5, 3}}) EXPECT_NEAR(game.damageAt(cell), 9 * game.dpsAtLevel(1), 1e-3);
    EXPECT_EQ(game.damagedObstacles(), 3);
    EXPECT_TRUE(inUse("ShardPile").empty());
}

const KindRow shardSmashRow({.ability = "ShardSmash",
                             .wumble = {"Cracknel", 2},
                             .cause =
                                 [](AbilityQuarry& game) {
                                     leavePile(game);
                                     game.tap(PileCell);
                                 },
                             .check =
                                 [](AbilityQuarry& game) {
                                     expectThreeShardsHit(game);
                                     EXPECT_TRUE(game.service<LevelCurrencyFactory>().At(PileCell))
                                         << "the pile has taken the tap";
                                 }});
}  // namespace

TEST(ShardSmash, APileLastsThroughEightHoursAwayAndKeepsItsDamage) {
    AbilityQuarry game({{"Cracknel", 2}});
    leavePile(game);
    game.kill();
    game.start(TimeSpan::FromHours(8));
    game.backToLevel();
    EXPECT_EQ(inUse("ShardPile").size(), 1u);
    EXPECT_TRUE(ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{PileCell}));

    game.addWorker({6, 6}, 5);
    game.tap(PileCell);
    game.frame();
    EXPECT_TRUE(InputService::CanTap()) << "the shards fly on while the player does";
    game.wait(2);
    expectThreeShardsHit(game);
}

TEST(ShardSmash, NoPileComesAlongToTheNextLevel) {
    AbilityQuarry game({{"Cracknel"}});
    leavePile(game);
    game.enterNextLevel();
    EXPECT_TRUE(inUse("ShardPile").empty());
    EXPECT_FALSE(ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{PileCell}));
}

TEST(ShardSmash, OnlySomeBreaksLeaveAPile) {
    AbilityQuarry game({{"Cracknel"}});
    const auto leavesPile = [&](GridVector cell) {
        game.dig(cell);
        return ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{cell}).has_value();
    };
    game.tune("ShardSmash", R"({"TriggerChancePerLevel": [0]})");
    game.force("ShardSmash");
    game.addWorker({0, 0});
    EXPECT_FALSE(leavesPile(game.Building)) << "a large one";
    game.tune("ShardSmash", R"({"SupportedObstacleRewardsMask": 2})");
    EXPECT_FALSE(leavesPile({4, 3})) << "another reward";
    game.tune("ShardSmash", R"({"SupportedObstacleRewardsMask": 1})");
    EXPECT_TRUE(leavesPile({5, 3}));
    EXPECT_FALSE(leavesPile({3, 4})) << "it was forced once";

    game.tune("ShardSmash", R"({"TriggerChancePerLevel": [1]})");
    publish(ObstacleDestroyedEvent{.idPos = {4, 3}, .occupyingPositions = {{4, 3}}, .IsLoad = true});
    EXPECT_FALSE(ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{{4, 3}})) << "broken long ago";
    game.dig(game.FinalGate);
    for (const int x : {1, 2, 3, 4}) EXPECT_TRUE(leavesPile({x, 10}));
    EXPECT_FALSE(leavesPile({5, 10})) << "nothing is left in its section";
}

TEST(ShardSmash, AMovedPileIsSmashedByAWorkerAndItsShardsTakeTurns) {
    AbilityQuarry game({{"Cracknel"}},
                       R"("#EEEEE#", "#EEEEE#", ".......", "...o.w.", ".......", ".......", "....... 24")");
    game.tune("ShardSmash", R"({"ShardCountPerLevel": [4.6]})");
    leavePile(game);
    publish(GenericSwapTilesEvent{.Source = PileCell, .Target = {1, 1}});
    game.wait(1);
    game.drag({0, 0}, {1, 1});
    game.wait(2);
    EXPECT_NEAR(game.damageAt({5, 3}), 3 * 8 * game.dpsAtLevel(1), 1e-3);
    EXPECT_NEAR(game.damageAt({1, 5}), 2 * 8 * game.dpsAtLevel(1), 1e-3);
}

// The worker that is pushed onto the pile also collects the gold there. The pile would be invisible without the gold,
// so it must be smashed at the same time.
TEST(ShardSmash, AWorkerWhoMakesWaySmashesThePileThatItStepsOnto) {
    AbilityQuarry game({{"Cracknel", 2}});
    leavePile(game);
    const auto& pushed = game.addWorker({3, 2}, 4);
    game.addWorker({2, 2}, 5);
    game.addWorker({3, 1}, 6);
    game.drag({0, 0}, {3, 2});
    game.wait(2);
    ASSERT_EQ(pushed.Pos(), PileCell);
    EXPECT_FALSE(game.service<LevelCurrencyFactory>().At(PileCell));
    EXPECT_EQ(game.timesResolved("ShardSmash"), 1);
}

TEST(ShardSmash, WithoutTargetsThePileIsGoneAndNothingIsBlocked) {
    AbilityQuarry game({{"Cracknel"}},
                       R"("#EEEEE#", "#EEEEE#", ".......", "...o...", ".......", ".......", "....... 24")");
    leavePile(game);
    game.dig({1, 5});
    ASSERT_EQ(inUse("ShardPile").size(), 1u);
    publish(TriggerShardSmashEvent{PileCell});
    EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    game.wait(2);
    EXPECT_EQ(game.timesResolved("ShardSmash"), 1);
    EXPECT_TRUE(inUse("ShardPile").empty());
}
