#include <gtest/gtest.h>

#include <map>
#include <random>

#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"

namespace {
struct Seen {
    std::string workers, buildings;
    std::map<std::pair<int, int>, double> obstacles;  // health by cell
    double gold = 0, income = 0, damage = 0;

    Seen(Driver& game, const GreedyPlayer& player)
        : gold(game.wallet(CurrencyTypes::Gold)), income(player.buildings().CurrentTotalIncomePerSecond()) {
        for (const auto& worker : player.workers().GetWorkforce()) {
            workers +=
                format("{} of level {} at {} {}\n", worker->Id, worker->LevelIndex, worker->Pos.x, worker->Pos.z);
            damage += player.workers().GetWorkerDirectDPSAtLevel(worker->LevelIndex);
        }
        for (const ObstacleInstance* obstacle : player.obstacles().RemainingObstaclesByList())
            obstacles[{obstacle->IdPos().x, obstacle->IdPos().z}] = obstacle->HealthLeft();
        for (int i = 0; i < player.buildings().TotalIncomeGenerators(); ++i) {
            const auto& building = player.buildings()[i];
            buildings += format("{} {}: {}\n", building.IdPos().x, building.IdPos().z, building.LevelIndex());
        }
    }
};
}  // namespace

// An hour of the first level: there is always something worth doing in the first ten minutes, each touch does what it
// is for, and in the end all that can be reached is broken.
TEST(FirstLevel, KeepsAnEagerPlayerBusy) {
    Driver game;
    GreedyPlayer player(game);
    const double begin = game.time();
    EXPECT_TRUE(player.canHire()) << "the first worker can be afforded at once";
    double lastDeed = 0, longestWait = 0, secondWorker = 0;
    for (double now = 0; now < 3600 && player.inVain.size() < 500; now = game.time() - begin) {
        const Deed deed = player.act();
        if (deed == Deed::None || deed == Deed::Collect) continue;
        if (lastDeed < 600) longestWait = std::max(longestWait, now - lastDeed);
        lastDeed = now;
        if (!secondWorker && player.workers().CurrentWorkforceData()->TotalWorkersSpawned == 2) secondWorker = now;
    }
    EXPECT_GT(secondWorker, 0);
    EXPECT_LE(secondWorker, 30);
    EXPECT_GT(lastDeed, 600);
    EXPECT_LE(longestWait, 30);
    EXPECT_EQ(player.inVain, "");
    EXPECT_TRUE(player.placesToDig().empty());
    EXPECT_GE(player.buildings().GetNumUnlockedIncomeGenerators(), 3);
}

// Closed at any moment, also with a worker in the air, the game goes on from there. What was dug and earned in the
// seconds between is all that has changed.
TEST(FirstLevel, IsAsItWasAfterABreak) {
    constexpr double between = 10;  // seconds at most, with the start
    std::mt19937 random(5);
    Driver game({.startsByHand = true});
    std::optional<Seen> before;
    for (int visit = 0; visit < 8; ++visit) {
        SCOPED_TRACE(format("visit {}", visit));
        game.start();
        GreedyPlayer player(game);
        if (before) {
            const Seen now(game, player);
            EXPECT_EQ(now.workers, before->workers);
            EXPECT_EQ(now.buildings, before->buildings);
            EXPECT_GE(now.gold, before->gold);
            EXPECT_LE(now.gold, before->gold + between * now.income);
            EXPECT_LE(now.obstacles.size(), before->obstacles.size());
            for (const auto& [cell, health] : before->obstacles) {
                const auto left = now.obstacles.find(cell);
                const double healthNow = left == now.obstacles.end() ? 0 : left->second;
                EXPECT_LE(healthNow, health) << cell.first << " " << cell.second;
                EXPECT_GE(healthNow, health - between * now.damage) << cell.first << " " << cell.second;
            }
        }
        game.interruptAt = game.time() + std::uniform_real_distribution(5.0, 60.0)(random);
        try {
            while (true) player.act();
        } catch (Driver::Interrupted) {
        }
        before.emplace(game, player);
        game.close();
    }
}
