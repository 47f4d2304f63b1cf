#include <gtest/gtest.h>

#include "app/level/LevelSimulation.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

// A greedy player hires, merges, digs and activates a building in the first five minutes.
TEST(SimulatedPlayer, GetsAheadInTheFirstLevel) {
    Driver game;
    game.frameSeconds = 0.1;
    auto& level = game.service<LevelSimulation>();
    const auto& workers = game.service<WorkerFactory>();
    const auto& obstacles = game.service<ObstacleFactory>();
    const auto& generators = game.service<IncomeGeneratorFactory>();
    level.SetAutomated(true);
    const size_t obstaclesBefore = obstacles.RemainingObstaclesByList().size();
    double secondWorkerAfter = 0;
    for (int second = 0; second < 300; ++second) {
        level.MakeSimulatedActions();
        game.wait(1);
        if (!secondWorkerAfter && workers.TotalActiveWorkers() > 1) secondWorkerAfter = second + 1;
    }
    EXPECT_GT(secondWorkerAfter, 0);
    EXPECT_LE(secondWorkerAfter, 30);
    EXPECT_GT(workers.GetHighestActiveWorkerLevelIndex(), 1) << "workers merge";
    EXPECT_LT(obstacles.RemainingObstaclesByList().size(), obstaclesBefore - 5);
    EXPECT_GE(generators.GetNumUnlockedIncomeGenerators(), 2);
}

// Whoever leaves finds everything where it was.
TEST(SimulatedPlayer, ComesBackToTheSameLevel) {
    Driver game;
    game.frameSeconds = 0.1;
    const auto look = [&game] {
        std::string seen;
        const auto& workers = game.service<WorkerFactory>();
        for (int i = 0; i < workers.TotalActiveWorkers(); ++i)
            seen += format("worker {} at {}\n", workers[i].LevelIndex(), workers[i].Pos().ToString());
        for (const ObstacleInstance* obstacle : game.service<ObstacleFactory>().RemainingObstaclesByList())
            seen += "obstacle at " + obstacle->IdPos().ToString() + "\n";
        const auto& generators = game.service<IncomeGeneratorFactory>();
        return seen + format("{} buildings", generators.GetNumUnlockedIncomeGenerators());
    };
    auto& level = game.service<LevelSimulation>();
    level.SetAutomated(true);
    for (int second = 0; second < 90; ++second) {
        level.MakeSimulatedActions();
        game.wait(1);
    }
    game.waitUntil(
        "nothing would break while the game starts again",
        [&] { return game.service<ObstacleController>().GetTicksUntilNextDecisionPoint() > SecondsToTicks(5); }, 300);
    const std::string before = look();
    game.restart();
    EXPECT_EQ(look(), before);
}

TEST(SimulatedPlayer, SavesLongerTheMoreBuildingsThereAre) {
    const LevelSimulatorSettings settings;
    for (const auto& [buildings, seconds] : {std::pair(0, 5.0), {4, 120.0}, {7, 120.0}})
        EXPECT_EQ(settings.GetMaxSecondsToSaveForWorkerPerBuilding(buildings), seconds);
}
