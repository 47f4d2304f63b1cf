#pragma once
#include <GLES3/gl3.h>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/platform/frame_pace.h"
#include "engine/world/world_view.h"
#include "longest.h"
#include "once.h"
#include "support/driver.h"

// Renders a full frame as the real program does, and waits until it is finished.
inline void drawToItsEnd(Device& device) {
    WorldView::drawAll(device.screen());
    glFinish();
}

// The full game, rendered to a small off-screen device by default. Each frame advances the game by 1/60 s, and waits
// until rendering is finished.
struct DrawnGame {
    Device device;
    Driver game;

    explicit DrawnGame(Player player, Device::Kind kind = Device::Kind::Offscreen, int width = 540, int height = 960)
        : device(kind, width, height), game(seen(std::move(player))) {
        Screen::current().resize({float(device.width()), float(device.height())});
        game.frameSeconds = 1. / 60;
        WorldView::hearFrameTime(0);  // starts dynamic resolution, as the program's first frame does
        frames(10);
    }
    ~DrawnGame() { game.close(); }
    // Creates the screen's painter before the game starts. In the real program, the first frame creates it. Without a
    // painter, no images are prefetched.
    static Player seen(Player player) {
        player.prepare = [own = player.prepare](Scope& program) {
            Screen::current().painter();
            if (own) own(program);
        };
        return player;
    }

    void frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            const FramePace pace;
            game.frame();
            drawToItsEnd(device);
            device.present();
            WorldView::hearFrameTime(pace.secondsSinceFrameStart());
        }
    }

    // Returns the duration of the longest of `count` frames, in seconds. The first frame includes the call to `open`.
    template <class Open>
    double longestFrame(int count, const Open& open) {
        Longest frame;
        for (int i = 0; i < count; ++i) {
            frame.time([&] {
                if (i == 0) open();
                frames();
            });
        }
        return frame.seconds;
    }
};
