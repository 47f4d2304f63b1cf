#include <gtest/gtest.h>

#include "ads/api/VizeDozidMessages.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/obstacles/ObstacleFactory.h"

using TollmarkPanelIds::HUD;

TEST(GamesEnd, RacesForNothingAndSellsNoWorkWhereNoneIsLeft) {
    Driver game({.level = lastQuarry});
    beginBoneCycle(game);
    EXPECT_TRUE(game.sees(HUD, "BoneRace"));
    openAllCheckpoints(game);
    game.wait(1.5);
    EXPECT_FALSE(boneRaceOf(game).BoneRaceActive()) << "the last gate never opens";
    EXPECT_FALSE(game.sees(HUD, "BoneRace"));

    digToNextGate(game);
    game.picture("last_gate");
    auto& obstacles = game.service<ObstacleFactory>();
    std::vector<GridVector> rest;
    for (const ObstacleInstance* obstacle : obstacles.RemainingObstaclesByList())
        if (obstacle->IsTargetable()) rest.push_back(obstacle->IdPos());  // others wait for a Wumble
    for (const GridVector cell : rest) obstacles.DestroyObstacle(cell);
    publish(GrantVizeDozidEvent{.MinsToGrant = 60});
    const auto& bills = game.record<UIShowVizeDozidPopupEvent>();
    game.restart(TimeSpan::FromHours(49));
    game.backToLevel();
    game.wait(2);
    ASSERT_FALSE(game.service<ObstacleFactory>().RemainingObstaclesByList().empty());
    EXPECT_FALSE(boneRaceOf(game).BoneRaceActive());
    EXPECT_TRUE(bills.empty());
    EXPECT_FALSE(game.sees(HUD, "Main/Right/Buttons/VizeDozid"));
}
