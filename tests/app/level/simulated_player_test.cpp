#include <gtest/gtest.h>

#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

static void letTheBotPlay(Driver& game, double seconds) {
    game.frameSeconds = 0.1;
    publish(StartAutoPlayer{Asset<TollmarkAutoPlayerProfile>("settings/debug/autoplayer/Eager").get()});
    game.wait(seconds);
    publish(StopAutoPlayer());
}

// Within three minutes, the autoplayer must hire and merge workers, dig, and activate a building.
TEST(SimulatedPlayer, GetsAheadInTheFirstLevel) {
    Driver game;
    const auto& obstacles = game.service<ObstacleFactory>();
    const size_t obstaclesBefore = obstacles.RemainingObstaclesByList().size();
    letTheBotPlay(game, 30);
    const auto& workers = game.service<WorkerFactory>();
    EXPECT_GT(workers.CurrentWorkforceData()->TotalWorkersSpawned, 1);
    letTheBotPlay(game, 150);
    EXPECT_GT(workers.GetHighestActiveWorkerLevelIndex(), 1) << "workers merge";
    EXPECT_LT(obstacles.RemainingObstaclesByList().size(), obstaclesBefore - 5);
    EXPECT_GE(game.service<IncomeGeneratorFactory>().GetNumUnlockedIncomeGenerators(), 2);
}

// A restart must not change the workers, obstacles and buildings.
TEST(SimulatedPlayer, ComesBackToTheSameLevel) {
    Driver game;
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
    letTheBotPlay(game, 90);
    game.waitUntil(
        "nothing would break while the game starts again",
        [&] { return game.service<ObstacleController>().GetTicksUntilNextDecisionPoint() > SecondsToTicks(5); }, 300);
    const std::string before = look();
    game.restart();
    EXPECT_EQ(look(), before);
}
