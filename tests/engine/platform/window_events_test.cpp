#include "engine/platform/window_events.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"

static void push(Uint32 type, int x) {
    SDL_Event event{.type = type};
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = x;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
    }
    SDL_PushEvent(&event);
}

// At ten frames a second a whole drag may lie between two of them.
TEST(WindowEvents, ADragWithinOneFrameBeginsAndEndsWhereTheButtonDid) {
    Device device(Device::Kind::Hidden, 100, 100);
    Game game;
    WindowEvents events(device);
    events.read();
    push(SDL_MOUSEBUTTONDOWN, 10);
    push(SDL_MOUSEMOTION, 40);
    push(SDL_MOUSEBUTTONUP, 80);
    push(SDL_MOUSEMOTION, 95);
    const Pointer& pointer = Pointer::current();

    events.read();
    EXPECT_TRUE(pointer.pressed());
    EXPECT_EQ(pointer.position().x, 10);
    game.frame(0.1);
    events.read();
    EXPECT_TRUE(pointer.released());
    EXPECT_EQ(pointer.position().x, 80);
    game.frame(0.1);
    events.read();
    EXPECT_EQ(pointer.position().x, 95);
}
