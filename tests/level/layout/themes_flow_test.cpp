#include <gtest/gtest.h>

#include "engine/world/world_view.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "presentation/camera/CameraController.h"
#include "support/driver.h"

TEST(Themes, BringTheirOwnGround) {
    std::vector<Color> grounds;
    for (const int level : {1, 12, 30}) {
        Driver game({.level = level});
        const Color ground = game.service<CameraController>().WorldCamera->ground.tileA;
        EXPECT_EQ(std::ranges::count(grounds, ground), 0) << level;
        grounds.push_back(ground);
        game.picture(format("Level{}", level));
        game.lookAt(game.service<GateFactory>().FinalGate()->ModelWorldPosition());
        game.picture(format("Level{}End", level));
    }
}
