// Tests the abilities Good Night's Sleep and Sniff Out.
#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityResult.h"
#include "ads/api/VizeDozidMessages.h"
#include "core/time/TimeMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/SpawnerController.h"
#include "level/workers/WorkerFactory.h"

namespace {
void openFreeBox(AbilityQuarry& game) {
    publish(TriggerTimeSkipEvent{25, TimeSkipMethodTypes::TimeSkipItem});
    game.wait(2);
    game.tap(game.service<BoxFactory>()[0].Pos());
}

void launchBonusBox(AbilityQuarry& game) {
    const GridVector cell = *game.service<SpawnerController>().CanSpawnBox();
    publish(SpawnBoxEvent{.Pos = cell, .RewardType = RewardTypes::Bonus, .RewardBoxType = RewardBoxTypes::BonusBox});
}

std::vector<GridVector> bonusBoxCells(const AbilityQuarry& game) {
    std::vector<GridVector> cells;
    for (const BoxInstance& box : game.service<BoxFactory>().Boxes()) {
        if (box.RewardBoxType() == RewardBoxTypes::BonusBox) cells.push_back(box.Pos());
    }
    return cells;
}

const KindRow goodNightsSleepRow(
    {.ability = "GoodNightsSleep", .wumble = {"Snoozel"}, .cause = openFreeBox, .check = [](AbilityQuarry& game) {
         const WorkerInstanceBase& worker = game.service<WorkerFactory>()[0];
         EXPECT_EQ(worker.LevelIndex(), 1);
         EXPECT_EQ(worker.Status(), MovableMarkerStatus::None);
     }});

const KindRow sniffOutRow(
    {.ability = "SniffOut", .wumble = {"Snoozel", 4}, .cause = launchBonusBox, .check = [](AbilityQuarry& game) {
         EXPECT_EQ(bonusBoxCells(game).size(), 2u);
         EXPECT_TRUE(game.service<SpawnerController>().CanSpawnBox(true)) << "no lock is left";
     }});
}  // namespace

TEST(GoodNightsSleep, KeepsTheSleeperFromMergingUntilItHasGrown) {
    AbilityQuarry game({{"Snoozel"}});
    WorkerFactory& workers = game.service<WorkerFactory>();
    game.force("GoodNightsSleep");
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::NormalBox, {3, 1}, -1, true);
    game.wait(2);
    game.tap(GridVector{3, 1});
    ASSERT_TRUE(game.triggered.empty()) << "a hired worker is not rested";

    openFreeBox(game);
    const GridVector sleeper = workers[1].Pos();
    game.drag({3, 1}, sleeper);
    EXPECT_EQ(workers.TotalActiveWorkers(), 2);
    const auto& changes = game.record<WorkerCountChangedEvent>();
    game.wait(2);
    EXPECT_EQ(workers[1].LevelIndex(), 1);
    EXPECT_EQ(changes.size(), 1u) << "a full base may have lost its last pair";
    game.drag(workers[1].Pos(), {6, 2});
    EXPECT_EQ(workers[1].Pos(), (GridVector{6, 2}));
}

TEST(GoodNightsSleep, LetsVizeDozidMergeWhoHasGrown) {
    AbilityQuarry game({{"Snoozel"}});
    game.addWorker({3, 2}, 1);
    publish(GrantVizeDozidEvent{60});
    game.wait(2);
    game.force("GoodNightsSleep");
    openFreeBox(game);
    game.waitUntil("a good night", [&] { return game.timesResolved("GoodNightsSleep") == 1; });
    game.wait(3);
    const WorkerFactory& workers = game.service<WorkerFactory>();
    ASSERT_EQ(workers.TotalActiveWorkers(), 1);
    EXPECT_EQ(workers[0].LevelIndex(), 2);
}

TEST(SniffOut, GivesWayToAWorkerOnItsCellAndStartsNoChain) {
    for (const bool isAllTaken : {false, true}) {
        AbilityQuarry game({{"Snoozel", 4}});
        game.force("SniffOut");
        launchBonusBox(game);
        EXPECT_FALSE(game.service<SpawnerController>().CanSpawnBox(true)) << "the launcher waits";
        GridVector chosen;
        fromJson(chosen, game.triggered.at(0).Result->GetAbilityData()["SpawnPos"], {"result"});
        game.addWorker(chosen);
        const LevelGridState& grid = game.service<LevelGridState>();
        while (const auto free = isAllTaken ? grid.TryGetAvailableSpawnLocation({}, true) : std::nullopt)
            game.addWorker(*free);
        game.force("SniffOut");
        game.wait(2);

        EXPECT_EQ(game.triggered.size(), 1u);
        EXPECT_EQ(bonusBoxCells(game).size(), isAllTaken ? 1u : 2u);
        EXPECT_EQ(std::ranges::count(bonusBoxCells(game), chosen), 0);
        game.service<WorkerFactory>().RemoveEntireWorkforce();
        EXPECT_TRUE(game.service<SpawnerController>().CanSpawnBox(true)) << "no lock is left";
    }
}
