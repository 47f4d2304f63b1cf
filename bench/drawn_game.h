#pragma once
#include <GLES3/gl3.h>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/platform/frame_pace.h"
#include "engine/world/world_view.h"
#include "longest.h"
#include "once.h"
#include "support/driver.h"

// Draws all that a frame of the real program draws, and waits until that is done.
inline void drawToItsEnd(Device& device) {
    WorldView::drawAll(device.screen());
    glFinish();
}

// The real game on a small offscreen device, or on another one. Each frame is a 60th of a second of the game, drawn to
// its end.
struct DrawnGame {
    Device device;
    Driver game;

    explicit DrawnGame(Player player, Device::Kind kind = Device::Kind::Offscreen, int width = 540, int height = 960)
        : device(kind, width, height), game(seen(std::move(player))) {
        Screen::current().resize({float(device.width()), float(device.height())});
        game.frameSeconds = 1. / 60;
        WorldView::hearFrameTime(0);  // the program's first frames, with the splash
        frames(10);
    }
    ~DrawnGame() { game.close(); }
    // Makes the screen's painter before the game starts. Only then does the start make large pictures ready, as in the
    // real program.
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

    // The longest of `count` frames, in seconds. The first one includes `open`.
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
