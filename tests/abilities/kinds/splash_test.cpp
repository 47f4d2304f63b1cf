#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/scene/scene.h"
#include "level/api/PickupMessages.h"
#include "level/obstacles/ObstacleFactory.h"

namespace {
GridVector splashTarget(const Driver& game) {
    const auto& records = game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData;
    return records.begin()->second.as<SplashLevelData>()->TargetPos;
}

void expectWaitingAt(const AbilityQuarry& game, GridVector cell) {
    EXPECT_EQ(splashTarget(game), cell);
    ASSERT_EQ(inUse("DunketBody").size(), 1u);
    const Vec3 place = inUse("DunketBody")[0]->position();
    EXPECT_LT(length(Vec3{place.x, 0, place.z} - cell.ToVec3XZ()), 0.5);
    EXPECT_TRUE(inUse("Puddle").empty());
}

void digOutPuddle(AbilityQuarry& game) {
    game.picture("Splash_0_waiting");
    game.dig(splashTarget(game));
    EXPECT_TRUE(inUse("Puddle").empty()) << "it dives first";
    game.wait(0.5);
    game.picture("Splash_1_diving");
    game.waitUntil("the puddle", [] { return inUse("Puddle").size() == 1; }, 1);
    EXPECT_TRUE(inUse("DunketBody").empty());
    game.wait(0.6);
    game.picture("Splash_2_puddle");
}

void expectOneSplashAroundTheWeak(AbilityQuarry& game, double share) {
    const double health =
        game.service<ObstacleFactory>().TryGetAtPositionIncludingDestroyedObstacles(game.Weak)->MaxHealth;
    for (const GridVector cell : {game.WalledIn, {3, 3}, {5, 3}})
        EXPECT_NEAR(game.damageAt(cell), share * health, 1e-3);
    EXPECT_EQ(game.damagedObstacles(), 3);
    expectWaitingAt(game, {4, 5});
}

const KindRow splashRow({.ability = "Splash",
                         .wumble = {"Dunket", 2},
                         .cause =
                             [](AbilityQuarry& game) {
                                 digOutPuddle(game);
                                 game.tap(game.Weak);
                             },
                         .check = [](AbilityQuarry& game) { expectOneSplashAroundTheWeak(game, 0.22); }});
}  // namespace

TEST(Splash, WaitsOnTheBestObstacleOfTheFirstRowThatHasAny) {
    const struct {
        const char *why, *rows;
        GridVector target;
    } cases[] = {{"the most neighbours", R"(".......", "oo..www")", {5, 1}},
                 {"the most health", R"(".......", "wo..oo.")", {4, 1}},
                 {"the leftmost", R"(".......", ".o.o.o.")", {1, 1}},
                 {"no large one", R"("BB....o", "BB.....")", {6, 2}},
                 {"none that is barred", R"("#..o...", "o#.....", "#......")", {3, 3}},
                 {"none at all", R"(".......", ".......")", SplashLevelData::INVALID}};
    for (const auto& each : cases) {
        Driver game(AbilityQuarry::playerWith(
            {{"Dunket"}}, format(R"("#EEEEE#", "#EEEEE#", ".......", {}, "....... 24")", each.rows)));
        EXPECT_EQ(splashTarget(game), each.target) << each.why;
    }
}

TEST(Splash, OneThatWakesOrIsUnlockedLaterWaitsWhereTheCrewIs) {
    for (const int unlockLevel : {0, 1}) {
        AbilityQuarry game({});
        AbilityQuarry::authored<MetaWumbleData>("Dunket").Abilities[0].UnlockLevel = unlockLevel;
        game.openCheckpoint();
        game.backToLevel();
        publish(GrantMetaWumbleEvent{"", {{wumbles::Dunket, 20}}});
        game.grant(CurrencyTypes::Syrup, 500);
        if (unlockLevel == 1) publish(UpgradeMetaWumbleEvent{"", wumbles::Dunket});
        EXPECT_EQ(splashTarget(game).z, 10) << unlockLevel;
    }
}

TEST(Splash, ADoubleTapSplashesOnce) {
    AbilityQuarry game({{"Dunket"}});
    digOutPuddle(game);
    game.tap(game.Weak);
    game.tap(game.Weak);
    ASSERT_EQ(game.timesResolved("Splash"), 0) << "both taps came before the splash";
    game.wait(2);
    EXPECT_EQ(game.triggered.size(), 1u);
    expectOneSplashAroundTheWeak(game, 0.2);
}

TEST(Splash, ATapDuringTheDiveTakesTheWumbleOnToo) {
    AbilityQuarry game({{"Dunket"}});
    game.tune("Splash", R"({"SupportedVisualisationMethods": "ParticleEffects"})");
    game.dig(game.Weak);
    game.tap(game.Weak);
    game.wait(2);
    expectOneSplashAroundTheWeak(game, 0.2);
}

TEST(Splash, APuddleLastsThroughEightHoursAwayButNotIntoTheNextLevel) {
    AbilityQuarry game({{"Dunket"}});
    digOutPuddle(game);
    game.restart(TimeSpan::FromHours(8));
    game.backToLevel();
    EXPECT_EQ(inUse("Puddle").size(), 1u);
    EXPECT_TRUE(inUse("DunketBody").empty());
    game.tap(game.Weak);
    game.wait(2);
    expectOneSplashAroundTheWeak(game, 0.2);

    digOutPuddle(game);
    game.enterNextLevel();
    expectWaitingAt(game, game.Weak);
}

TEST(Splash, AMovedPuddleStrikesTheNearestObstacleWhenAWorkerIsPutIntoIt) {
    AbilityQuarry game({{"Dunket"}});
    game.addWorker({0, 0});
    digOutPuddle(game);
    publish(GenericSwapTilesEvent{.Source = game.Weak, .Target = {6, 1}});
    game.wait(1);
    game.drag({0, 0}, {6, 1});
    game.wait(2);
    EXPECT_NEAR(game.damageAt({5, 3}),
                0.2 * game.service<ObstacleFactory>().TryGetAtPositionIncludingDestroyedObstacles(game.Weak)->MaxHealth,
                1e-3);
    EXPECT_EQ(game.damagedObstacles(), 1);
}

TEST(Splash, GoesFromTargetToTargetAndKeepsShardsOffThem) {
    AbilityQuarry game({{"Dunket"}, {"Cracknel"}});
    game.addWorker({0, 0});
    game.openCheckpoint();
    game.backToLevel();
    game.tune("ShardSmash", R"({"TriggerChancePerLevel": [1]})");
    for (const GridVector cell : {game.Weak, {4, 5}, {2, 10}}) {
        game.dig(cell);
        game.wait(1.5);
        EXPECT_TRUE(inUse("ShardPile").empty()) << "the cell is taken";
        game.tap(cell);
        game.wait(2);
    }
    EXPECT_EQ(game.timesResolved("Splash"), 3);
    EXPECT_TRUE(inUse("CocoaBubbles").empty());
}

TEST(Splash, JoinsTheOthersWhenNoTargetIsLeft) {
    AbilityQuarry game({{"Dunket"}},
                       R"("#EEEEE#", "#EEEEE#", ".......", "#.....#", ".......", "...o...", "....... 24")");
    digOutPuddle(game);
    game.tap(GridVector{3, 1});
    game.wait(3);
    EXPECT_EQ(splashTarget(game), SplashLevelData::INVALID);
    EXPECT_EQ(inUse("DunketBody").size(), 1u);
    game.restart();
    EXPECT_EQ(inUse("DunketBody").size(), 1u);
}
