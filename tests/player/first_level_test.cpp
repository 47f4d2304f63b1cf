#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "ui/api/PanelMessages.h"
#include "ui/panels/UIPanel.h"

namespace {
struct Seen {
    std::string workers;
    std::map<std::pair<int, int>, int> buildings;     // level by cell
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
            buildings[{building.IdPos().x, building.IdPos().z}] = building.LevelIndex();
        }
    }
};
}  // namespace

// Starts with a new save and plays until the second level. The player must find something worth doing at least every 30
// seconds, and every touch must have its intended effect.
TEST(FirstLevel, KeepsAnEagerPlayerBusyUntilItIsLeft) {
    Driver game({.isNew = true});
    GreedyPlayer player(game);
    game.frameSeconds = Driver::uneven;
    const double begin = game.time();
    EXPECT_TRUE(player.CanHire()) << "the first worker can be afforded at once";
    double lastDeed = 0, longestWait = 0, secondWorker = 0, nextPicture = 20;
    std::set<std::string_view> done;
    for (double now = 0; now < 1200 && game.level() == 1 && player.inVain.size() < 500; now = game.time() - begin) {
        if (now > nextPicture) game.picture(format("second_{:03}", int(std::exchange(nextPicture, nextPicture + 40))));
        if (!secondWorker && player.workers().CurrentWorkforceData()->TotalWorkersSpawned == 2) secondWorker = now;
        const std::string_view deed = player.act();
        done.insert(deed);
        if (!isWorthwhile(deed)) continue;
        longestWait = std::max(longestWait, now - lastDeed);
        lastDeed = now;
    }
    EXPECT_EQ(game.level(), 2);
    EXPECT_GT(secondWorker, 0);
    EXPECT_LE(secondWorker, 30);
    EXPECT_GT(lastDeed, 120);
    EXPECT_LE(longestWait, 30);
    EXPECT_EQ(player.inVain, "");
    for (const char* deed : {"ActivateBuilding", "AutomateBuilding", "UpgradeBuilding", "ActivateGate"})
        EXPECT_TRUE(done.contains(deed)) << deed;
}

// The game can be closed at any moment, even while a worker is being dragged, and continues from there. Only what was
// dug and earned in the few seconds in between may differ.
TEST(FirstLevel, IsAsItWasAfterABreak) {
    constexpr double between = 10;  // maximum length of a break in seconds, including the game's startup
    std::mt19937 random(5);
    Driver game({.startsByHand = true});
    std::optional<Seen> before;
    for (int visit = 0; visit < 8; ++visit) {
        SCOPED_TRACE(format("visit {}", visit));
        game.start();
        GreedyPlayer player(game);
        player.leavesLevels = false;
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
        game.frame();  // lets the last touch take effect
        before.emplace(game, player);
        game.close();
    }
}

// Plays with touches only, and deals with every popup on the way.
TEST(FirstLevels, ThreeArePlayedFromAFreshSave) {
    using namespace TollmarkPanelIds;
    Driver game({.isNew = true});
    GreedyPlayer player(game);
    const auto& closed = game.record<UIPopupPanelClosedEvent>();
    std::set<std::string> seen;
    size_t looked = 0;
    while (game.level() < 4 && game.time() < 3 * 3600) {
        player.act();
        for (; looked < closed.size(); ++looked) seen.insert(closed[looked].PopupPanel->PanelId().ToString());
    }
    EXPECT_EQ(game.level(), 4);
    EXPECT_EQ(game.whatIsHeld(), "");
    for (const PanelID popup :
         {POPUP_FACTORY_ACTIVATE, POPUP_CHECKPOINT_ACTIVATE, POPUP_ENDLEVEL_ACTIVATE, POPUP_TREATBOX})
        EXPECT_TRUE(seen.contains(popup.ToString())) << popup.ToString();
}
