// The screen is drawn only where something has changed. Nobody may see that.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "player/veteran.h"

using namespace TollmarkPanelIds;

namespace {
// Draws a played game in every frame, and often a second time as if all of it were new.
struct KeptScreen : testing::Test {
    Device device{Device::Kind::Hidden, 270, 480};
    Driver game{veteran(15)};
    int frames = 0, different = 0;

    KeptScreen() {
        wakeEverything(game);
        Screen::current().resize({270, 480});
        Game::current().phase(Phase::Draw).add({Life::always(), [this] { draw(); }});
    }
    ~KeptScreen() override { game.close(); }

    void draw() {
        WorldView::drawAll(device.screen());
        if (++frames % 7) return;
        const Picture kept = device.read();
        Screen::current().showOnly(nullptr);  // has all of it drawn anew
        WorldView::drawAll(device.screen());
        const Picture fresh = device.read();
        int count = 0;
        for (size_t i = 0; i < kept.pixels.size(); ++i) count += std::abs(kept.pixels[i] - fresh.pixels[i]) > 12;
        different = std::max(different, count);
    }
    void expectSame(const char* step) {
        EXPECT_LT(different, 30) << step;
        different = 0;
    }
};
}  // namespace

TEST_F(KeptScreen, LooksAsIfAllOfItWereDrawn) {
    game.wait(5);
    expectSame("a level that digs");
    game.tap(HUD, "Settings");
    game.wait(2);
    expectSame("a popup");
    game.backToLevel();
    expectSame("the way back");
    game.lookAt({3, 0, 20});
    game.wait(2);
    expectSame("the camera moves");
}
