#include "engine/platform/window_events.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"

// Queues an SDL event. `x` is the mouse's x position or, for a window event, its SDL_WindowEventID.
static void push(Uint32 type, int x) {
    SDL_Event event{.type = type};
    if (type == SDL_WINDOWEVENT) {
        event.window.event = Uint8(x);
    } else if (type == SDL_MOUSEMOTION) {
        event.motion.x = x;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
    }
    SDL_PushEvent(&event);
}

// At 10 frames per second, a whole drag can happen between two frames.
TEST(WindowEvents, ADragWithinOneFrameBeginsAndEndsWhereTheButtonDid) {
    Device device(Device::Kind::Offscreen, 100, 100);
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

TEST(WindowEvents, EachOfTwoTapsWithinOneFrameIsOne) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    WindowEvents events(device);
    events.read();
    push(SDL_MOUSEBUTTONDOWN, 10);
    events.read();
    game.frame(0.1);
    for (const Uint32 type : {SDL_MOUSEBUTTONUP, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP, SDL_MOUSEBUTTONDOWN})
        push(type, 10);
    const Pointer& pointer = Pointer::current();
    for (const auto [isPressed, isReleased] : {std::pair(false, true), {true, true}, {true, false}}) {
        events.read();
        EXPECT_EQ(pointer.pressed(), isPressed);
        EXPECT_EQ(pointer.released(), isReleased);
        game.frame(0.1);
    }
}

TEST(WindowEvents, AMouseThatHasNotMovedYetPressesWhereItIs) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    WindowEvents events(device);
    // SDL also reports each mouse press as a touch, and sends that event first
    SDL_Event finger{.type = SDL_FINGERDOWN};
    finger.tfinger.touchId = SDL_MOUSE_TOUCHID;
    finger.tfinger.x = 0.7f;
    finger.tfinger.y = 0.2f;
    SDL_PushEvent(&finger);
    push(SDL_MOUSEBUTTONDOWN, 70);
    events.read();
    EXPECT_TRUE(Pointer::current().pressed());
    EXPECT_NEAR(Pointer::current().position().x, 70, 0.01);
    EXPECT_NEAR(Pointer::current().position().y, 80, 0.01);
}

TEST(WindowEvents, AMinimisedWindowLetsGoOfWhatTheMouseHeld) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    WindowEvents events(device);
    push(SDL_MOUSEBUTTONDOWN, 10);
    events.read();
    game.frame(0.1);
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_HIDDEN);
    events.read();
    EXPECT_TRUE(Pointer::current().released());
    EXPECT_FALSE(Pointer::current().held());
}

TEST(WindowEvents, AWindowsNewSizeDoesNotWaitBehindClicks) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    Device device(Device::Kind::Window, 100, 100);
    Game game;
    WindowEvents events(device);
    for (int i = 0; i < 9; ++i)
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) push(type, 10);
    SDL_SetWindowSize(device.window(), 300, 200);
    events.read();
    EXPECT_EQ(device.width(), 300);
    EXPECT_EQ(Screen::current().size(), Vec2(300, 200));
}

TEST(WindowEvents, AHeldKeyRepeatsExceptEscape) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    WindowEvents events(device);
    for (const SDL_Keycode key : {SDLK_ESCAPE, SDLK_BACKSPACE}) {
        for (const Uint8 isRepeated : {0, 1}) {
            SDL_Event event{.type = SDL_KEYDOWN};
            event.key.keysym.sym = key;
            event.key.repeat = isRepeated;
            SDL_PushEvent(&event);
        }
    }
    events.read();
    EXPECT_EQ(Pointer::current().keystrokes(), (std::vector<Keystroke>{Key::Escape, Key::Backspace, Key::Backspace}));
}
