#pragma once
#include <GLES3/gl3.h>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "support/driver.h"

// The real game in a small hidden window. Each frame is a 60th of a second of the game, drawn to its end.
struct DrawnGame {
    Device device{Device::Kind::Hidden, 540, 960};
    Driver game;

    explicit DrawnGame(Player player) : game(std::move(player)) {
        Screen::current().resize({540, 960});
        game.frameSeconds = 1. / 60;
        frames(10);
    }
    ~DrawnGame() { game.close(); }

    void frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            game.frame();
            WorldView::draw(device.screen());
            Screen::current().draw(device.screen());
            glFinish();
        }
    }
};
