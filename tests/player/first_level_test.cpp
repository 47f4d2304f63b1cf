#include <ctime>

#include "core/save/PlayerDataService.h"
#include "level/objects/IncomeGeneratorFactory.h"
#include "level/objects/IncomeGeneratorInstance.h"
#include "level/objects/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"

// An hour of the first level: there is always something worth doing in the first ten minutes, each touch does what it
// is for, and in the end all that can be reached is broken.
TEST(FirstLevel, KeepsAnEagerPlayerBusy) {
    const TemporaryFolder data;
    StartedGame game(data);
    game.start();
    GreedyPlayer player(game);
    const std::clock_t processorTime = std::clock();
    const double begin = game.game.time();
    EXPECT_TRUE(player.canHire()) << "the first worker can be afforded at once";
    double lastDeed = 0, longestWait = 0, secondWorker = 0;
    for (double now = 0; now < 3600; now = game.game.time() - begin) {
        const Deed deed = player.act();
        if (deed == Deed::None || deed == Deed::Collect) continue;
        if (now < 600) longestWait = std::max(longestWait, now - lastDeed);
        lastDeed = now;
        if (!secondWorker && player.workers.CurrentWorkforceData()->TotalWorkersSpawned == 2) secondWorker = now;
    }
    EXPECT_GT(secondWorker, 0);
    EXPECT_LE(secondWorker, 30);
    EXPECT_LE(longestWait, 30);
    EXPECT_EQ(player.inVain, "");
    EXPECT_TRUE(player.placesToDig().empty());
    EXPECT_GE(player.buildings.GetNumUnlockedIncomeGenerators(), 3);
    EXPECT_LT(double(std::clock() - processorTime) / CLOCKS_PER_SEC, 10);
}
