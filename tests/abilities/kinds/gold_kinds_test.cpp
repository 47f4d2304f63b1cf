// Tests the abilities Matchmaker, Goad and Nervous Pace.
#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityResult.h"
#include "abilities/api/IAbilityService.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/workers/WorkerInstanceBase.h"

namespace {
void expectOneGrant(const AbilityQuarry& game, double gold) {
    ASSERT_EQ(game.goldFromAbilities().size(), 1u);
    EXPECT_GT(gold, 0);
    EXPECT_DOUBLE_EQ(game.goldFromAbilities()[0], gold);
}

const KindRow matchmakerRow({.ability = "Matchmaker",
                             .wumble = {"Tuppet", 3},
                             .cause = [](AbilityQuarry& game) { game.merge(); },
                             .check = [](AbilityQuarry& game) { expectOneGrant(game, 4 * game.incomePerSecond()); }});

const KindRow goadRow(
    {.ability = "Goad",
     .wumble = {"Whisket", 2},
     .cause =
         [](AbilityQuarry& game) {
             game.automateBuilding();
             game.upgradeToMilestone();
         },
     .check = [](AbilityQuarry& game) { expectOneGrant(game, 75 * game.building().GetIncomePerSecond(true)); }});

const KindRow nervousPaceRow({.ability = "NervousPace",
                              .wumble = {"Whisket", 4},
                              .cause = [](AbilityQuarry& game) { game.openCheckpoint(); },
                              .check =
                                  [](AbilityQuarry& game) { expectOneGrant(game, 210 * game.incomePerSecond()); }});
}  // namespace

TEST(Matchmaker, RestsForThreeSecondsAfterItHasPaid) {
    AbilityQuarry game({{"Tuppet"}});
    game.merge();
    game.waitUntil("the gold", [&] { return game.timesResolved("Matchmaker") == 1; });
    game.merge();
    game.wait(3);
    EXPECT_EQ(game.triggered.size(), 1u);
    game.merge();
    EXPECT_EQ(game.triggered.size(), 2u);
}

TEST(Matchmaker, CastsTowardsTheMiddleOfTheScreenOrAboveIt) {
    AbilityQuarry game({{"Tuppet"}});
    const auto placeFor = [&](GridVector cell) {
        publish(WorkersMergedEvent{.upgradedWorkerId = game.addWorker(cell).Id()});
        const AbilityResult& result = *game.triggered.back().Result;
        const Vec3 place = dynamic_cast<const IWumbleSpawnPositionResult&>(result).WumbleSpawnPosition;
        EXPECT_EQ(dynamic_cast<const IDamageTargetResult&>(result).GetSourcePosition(), (Vec3{place.x, 2, place.z}));
        return place;
    };
    const Vec3 left = placeFor({0, 0}), middle = placeFor({3, 0}), right = placeFor({6, 0});
    EXPECT_NEAR(left.x, 1, 0.2);
    EXPECT_NEAR(right.x, 5, 0.2);
    EXPECT_NEAR(middle.x, 3, 1e-3);
    EXPECT_GT(middle.z, 1);
}

TEST(Matchmaker, GivesNothingForAnotherCause) {
    AbilityQuarry game({{"Tuppet"}});
    game.expectError("Tried to run determine results for");
    const BaseAbility& ability = *Asset<BaseAbility>("wumbles/Tuppet/Matchmaker");
    EXPECT_FALSE(game.service<IAbilityService>().TryTriggerAbility(typeid(ability), nullptr));
}

TEST(Goad, WaitsForAMilestoneOfAnAutomatedBuilding) {
    AbilityQuarry game({{"Whisket"}});
    game.force("Goad");
    game.activateBuilding();
    game.backToLevel();
    game.upgradeToMilestone();
    game.building().Automate(false);
    game.grant(CurrencyTypes::Gold, game.building().Upgrader.GetCostForUpgrades(1));
    game.building().Upgrader.TryPurchaseUpgrade(1, {});
    EXPECT_TRUE(game.triggered.empty());
    game.upgradeToMilestone();
    EXPECT_EQ(game.triggered.size(), 1u);
}

TEST(Goad, HasTheChanceOfItsLevel) {
    AbilityQuarry game({{"Whisket", 2}});
    game.automateBuilding();
    const EventTriggerContext milestone(
        IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = &game.building(), .hasReachedMilestone = true});
    const BaseAbility& ability = *Asset<BaseAbility>("wumbles/Whisket/Goad");
    int times = 0;
    for (int i = 0; i < 1000; ++i)
        times += game.service<IAbilityService>().TryTriggerAbility(typeid(ability), &milestone).has_value();
    EXPECT_NEAR(times, 330, 60);
}
