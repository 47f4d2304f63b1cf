/*
 * Plays real levels through the driver and checks that the camera and the floating elements leave
 * the important places in view. World positions are turned into screen positions by the level's
 * WorldCamera and compared with screen fractions, with other edges, or with the elements found at
 * that point. Screen heights grow upwards, so a smaller y is lower on the screen.
 */
#include <gtest/gtest.h>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "support/driver.h"

TEST(LevelView, ScrollingEndsWithTheLastGateInTheUpperHalf) {
    // Twelve swipes, each over half the screen height, add up to six screens of dragging. That has
    // to be enough to reach the end of the scrolling in both levels, otherwise the height measured
    // below is only that of a place on the way.
    for (const int level : {1, 12}) {
        Driver game({.level = level});
        const Vec2 size = Screen::current().size();
        for (int i = 0; i < 12; ++i) game.swipe({size.x * 0.5f, size.y * 0.8f}, {size.x * 0.5f, size.y * 0.3f}, 6);
        game.wait(2);
        game.picture(format("end-{}", level));
        const float row = float(game.service<LevelGridState>().FurthestOccupiedZ());
        // Column 3 is the middle one of 0 to 6. Dividing by the screen height gives a fraction, so
        // the limits hold for any screen size.
        const float height = game.service<CameraController>().WorldCamera->toScreen({3, 0, row}).y / size.y;
        EXPECT_GT(height, 0.52f) << "level " << level;
        EXPECT_LT(height, 0.8f) << "level " << level;
    }
}

TEST(LevelView, TheBaseCoversNoCellOfTheFirstRow) {
    Driver game({.level = 2});
    const WorldView& camera = *game.service<CameraController>().WorldCamera;
    const GridVector first = *game.service<LevelGridState>().TryGetAvailableSpawnLocation();
    // Cells are centred on whole numbers, so the near edge of the row lies half a unit before it:
    // a first row at z 4 begins at 3.5.
    const float edge = camera.toScreen({0, 0, float(first.z) - 0.5f}).y;
    const LevelKit& kit = game.service<LevelKit>();
    EXPECT_LT(camera.toScreen(kit.BoxLauncherContainer->position() + Vec3{0, 0.5f, 0}).y, edge) << "the launcher's top";
    for (const char* part : {"Income/Progress", "Income/Collect", "Tray"}) {
        const Rectangle& element = *viewOver(*kit.StarterBuildingT, "Panel").child(part)->rectangle();
        // The top is given in the element's own coordinates and has to be converted before it can
        // be compared with the edge on the screen.
        EXPECT_LT(element.toScreen({0, element.rect().top()}).y, edge) << part;
    }
}

TEST(LevelView, WorkersBehindABuildingAndAroundTheMovedBaseCanBeTaken) {
    SmallQuarry game;
    // Collapse the side buttons: a longer column than today's would push the base's buttons in front of a worker.
    game.tap(TollmarkPanelIds::HUD, "Right/Arrow");
    const auto& building = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    // The order matters: digging opens the way to the building, its marker opens the popup, and
    // the level must be back in front before the digging towards the checkpoint can go on.
    game.dig(game.Building);
    tapView(game, viewOver(building, "Marker"));
    game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    game.backToLevel();
    game.dig(game.Checkpoint);
    tapView(game, viewOverGate(game, game.Checkpoint, "Marker"));
    game.tap(TollmarkPanelIds::POPUP_CHECKPOINT_ACTIVATE, "Activate");
    game.backToLevel();
    game.waitUntil("gold to collect", [&] { return building.ManuelGenerated(); });

    std::vector<GridVector> cells;
    // Two full rows are filled, one just before the checkpoint and one behind it: with the
    // checkpoint at z 10 these are rows 9 and 12, 14 cells in all.
    for (int x = 0; x < 7; ++x) cells.insert(cells.end(), {{x, game.Checkpoint.z - 1}, {x, game.Checkpoint.z + 2}});
    int level = 0;
    // Counting up gives the 14 workers the levels 0 to 13, so no two of them are alike.
    for (const GridVector cell : cells)
        game.service<WorkerFactory>().CreateNewWorkerInstance(level++, RewardBoxTypes::None, cell, -1, true);
    game.wait(2);
    game.picture("workers");
    const WorldView& camera = *game.service<CameraController>().WorldCamera;
    for (const GridVector cell : cells) {
        // Three heights are tried because an element may leave a worker's feet free and still
        // cover the upper part.
        for (const float height : {0.f, 0.4f, 0.8f}) {
            const auto covers = elementsAt(camera.toScreen(cell.ToVec3XZ() + Vec3{0, height, 0}));
            // The message is built only when the check fails, so covers[0] is not read while the
            // list is empty.
            EXPECT_TRUE(covers.empty()) << cell.x << ' ' << cell.z << " at " << height << ": " << covers[0]->name;
        }
    }
}
