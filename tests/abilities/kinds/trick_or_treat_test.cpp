#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "level/api/BoxMessages.h"
#include "level/launcher/SpawnerController.h"
#include "level/workers/WorkerFactory.h"

namespace {
void openFreeBonusBox(AbilityQuarry& game, int trickOdds) {
    game.tune("TrickOrTreat", format(R"({{"TrickOddsPerLevel": [{}]}})", trickOdds));
    publish(DebugBonusBoxChangedEvent{{BonusBoxRewardTypes::Free, "BonusGold"}, true});
    const GridVector cell = *game.service<SpawnerController>().CanSpawnBox();
    publish(SpawnBoxEvent{.Pos = cell, .RewardType = RewardTypes::Bonus, .RewardBoxType = RewardBoxTypes::BonusBox});
    game.wait(2);
    game.tap(cell);
}

const KindRow trickRow({.ability = "TrickOrTreat",
                        .variant = "Trick",
                        .wumble = {"Flosk", 4},
                        .cause =
                            [](AbilityQuarry& game) {
                                game.addWorker({0, 0}, 1);
                                // This worker is stronger, but must not count while it is still in its box.
                                game.service<WorkerFactory>().CreateNewWorkerInstance(4, RewardBoxTypes::NormalBox,
                                                                                      {6, 0}, -1, true);
                                openFreeBonusBox(game, 1);
                            },
                        .check =
                            [](AbilityQuarry& game) {
                                for (const int x : {3, 4, 5})
                                    EXPECT_NEAR(game.damageAt({x, 3}), 24 * game.dpsAtLevel(1), 1e-3);
                                EXPECT_EQ(game.damagedObstacles(), 3);
                                EXPECT_TRUE(game.goldFromAbilities().empty());
                            }});

const KindRow treatRow({.ability = "TrickOrTreat",
                        .variant = "Treat",
                        .wumble = {"Flosk", 4},
                        .cause = [](AbilityQuarry& game) { openFreeBonusBox(game, 0); },
                        .check =
                            [](AbilityQuarry& game) {
                                EXPECT_GT(game.incomePerSecond(), 0);
                                EXPECT_EQ(game.goldFromAbilities(), std::vector{72 * game.incomePerSecond()});
                                EXPECT_EQ(game.damagedObstacles(), 0);
                            }});
}  // namespace

TEST(TrickOrTreat, NeedsAFreeBoxAndATargetAndShowsItsPopupRarely) {
    AbilityQuarry game({{"Flosk", 4}});
    game.addWorker({0, 0});
    game.tune("TrickOrTreat", R"({"TriggerChancePerLevel": [1], "TrickOddsPerLevel": [0]})");
    publish(BonusBoxOpenedEvent{{3, 1}, BonusBoxRewardTypes::AdWatch});
    publish(BonusBoxOpenedEvent{{3, 13}, BonusBoxRewardTypes::Free});  // beyond the last gate
    EXPECT_TRUE(game.triggered.empty());

    const auto& popups = game.record<UIShowAbilityActivationPopupEvent>();
    for (int box = 0; box < 2; ++box) {
        publish(BonusBoxOpenedEvent{{3, 1}, BonusBoxRewardTypes::Free});
        game.wait(4);
    }
    EXPECT_EQ(game.timesResolved("TrickOrTreat"), 2);
    EXPECT_EQ(popups.size(), 1u);
}
