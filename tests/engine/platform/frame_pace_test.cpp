#include "engine/platform/frame_pace.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/device.h"
#include "engine/platform/window_events.h"

TEST(Rest, BeginsWhenNobodyHasTouchedForAWhile) {
    Game game;
    const auto rateAfter = [&game](double seconds) {
        game.run(seconds);
        return Rest::frameRate();
    };
    EXPECT_EQ(rateAfter(3), 60) << "the start is news";
    EXPECT_EQ(rateAfter(10), 30);
    Rest::endByTouch();
    EXPECT_EQ(rateAfter(0), 60);
    EXPECT_EQ(rateAfter(10), 30);
    Rest::endByNews();
    EXPECT_EQ(rateAfter(0), 60);
    {
        const Rest::Ban ban;
        EXPECT_EQ(rateAfter(10), 60);
    }
    EXPECT_EQ(rateAfter(0), 30);
}

TEST(Rest, IsDeeperWithoutTheFocus) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    WindowEvents events(device);
    const auto tell = [&events](int event) {
        SDL_Event told{.type = SDL_WINDOWEVENT};
        told.window.event = Uint8(event);
        SDL_PushEvent(&told);
        events.read();
        return Rest::frameRate();
    };
    game.run(10);
    const Rest::Ban ban;
    EXPECT_EQ(tell(SDL_WINDOWEVENT_FOCUS_LOST), 10);
    Rest::endByNews();
    EXPECT_EQ(Rest::frameRate(), 10) << "nobody looks";
    Rest::endByTouch();
    EXPECT_EQ(Rest::frameRate(), 60);
    game.run(10);
    EXPECT_EQ(tell(SDL_WINDOWEVENT_FOCUS_GAINED), 60);
}

TEST(FramePace, ATouchIsNotLeftWaitingForTheEndOfARest) {
    Device device(Device::Kind::Offscreen, 100, 100);
    Game game;
    game.run(10);
    Rest::setFocus(false);
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    FramePace pace;
    EXPECT_GE(pace.nextFrame(), 0.09);
    EXPECT_TRUE(Rest::isOn());
    SDL_Event press{.type = SDL_MOUSEBUTTONDOWN};
    SDL_PushEvent(&press);
    EXPECT_LT(pace.nextFrame(), 0.08);
    Rest::endByTouch();
    pace.nextFrame();
    EXPECT_FALSE(Rest::isOn());
}
