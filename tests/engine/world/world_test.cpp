#include "engine/world/world.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <functional>
#include <memory>

#include "engine/draw/device.h"
#include "engine/world/models/library.h"
#include "engine/world/thing.h"
#include "support/content_folder.h"

// Returns how many pixels differ visibly.
static int difference(const Picture& a, const Picture& b) {
    int count = 0;
    for (size_t i = 0; i < a.pixels.size(); i += 4) {
        int most = 0;
        for (size_t k = i; k < i + 3; ++k) most = std::max(most, std::abs(a.pixels[k] - b.pixels[k]));
        count += most > 8;
    }
    return count;
}

class WorldTest : public testing::Test {
protected:
    ContentFolder _content{{"models/test.json", R"({
        "tower": {"nodes": [{"shape": "box", "size": [0.8, 1.5, 0.8], "bevel": 0.1, "color": "#d04040"}]},
        "flies": {"nodes": [
            {"shape": "sphere", "radius": 0.01, "at": [-9, 0, -9]}, {"shape": "sphere", "radius": 0.01, "at": [9, 9, 9]}]},
        "ball": {"nodes": [{"name": "hop", "shape": "sphere", "radius": 0.4, "at": [0, 0.4, 0], "color": "#4040d0"}]}})"}};
    Device _device{Device::Kind::Offscreen, 120, 200};
    ModelLibrary _models;

    std::unique_ptr<World> makeWorld(float row) {
        auto world = std::make_unique<World>(_models);
        world->camera = {3, row, 50, 4};
        world->light = {.direction = {-0.4f, 0.7f, 0.6f}, .shadowDirection = {-0.45f, 0.85f, 0.3f}};
        world->light.movingShadow = world->light.contact = Color::hex(0x806070);
        world->ground = {Color::hex(0xfee9cf), Color::hex(0xc0a080), Color::hex(0x805020), Color::hex(0x60a060), 0.5f};
        return world;
    }
    std::unique_ptr<Thing> place(World& world, const char* model, float column, float row) {
        auto thing = std::make_unique<Thing>(world, model);
        thing->setPlace({.at = {column, 0, -row}});
        return thing;
    }
    Picture draw(World& world, int frames = 1) {
        for (; frames > 0; --frames) world.draw(120, 200);
        return world.picture().read();
    }
};

// Tested with and without a moving thing: where something moves, the frame is rebuilt from the cached samples of the
// static things.
TEST_F(WorldTest, ScrollingShowsWhatAFreshPictureShows) {
    for (const bool isLively : {false, true}) {
        const auto build = [&](World& world) {
            std::vector<std::unique_ptr<Thing>> things;
            for (int row = -12; row < 50; ++row)
                things.push_back(place(world, row % 3 ? "tower" : "ball", float(row * row % 7), float(row)));
            things.push_back(place(world, "flies", 3, world.camera.row));
            things.back()->setLively(isLively);
            things.back()->setVisible(isLively);
            return things;
        };
        const auto world = makeWorld(0);
        const auto things = build(*world);
        for (const float row : {0.f, 0.1f, 0.5f, 1.4f, 5.f, 9.f, 14.f, 13.6f, 10.f, 4.f, -3.f, 40.f, 38.f, 3.f, 9.f,
                                5.f, 14.f, 8.f, 20.f}) {
            SCOPED_TRACE(format("row {}, lively {}", row, isLively));
            world->camera.row = row;
            things.back()->setPlace({.at = {3, 0, -row}});
            const Picture scrolled = draw(*world);
            const auto fresh = makeWorld(row);
            const auto same = build(*fresh);
            EXPECT_LT(difference(scrolled, draw(*fresh)), 10);
        }
    }
}

TEST_F(WorldTest, AShakenCameraMovesThePictureAsItIs) {
    const auto world = makeWorld(3);
    const auto tower = place(*world, "tower", 3, 3), ball = place(*world, "ball", 2, 2);
    ball->setLively(true);
    const Picture before = draw(*world);
    for (const int pixels : {5, -5, 3}) {  // a column is 25 pixels wide
        world->camera.column = 3 + float(pixels) / 25;
        const Picture shaken = draw(*world);
        int wrong = 0;
        for (int y = 0; y < 200; ++y)
            for (int x = 10; x < 110; ++x) wrong += std::abs(shaken.at(x, y)[1] - before.at(x + pixels, y)[1]) > 8;
        EXPECT_LT(wrong, 10) << pixels;
    }
}

// Everything drawn here shares the world's multisampled frame, which is resolved into the picture as late as possible.
TEST_F(WorldTest, ThePictureShowsTheWorldWhateverElseIsDrawn) {
    const auto world = makeWorld(3);
    const auto ball = place(*world, "ball", 5, 5);
    ball->setLively(true);
    draw(*world);
    ball->setPlace({.at = {1, 0, -2}});
    world->draw(120, 200);
    const RenderTarget magnified(120, 200), apart(100, 100);
    world->magnify(1, magnified);
    const Picture expected = world->picture().read();
    EXPECT_LT(difference(magnified.read(), expected), 10) << "it lacks what has moved";

    world->draw(120, 200);
    world->drawApart({ball.get()}, {}, world->light, apart, 60);
    EXPECT_LT(difference(world->picture().read(), expected), 10) << "something that stands apart";

    const auto tower = place(*world, "tower", 1, 2);
    tower->setInFront(true);
    EXPECT_LT(difference(draw(*world), expected), 10) << "something in front of the interface";
}

TEST_F(WorldTest, AWiderWindowOnlyShowsMore) {
    for (const bool isLively : {false, true}) {
        const auto world = makeWorld(3);
        const auto ball = place(*world, "ball", 3, 3);
        ball->setLively(isLively);
        ball->setOutline(40, {});
        const auto drawn = [&](int width) {
            for (int i = 0; i < 40; ++i) world->draw(width, 200);
            return world->picture().read();
        };
        const Picture upright = drawn(112), wide = drawn(312);
        int wrong = 0;
        for (int y = 0; y < 200; ++y)
            for (int x = 0; x < 112; ++x) wrong += std::abs(upright.at(x, y)[1] - wide.at(x + 100, y)[1]) > 8;
        EXPECT_LT(wrong, 50) << "more than the edge of a shadow, lively " << isLively;
    }
}

TEST_F(WorldTest, ACloseUpLooksTheSameWhereverItStands) {
    const auto world = makeWorld(3);
    world->light.pale = Color::hex(0xffffff);
    const RenderTarget target(100, 100);
    const auto drawAt = [&](float column, float row) {
        const auto tower = place(*world, "tower", column, row);
        world->update({tower.get()});
        world->drawApart({tower.get()}, {.middle = {column, 0.7f, -row}}, world->light, target, 60);
        return target.read();
    };
    const Picture near = drawAt(0, 0);
    EXPECT_GT(near.at(50, 50)[0], near.at(50, 50)[1] + 50) << "it is red";
    EXPECT_LT(difference(drawAt(540, 0), near), 50);
    EXPECT_LT(difference(drawAt(0, 540), near), 50);
}

TEST_F(WorldTest, ItTellsWhichPixelsHaveChanged) {
    const auto world = makeWorld(3);
    const auto tower = place(*world, "tower", 3, 3), ball = place(*world, "ball", 1, 2);
    Picture before = draw(*world, 40);
    EXPECT_TRUE(world->changed().empty()) << "nothing moves";
    const auto expectToTell = [&](const char* what) {
        const Picture now = draw(*world);
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 120; ++x) {
                const Vec2 middle{float(x) + 0.5f, 199.5f - float(y)};
                if (std::ranges::none_of(world->changed(), [&](const Rect& area) { return area.contains(middle); }))
                    ASSERT_EQ(now.at(x, y)[1], before.at(x, y)[1]) << what << " at " << x << ", " << y;
            }
        }
        before = now;
    };
    ball->setPlace({.at = {5, 0, -5}});
    expectToTell("a walk");
    ball->setOutline(30, {});
    expectToTell("a wide outline");
    for (int i = 0; i < 40; ++i) expectToTell("a rest");
    ball->setVisible(false);
    expectToTell("what goes");
    world->camera.row = 3.5f;
    expectToTell("a scroll");
}

TEST_F(WorldTest, WhatComesInManyPlacesIsSeenAtOnce) {
    const auto build = [&](World& world) {
        std::vector<std::unique_ptr<Thing>> things;
        for (int i = 0; i < 20; ++i) things.push_back(place(world, "ball", float(i % 4) * 4 - 3, float(i / 4) * 4 - 5));
        return things;
    };
    const auto world = makeWorld(3), fresh = makeWorld(3);
    world->camera.halfHeight = fresh->camera.halfHeight = 12;
    draw(*world);
    const auto things = build(*world), same = build(*fresh);
    EXPECT_LT(difference(draw(*world), draw(*fresh)), 10);
}

TEST_F(WorldTest, ThingsComeMoveRestAndGo) {
    const auto world = makeWorld(3);
    const auto tower = place(*world, "tower", 3, 3);
    const Picture empty = draw(*world);
    auto ball = place(*world, "ball", 1, 2);
    const auto expected = [&](float column, float row, const std::function<void(Thing&)>& change = {}) {
        const auto fresh = makeWorld(3);
        const auto same = place(*fresh, "tower", 3, 3), other = place(*fresh, "ball", column, row);
        if (change) change(*other);
        return draw(*fresh);
    };
    const int frames = 40;  // enough for things at rest to be cached as static
    EXPECT_GT(difference(draw(*world), empty), 300);
    EXPECT_LT(difference(draw(*world), expected(1, 2)), 10);

    ball->setPlace({.at = {4, 0, -4}});
    EXPECT_GT(difference(draw(*world), expected(1, 2)), 300);
    EXPECT_LT(difference(draw(*world, frames), expected(4, 4)), 10);

    ball->setPose({{}, {.at = {0, 1, 0}}});
    EXPECT_LT(
        difference(draw(*world, frames), expected(4, 4, [](Thing& thing) { thing.setPose({{}, {.at = {0, 1, 0}}}); })),
        10);

    ball->setPose({});
    ball->setOutline(12, Color::hex(0xffff00));
    EXPECT_LT(difference(draw(*world, frames),
                         expected(4, 4, [](Thing& thing) { thing.setOutline(12, Color::hex(0xffff00)); })),
              10);

    ball->setVisible(false);
    EXPECT_LT(difference(draw(*world), empty), 10);
    ball->setVisible(true);
    ball->setOutline(0, {});
    EXPECT_LT(difference(draw(*world), expected(4, 4)), 10);
    ball.reset();
    EXPECT_LT(difference(draw(*world), empty), 10);
}

// While the picture with the new resolution is being prepared, the old one must still be updated.
TEST_F(WorldTest, AnotherResolutionIsSeenOnceItsPictureIsReady) {
    const auto build = [&](World& world) {
        std::vector<std::unique_ptr<Thing>> things;
        for (int row = 0; row < 9; ++row) things.push_back(place(world, "tower", float(row * row % 7), float(row)));
        things.push_back(place(world, "ball", 3, 2.5f));
        things.back()->setLively(true);
        return things;
    };
    const auto world = makeWorld(3);
    world->resolutionScale = 0.5f;
    auto things = build(*world);
    ASSERT_EQ(draw(*world, 60).width, 60);
    world->resolutionScale = 1;
    int frames = 0;
    while (draw(*world).width == 60 && frames < 1000) {
        ++frames;
        if (frames == 50) things[2]->setPlace({.at = {2, 0, -5}});
        if (frames == 60) things.erase(things.begin() + 4);
        if (frames == 70) world->camera.row = 5;
        things.back()->setPose({{.at = {0, 0.1f * float(frames % 3), 0}}});
    }
    EXPECT_GT(frames, 70);
    things.back()->setPose({{}});

    const auto fresh = makeWorld(5);
    auto same = build(*fresh);
    same[2]->setPlace({.at = {2, 0, -5}});
    same.erase(same.begin() + 4);
    EXPECT_LT(difference(draw(*world), draw(*fresh)), 10);
}

TEST(View, LeadsFromTheGroundToTheScreenAndBack) {
    const View view({3, 8, 50, 9.5f}, 1080, 1920);
    const Vec2 middle = view.toScreen({3, 0, -8});
    EXPECT_NEAR(middle.x, 540, 1);
    EXPECT_NEAR(middle.y, 960, 1);
    EXPECT_NEAR(view.toScreen({4, 0, -8}).x - middle.x, 1920 / 19.f, 0.01f);
    for (const Vec3 place : {Vec3{0, 0, 5}, Vec3{6, 0, -20}, Vec3{2.5f, 0, -7.25f}}) {
        Vec3 found;
        ASSERT_TRUE(view.ray(view.toScreen(place)).meets({}, {0, 1, 0}, found));
        EXPECT_LT(length(found - place), 0.01f);
    }
}
