// The screen is only redrawn where something has changed. The result must look the same as a full redraw.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"
#include "engine/platform/frame_pace.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "player/veteran.h"

using namespace TollmarkPanelIds;

namespace {
// Draws a game in every frame. Every seventh time, also redraws the whole screen and compares the two images.
struct KeptScreen : testing::Test {
    Device device{Device::Kind::Offscreen, 270, 480};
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
        for (int i = 0; i < 3; ++i) WorldView::drawAll(device.screen());  // until new impostors are visible
        const Picture kept = device.read();
        Screen::current().showOnly(nullptr);  // forces a full redraw
        WorldView::drawAll(device.screen());
        const Picture fresh = device.read();
        int count = 0;
        for (size_t i = 0; i < kept.pixels.size(); ++i) count += std::abs(kept.pixels[i] - fresh.pixels[i]) > 12;
        different = std::max(different, count);
    }
    void expectSame(const char* step) {
        // Impostors (cached images of workers) differ from the real models by a few pixels where workers touch each
        // other.
        EXPECT_LT(different, 200) << step;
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

TEST_F(KeptScreen, LooksSoAlsoWhenTheWorldHasFewerPixels) {
    game.wait(1);
    for (int i = 0; i < 600; ++i) WorldView::hearFrameTime(0.03);
    game.wait(3);
    expectSame("a level that digs");
    game.tap(HUD, "Settings");
    game.wait(1);
    expectSame("a popup");
    game.backToLevel();
    game.lookAt({3, 0, 20});
    game.wait(1);
    expectSame("the camera moves");
    device.resize(300, 500);
    Screen::current().resize({300, 500});
    game.wait(1);
    expectSame("another window");
}

TEST_F(KeptScreen, ATouchAfterARestIsAnsweredAtOnce) {
    game.wait(10);
    ASSERT_EQ(Rest::frameRate(), 30);
    const Picture before = device.read();
    const Rectangle& button = *game.find(HUD, "Settings").rectangle();
    const Vec2 finger = button.toScreen(button.rect().center());
    const auto isAnswered = [&] {
        game.frame();
        const int x = int(finger.x), y = before.height - 1 - int(finger.y);
        int difference = 0;
        const Picture now = device.read();
        for (int row = y - 12; row < y + 12; ++row)
            for (int i = 0; i < 24 * 4; ++i) difference += std::abs(now.at(x - 12, row)[i] - before.at(x - 12, row)[i]);
        return difference > 1000;
    };
    EXPECT_FALSE(isAnswered()) << "nothing else moves there";
    Pointer::current().press(finger);
    Rest::endByTouch();
    EXPECT_EQ(Rest::frameRate(), 60);
    EXPECT_TRUE(isAnswered() || isAnswered()) << "within two frames";
    Pointer::current().release();
}
