#include "player/campaign.h"

#include <gtest/gtest.h>

#include <iostream>

#include "engine/canvas/rectangle.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/ui/floating_views.h"
#include "support/driver.h"

// Whoever tunes the game reads what this prints.
TEST(LongCampaign, IsPlayedFromAFreshSaveToItsLastGate) {
    Driver game({.isNew = true});
    for (int level = 1; level <= levelsOfCampaign(); ++level) {
        ASSERT_EQ(game.level(), level);
        std::cout << playLevel(game).text() << std::endl;
    }
    const GridVector lastGate = game.service<GateFactory>().NextGate()->IdPos();
    game.lookAt(lastGate.ToVec3XZ());
    SceneObject& sign = *viewOverGate(game, lastGate, "Marker").child("ComingSoon");
    EXPECT_TRUE(sign.activeInHierarchy());
    game.tapScreen(sign.rectangle()->toScreen(sign.rectangle()->rect().center()));
    game.wait(10);
    EXPECT_EQ(game.whatIsHeld(), "");
    game.restart();
    EXPECT_EQ(game.level(), levelsOfCampaign());
}
