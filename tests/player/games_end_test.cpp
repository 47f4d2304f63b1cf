#include <gtest/gtest.h>

#include "ads/api/VizeDozidMessages.h"
#include "collections/wumbles/PresenceWumbleModel.h"
#include "collections/wumbles/wumble_player.h"
#include "engine/animation/animator.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/gates/GateModel.h"
#include "level/gates/GateVisualStates.h"
#include "level/layout/LevelKit.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/small_quarry.h"
#include "presentation/api/CelebrationMessages.h"
#include "ui/TollmarkUIPanelService.h"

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
        if (obstacle->IsTargetable()) rest.push_back(obstacle->IdPos());  // workers cannot dig the others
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

TEST(GamesEnd, AllComesToRestAfterItsCelebration) {
    SmallQuarry game(wumbles::player(1, {{wumbles::Tuppet, 1}}));
    game.dig(game.FinalGate);
    game.backToLevel();
    game.wait(1);
    SceneObject& gate = game.gate(game.FinalGate).Model()->object().getBelow<GateVisualStates>()->object();
    const auto& wumble = *game.service<LevelKit>().object().getBelow<PresenceWumbleModel>();
    const auto expectRest = [&](bool rests) {
        EXPECT_EQ(gate.child("Ready")->active(), rests);
        EXPECT_EQ(gate.child("Swinging")->active(), !rests);
        EXPECT_EQ(wumble.object().getBelow<Animator>()->state().name == NameHash("Idle"), rests);
    };
    expectRest(true);
    bool isOver = false;
    publish(PlayEndLevelCelebrationEvent{{Life::always(), [&isOver] { isOver = true; }}});
    game.waitUntil("the end of the celebration", [&isOver] { return isOver; });
    expectRest(false);
    game.service<TollmarkUIPanelService>().ReturnFromCelebration();
    game.wait(0.5);
    expectRest(true);
}
