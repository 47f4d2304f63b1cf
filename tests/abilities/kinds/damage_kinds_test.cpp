// Tests the abilities Friendship and Blizzard.
#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityResult.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/kinds/Blizzard.h"
#include "core/save/SaveMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"

namespace {
const KindRow friendshipRow({.ability = "Friendship",
                             .wumble = {"Tuppet", 4},
                             .cause = [](AbilityQuarry& game) { game.merge(2); },
                             .check =
                                 [](AbilityQuarry& game) {
                                     EXPECT_NEAR(game.damageAt(game.Weak), 24 * game.dpsAtLevel(3), 1e-3);
                                     EXPECT_EQ(game.damagedObstacles(), 1);
                                 }});

const KindRow blizzardRow({.ability = "Blizzard",
                           .wumble = {"Sorbie", 2},
                           .cause = [](AbilityQuarry& game) { game.activateBuilding(); },
                           .check =
                               [](AbilityQuarry& game) {
                                   for (const GridVector cell : {game.Weak, {5, 5}, game.Checkpoint})
                                       EXPECT_NEAR(game.damageAt(cell), 36 * game.dpsAtLevel(0), 1e-3);
                                   EXPECT_EQ(game.damageAt(game.WalledIn), 0);
                                   EXPECT_EQ(game.damagedObstacles(), 9) << "none beyond the shut gate";
                               }});
}  // namespace

TEST(AbilityEffects, GoByTheStrongestWorkerWhoIsOutOfHisBox) {
    AbilityQuarry game({});
    game.addWorker({0, 0}, 2);
    game.service<WorkerFactory>().CreateNewWorkerInstance(5, RewardBoxTypes::NormalBox, {3, 1}, -1, true);
    EXPECT_EQ(game.service<AbilityEffects>().DpsOfStrongestWorker(), game.dpsAtLevel(2));
}

TEST(Friendship, DoesNotLookBeyondItsSection) {
    AbilityQuarry game({{"Tuppet", 4}}, R"("#EEEEE#", "#EEEEE#", "..ooo..", "#GGGGG#", "#GGGGG#", "BB.....", "BB.....",
        ".......", ".......", ".......", ".......")");
    game.dig({0, 4});
    game.dig({1, 6});
    game.force("Friendship");
    game.merge();
    game.wait(3);
    EXPECT_EQ(game.timesResolved("Matchmaker"), 1);
    EXPECT_EQ(game.timesResolved("Friendship"), 0);
}

// A forced save can happen while the player is still looking at the building's chest, before the blizzard has
// triggered. If the game is killed then, the blizzard must follow after the restart.
TEST(Blizzard, ComesAtTheNextStartWhenAKillWasFaster) {
    AbilityQuarry game({{"Sorbie", 2}});
    game.activateBuilding();
    publish(SaveGameEvent{.ForceSave = true});
    game.kill();
    ASSERT_TRUE(game.resolved.empty());
    game.start();
    game.backToLevel();
    game.waitUntil("the blizzard", [&] { return game.timesResolved("Blizzard") == 1; });
}

TEST(Blizzard, FlagsWhatItWillBreakAndBearsATargetThatBreaksBefore) {
    AbilityQuarry game({{"Sorbie"}});
    const double damage = 30 * game.dpsAtLevel(0);
    const GridVector justBreaks{3, 3}, justStands{5, 3}, breaksBefore{3, 5}, heals{5, 5};
    for (const GridVector cell : {justBreaks, heals}) game.obstacle(cell).SetHealthLeft(damage);
    game.obstacle(justStands).SetHealthLeft(damage + 1);
    game.dig(game.Building);
    publish(IncomeGeneratorActivatedEvent{&game.building()});
    const auto isFlagged = [&](GridVector cell) {
        return game.obstacle(cell).HasFlag(BlizzardAbility::TargetObstacleFlag);
    };
    EXPECT_TRUE(isFlagged(justBreaks));
    EXPECT_FALSE(isFlagged(justStands));
    EXPECT_EQ(game.triggered.at(0).Result->GetAbilityData().write(), R"({"Targets":9})");

    game.dig(breaksBefore);
    game.obstacle(heals).SetHealthLeft(2 * damage);
    game.waitUntil("the snowballs", [&] { return game.timesResolved("Blizzard"); });
    game.wait(1);  // broken obstacles are removed on the next tick
    EXPECT_FALSE(game.service<ObstacleFactory>().TryGetAtPosition(justBreaks));
    EXPECT_NEAR(game.obstacle(justStands).HealthLeft(), 1, 1e-6);
    EXPECT_FALSE(isFlagged(heals));
}
