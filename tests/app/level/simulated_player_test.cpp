#include "app/level/MiningGameService.h"
#include "app/start/started_game.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/PlayerDataService.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/WorkerFactory.h"

// A greedy player hires, merges, digs and activates a building in the first five minutes.
TEST(SimulatedPlayer, GetsAheadInTheFirstLevel) {
    const TemporaryFolder data;
    StartedGame game(data);
    game.start();
    auto& level = *ServiceUtilities::TryGetServiceItem<MiningGameService>();
    const auto& workers = *ServiceUtilities::TryGetServiceItem<WorkerFactory>();
    const auto& obstacles = *ServiceUtilities::TryGetServiceItem<ObstacleFactory>();
    const auto& generators = *ServiceUtilities::TryGetServiceItem<IncomeGeneratorFactory>();
    level.SetAutomated(true);
    const size_t obstaclesBefore = obstacles.RemainingObstaclesByList().size();
    double secondWorkerAfter = 0;
    for (int second = 0; second < 300; ++second) {
        level.MakeSimulatedActions();
        for (int i = 0; i < 10; ++i) game.game.frame(0.1);
        if (!secondWorkerAfter && workers.TotalActiveWorkers() > 1) secondWorkerAfter = second + 1;
    }
    EXPECT_GT(secondWorkerAfter, 0);
    EXPECT_LE(secondWorkerAfter, 30);
    EXPECT_GT(workers.GetHighestActiveWorkerLevelIndex(), 1) << "workers merge";
    EXPECT_LT(obstacles.RemainingObstaclesByList().size(), obstaclesBefore - 5);
    EXPECT_EQ(generators.GetNumUnlockedIncomeGenerators(), 2);
}

// Whoever leaves finds everything where it was.
TEST(SimulatedPlayer, ComesBackToTheSameLevel) {
    const TemporaryFolder data;
    const auto look = [] {
        std::string seen;
        const auto& workers = *ServiceUtilities::TryGetServiceItem<WorkerFactory>();
        for (int i = 0; i < workers.TotalActiveWorkers(); ++i)
            seen += format("worker {} at {}\n", workers[i].LevelIndex(), workers[i].Pos().ToString());
        for (const ObstacleInstance* obstacle :
             ServiceUtilities::TryGetServiceItem<ObstacleFactory>()->RemainingObstaclesByList())
            seen += "obstacle at " + obstacle->IdPos().ToString() + "\n";
        const auto& generators = *ServiceUtilities::TryGetServiceItem<IncomeGeneratorFactory>();
        return seen + format("{} buildings", generators.GetNumUnlockedIncomeGenerators());
    };
    std::string before;
    {
        StartedGame game(data);
        game.start();
        auto& level = *ServiceUtilities::TryGetServiceItem<MiningGameService>();
        level.SetAutomated(true);
        for (int second = 0; second < 90; ++second) {
            level.MakeSimulatedActions();
            for (int i = 0; i < 10; ++i) game.game.frame(0.1);
        }
        before = look();
        game.close();
    }
    StartedGame game(data);
    game.start(2);
    EXPECT_EQ(look(), before);
}

TEST(SimulatedPlayer, SavesLongerTheMoreBuildingsThereAre) {
    const LevelSimulatorSettings settings;
    for (const auto& [buildings, seconds] : {std::pair(0, 5.0), {4, 120.0}, {7, 120.0}})
        EXPECT_EQ(settings.GetMaxSecondsToSaveForWorkerPerBuilding(buildings), seconds);
}
