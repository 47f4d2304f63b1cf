#include "engine/world/model_view.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/animation/animator.h"
#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/draw/graphics_capabilities.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_copies.h"
#include "engine/world/showcase.h"
#include "engine/world/world_view.h"
#include "support/content_folder.h"

struct WorldViews : testing::Test {
    Device device{Device::Kind::Offscreen, 90, 160};
    Game game;
    Scope scope{"Test"};
    ContentFolder content{
        {"models/things.json", R"({"cube": {"vars": {"paint": "#ff0000"},
            "nodes": [{"name": "body", "shape": "box", "size": [1, 1, 1], "color": "$paint"}]},
            "ball": {"vars": {"radius": 1}, "nodes": [{"shape": "sphere", "radius": "$radius", "color": "#ff0000"}]}})"},
        {"models/clips.json", R"({"jump": {"length": 1, "tracks": {"body": {"atY": 3}}},
            "lift": {"length": 4, "tracks": {"": {"atY": [[0, 0], [4, 4]]}}}})"},
        {"sprites/slices.json", "{}"},
        {"animators/Jump.json",
         R"({"type": "StateMachine", "layers": [{"start": "A", "states": {"A": {"clip": "jump"}}}]})"},
        {"View.json", R"({"at": [3, 10, 0], "rotation": [45, 0, 0], "components": {"WorldView": {"halfHeight": 8}}})"},
        {"Cube.json", R"({"components": {"ModelView": {"model": "cube"}}})"},
        {"Copy.json", R"({"components": {"ModelCopy": {"model": "cube"}}})"},
        {"Line.json", R"({"components": {"LineView": {"model": "cube", "width": 0.6}}})"},
        {"Burst.json",
         R"({"components": {"ParticleSystem": {"model": "cube", "speed": 0, "bursts": [{"count": 2}]}}})"},
        {"sprites/dot.svg",
         R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9" fill="red"/></svg>)"},
        {"Dot.json", R"({"components": {"ParticleSystem": {"sprite": "dot", "speed": 0, "bursts": [{"count": 1}]}}})"},
        {"Curtain.json", R"({"components": {"Canvas": {"coversAll": true}, "Image": {"color": "#0000ff"}}})"},
        {"Jumper.json",
         R"({"components": {"Animator": {"states": "animators/Jump"}}, "children": [{"use": "Cube"}]})"}};
    WorldView& view = *spawn("View", scope).get<WorldView>();

    WorldViews() { Screen::current().resize({90, 160}); }

    // Draws a frame, and returns whether this position in the world appears red.
    bool isRedAt(Vec3 place) {
        game.frame(0.01);
        WorldView::drawAll(device.screen());
        const Picture picture = device.read();
        const Vec2 pixel = view.toScreen(place);
        const unsigned char* color = picture.at(int(pixel.x), 159 - int(pixel.y));
        return color[0] > color[1] + 80 && color[0] > color[2] + 80;
    }
};

TEST_F(WorldViews, ScreenAndWorldMeet) {
    const Vec2 middle = view.toScreen({3, 0, 10});
    EXPECT_NEAR(middle.x, 45, 1);
    EXPECT_NEAR(middle.y, 80, 1);
    const Ray ray = view.ray(view.toScreen({1, 0, 6}));
    Vec3 ground;
    ASSERT_TRUE(ray.meets({}, {0, 1, 0}, ground));
    EXPECT_NEAR(length(ground - Vec3{1, 0, 6}), 0, 1e-3);
    EXPECT_LT(length(ray.origin - ground), 30) << "it begins near the camera";
}

TEST_F(WorldViews, AModelIsWhereItsObjectIs) {
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition({3, 0, 10});
    EXPECT_TRUE(isRedAt({3, 0.5f, 10}));
    cube.setPosition({5, 0, 8});
    EXPECT_FALSE(isRedAt({3, 0.5f, 10}));
    EXPECT_TRUE(isRedAt({5, 0.5f, 8}));
    cube.get<ModelView>()->setVar("paint", "#0000ff");
    EXPECT_FALSE(isRedAt({5, 0.5f, 8}));
    cube.get<ModelView>()->setVar("paint", "#ff0000");
    EXPECT_TRUE(isRedAt({5, 0.5f, 8}));
    cube.setActive(false);
    EXPECT_FALSE(isRedAt({5, 0.5f, 8}));
    cube.setActive(true);
    EXPECT_TRUE(isRedAt({5, 0.5f, 8}));
    cube.destroy();
    EXPECT_FALSE(isRedAt({5, 0.5f, 8}));
}

TEST_F(WorldViews, BehindAVeilTheWorldMovesTenTimesASecondAndNothingElseIsDrawnInVain) {
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition({3, 0, 10});
    auto& behind = *new SceneObject(scope, "Behind");
    behind.add<Canvas>();
    auto& bar = behind.add<Image>();
    bar.setColor({1, 1, 1, 0.1f});
    auto& popup = *new SceneObject(scope, "Popup");
    popup.add<Canvas>();
    auto& dim = popup.add<Image>();
    dim.setColor({0, 0, 0, 0.75f});
    const auto isDrawn = [&](double seconds) {
        game.frame(seconds);
        return WorldView::drawAll(device.screen());
    };
    for (int i = 0; i < 3; ++i) isDrawn(0.2);  // until the popup has been drawn
    cube.setPosition({5, 0, 8});
    bar.setColor({1, 1, 1, 0.2f});
    EXPECT_FALSE(isDrawn(0.03));
    dim.setColor({0, 0, 0, 0.8f});
    EXPECT_TRUE(isDrawn(0.03)) << "the interface keeps its pace";
    EXPECT_FALSE(isDrawn(0.03));
    EXPECT_TRUE(isDrawn(0.03));
    const auto greenAt = [&](Vec3 place) {
        const Vec2 pixel = view.toScreen(place);
        return int(device.read().at(int(pixel.x), 159 - int(pixel.y))[1]);
    };
    EXPECT_LT(greenAt({5, 0.5f, 8}), greenAt({3, 0.5f, 10}) - 10) << "the red cube has moved";
    popup.destroy();
    EXPECT_TRUE(isDrawn(0.03));
    EXPECT_TRUE(isDrawn(0.03)) << "every frame counts again";
}

TEST_F(WorldViews, AnAnimatorPosesTheModelFromItsFirstPictureOn) {
    SceneObject& jumper = spawn("Jumper", scope);
    jumper.setPosition({3, 0, 10});
    EXPECT_TRUE(isRedAt({3, 3.5f, 10}));
    EXPECT_FALSE(isRedAt({3, 0.5f, 10}));
}

TEST_F(WorldViews, AModelFlashesAndStandsInFrontOfTheInterface) {
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition({3, 0, 10});
    ModelView& model = *cube.get<ModelView>();
    EXPECT_TRUE(isRedAt({3, 0.5f, 10}));
    model.setFlash(1);
    EXPECT_FALSE(isRedAt({3, 0.5f, 10}));
    model.setFlash(0);
    EXPECT_TRUE(isRedAt({3, 0.5f, 10}));

    auto& curtain = *new SceneObject(scope, "Curtain");
    curtain.add<Canvas>();
    SceneObject& cloth = curtain.addChild("Cloth");
    cloth.add<Image>().setColor({0, 0, 1});
    cloth.rectangle()->setAnchors({0, 0}, {1, 0.95f});
    EXPECT_FALSE(isRedAt({3, 0.5f, 10}));
    model.setInFront(true);
    EXPECT_TRUE(isRedAt({3, 0.5f, 10}));
    EXPECT_FALSE(isRedAt({3, 0.5f, 7})) << "the curtain hides all else";
    cube.setPosition({5, 0, 10});
    EXPECT_TRUE(isRedAt({5, 0.5f, 10}));
    EXPECT_FALSE(isRedAt({3, 0.5f, 10})) << "it leaves a trail";
    for (const float height : {1.f, 0.95f}) {
        cloth.rectangle()->setAnchors({0, 0}, {1, height});
        isRedAt({5, 0.5f, 10});  // this frame detects whether the cloth covers the whole screen
        EXPECT_EQ(isRedAt({5, 0.5f, 10}), height < 1) << "behind a popup, which veils the whole screen";
    }
    curtain.get<Canvas>()->setCoversAll(true);
    EXPECT_FALSE(isRedAt({5, 0.5f, 10})) << "nothing of the world is seen, whatever is being carried";
    curtain.get<Canvas>()->setCoversAll(false);
    EXPECT_TRUE(isRedAt({5, 0.5f, 10}));
    model.setInFront(false);
    EXPECT_FALSE(isRedAt({5, 0.5f, 10}));
}

// Simulates a level that starts behind the splash screen: each frame prepares a part of the world, and removing the
// curtain prepares the rest.
TEST_F(WorldViews, ACurtainThatCoversAllLeavesTheWholeWorldBehind) {
    std::vector<SceneObject*> cubes;
    for (int i = 0; i < 30; ++i) cubes.push_back(&spawn("Cube", scope));
    for (const int frames : {1, 4, 12}) {
        SCOPED_TRACE(frames);
        SceneObject& curtain = spawn("Curtain", scope);
        view.light.key = {1, 1, float(frames) / 20};
        for (int i = 0; i < 30; ++i) cubes[size_t(i)]->setPosition({float(i % 6), 0, float(frames + i / 6 * 3)});
        for (int i = 0; i < frames; ++i) EXPECT_FALSE(isRedAt({0, 0.5f, float(frames + 6)}));
        curtain.destroy();
        EXPECT_TRUE(isRedAt({0, 0.5f, float(frames + 6)}));
        const Picture shown = device.read();
        view.light.key.r -= 1e-6f;  // the changed light causes a complete redraw
        isRedAt({});
        const Picture fresh = device.read();
        int different = 0;
        for (size_t i = 0; i < shown.pixels.size(); ++i) different += std::abs(shown.pixels[i] - fresh.pixels[i]) > 8;
        EXPECT_LT(different, 10);
    }
}

// The curtain is transparent here, so that anything drawn behind it would be visible.
TEST_F(WorldViews, BehindACurtainNothingIsDrawnAndWhenItGoesAllIsThere) {
    auto& curtain = (new SceneObject(scope, "Curtain"))->add<Canvas>();
    curtain.setCoversAll(true);
    constexpr int count = 100;  // balls of different sizes, too many to prepare in one frame
    for (int i = 0; i < count; ++i) {
        SceneObject& ball = spawn("Cube", scope);
        ball.get<ModelView>()->setModel("ball", Json());
        ball.get<ModelView>()->setVar("radius", 0.5 + 0.001 * i);
        ball.setPosition({i == count - 1 ? 5.f : 1.f, 0.5f, 10});
    }
    EXPECT_FALSE(isRedAt({1, 0.5f, 10}));
    curtain.setCoversAll(false);
    EXPECT_TRUE(isRedAt({5, 0.5f, 10})) << "the last one, in the first frame";
    EXPECT_TRUE(isRedAt({1, 0.5f, 10}));
}

TEST_F(WorldViews, WhatHangsOnAPartOfAModelMovesWithIt) {
    SceneObject& jumper = spawn("Jumper", scope);
    jumper.setPosition({3, 0, 10});
    ModelView& model = *jumper.getBelow<ModelView>();
    SceneObject* body = model.joint("body");
    ASSERT_TRUE(body);
    EXPECT_EQ(model.joint("body"), body);
    EXPECT_FALSE(model.joint("tail"));
    game.frame(0.01);
    WorldView::drawAll(device.screen());  // loads the model, which the animator needs
    game.frame(0.01);
    EXPECT_NEAR(body->position().y, 3, 1e-4);
    model.setShape("lift", 2);
    EXPECT_NEAR(body->position().y, 5, 1e-4);
    EXPECT_TRUE(isRedAt({3, 5.5f, 10}));
    model.setShape("lift", 0);
    EXPECT_NEAR(body->position().y, 3, 1e-4);
}

TEST_F(WorldViews, CopiesStandAtAllTheirPlacesInOnePose) {
    auto& copies = (new SceneObject(scope))->add<ModelCopies>();
    copies.setModel("cube");
    EXPECT_FALSE(isRedAt({0, 0.5f, 0}));
    copies.add({.at = {1, 0, 10}});
    copies.add({.at = {5, 0, 6}});
    EXPECT_TRUE(isRedAt({1, 0.5f, 10}));
    EXPECT_TRUE(isRedAt({5, 0.5f, 6}));
    copies.setShape("jump", 0.5f);
    EXPECT_TRUE(isRedAt({5, 3.5f, 6}));
    copies.clear();
    EXPECT_FALSE(isRedAt({5, 3.5f, 6}));
}

TEST_F(WorldViews, ACopyFollowsItsObjectAndALineItsPoints) {
    SceneObject &first = spawn("Copy", scope), &second = spawn("Copy", scope);
    first.setPosition({1, 0, 10});
    second.setPosition({5, 0, 10});
    EXPECT_TRUE(isRedAt({1, 0.5f, 10}));
    first.destroy();
    EXPECT_FALSE(isRedAt({1, 0.5f, 10}));
    EXPECT_TRUE(isRedAt({5, 0.5f, 10}));

    const Vec3 points[] = {{0, 1, 6}, {4, 1, 6}, {4, 1, 6}, {4, 1, 2}};
    spawn("Line", scope).get<LineView>()->setPoints(points);
    EXPECT_TRUE(isRedAt({2, 1, 6}));
    EXPECT_TRUE(isRedAt({4, 1, 3}));
    EXPECT_FALSE(isRedAt({2, 1, 3}));
}

TEST_F(WorldViews, OneEffectBurstsAtSeveralPlacesInAFrame) {
    ParticleSystem& effect = *spawn("Burst", scope).get<ParticleSystem>();
    effect.burstAt({1, 0, 10});
    effect.burstAt({5, 0, 10});
    EXPECT_EQ(effect.count(), 4);
    EXPECT_TRUE(isRedAt({1, 0.5f, 10}));
    EXPECT_TRUE(isRedAt({5, 0.5f, 10}));
    game.run(1);
    EXPECT_FALSE(isRedAt({5, 0.5f, 10}));
}

// The showcase's image fills the screen, so the cube appears in the middle instead of at its position in the world.
TEST_F(WorldViews, AShowcaseTakesItsModelsIntoTheInterface) {
    const Vec3 place{1, 0, 4}, middleOfTheScreen{3, 0, 10};
    SceneObject &stand = *new SceneObject(scope, "Stand"), &canvas = *new SceneObject(scope, "Canvas");
    stand.setPosition(place);
    auto& showcase = stand.add<Showcase>();
    showcase.camera = {.middle = {}, .radius = 2};
    canvas.add<Canvas>();
    SceneObject& element = canvas.addChild("Image");
    Rectangle::of(element).setSize({1080, 1920});
    auto& image = element.add<ShowcaseImage>();
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition(place);
    const auto isSeenAt = [&](Vec3 where) {
        ModelView::awaitAll();
        return isRedAt(where);
    };
    EXPECT_TRUE(isSeenAt(place));

    cube.setParent(&stand);
    EXPECT_FALSE(isSeenAt(place));
    image.setShowcase(&showcase);
    EXPECT_TRUE(isSeenAt(middleOfTheScreen));
    cube.setLocalPosition({1.5f, 0, 0});
    EXPECT_FALSE(isSeenAt(middleOfTheScreen));
    spawn("Cube", scope).setPosition(middleOfTheScreen);
    EXPECT_TRUE(isSeenAt(middleOfTheScreen)) << "the world shines through";

    cube.setParent(nullptr);
    cube.setPosition(place);
    EXPECT_TRUE(isSeenAt(place));
}

TEST_F(WorldViews, WhatStandsBeforeASpriteHidesIt) {
    const Vec3 place{3, 0, 10}, towardsCamera = normalized(Vec3{0, 1, -1});
    ParticleSystem& dot = *spawn("Dot", scope).get<ParticleSystem>();
    dot.burstAt(place);
    EXPECT_TRUE(isRedAt(place - Vec3{0, 0, 0.4f})) << "the ground does not cut it";

    SceneObject& cube = spawn("Cube", scope);
    cube.get<ModelView>()->setVar("paint", "#0000ff");
    cube.setPosition(place + towardsCamera * 3);
    EXPECT_FALSE(isRedAt(place));
    dot.clear();
    dot.settings.inFront = true;
    dot.burstAt(place);
    EXPECT_TRUE(isRedAt(place));
}

// When frames take too long, the software renderer draws the world at a lower resolution. Everything must still appear
// in the same place.
TEST_F(WorldViews, WithFewerPixelsAllIsWhereItWas) {
    if (!GraphicsCapabilities::current().rendersInSoftware) GTEST_SKIP() << "a graphics card is never late";
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition({3, 0, 10});
    const auto picture = [&] {
        for (int i = 0; i < 40; ++i) isRedAt({});  // until the image no longer changes
        return device.read();
    };
    const Picture sharp = picture();
    for (int i = 0; i < 600; ++i) WorldView::hearFrameTime(0.03);
    for (int i = 0; i < 600 && WorldView::resolutionScale() == 1; ++i) isRedAt({});
    const Picture soft = picture();
    EXPECT_NE(sharp.pixels, soft.pixels);
    int different = 0;
    for (size_t i = 0; i < sharp.pixels.size(); ++i) different += std::abs(sharp.pixels[i] - soft.pixels[i]) > 60;
    EXPECT_LT(different, 100) << "of 57,600: only along the edges";

    for (const Vec2 size : {Vec2{90, 160}, Vec2{101, 149}}) {
        SCOPED_TRACE(size.x);
        device.resize(int(size.x), int(size.y));
        Screen::current().resize(size);
        const auto isRed = [&](Vec3 place) {
            game.frame(0.01);
            WorldView::drawAll(device.screen());
            const Vec2 pixel = view.toScreen(place);
            const Picture picture = device.read();
            const unsigned char* color = picture.at(int(pixel.x), picture.height - 1 - int(pixel.y));
            return color[0] > color[1] + 80 && color[0] > color[2] + 80;
        };
        cube.setPosition({3, 0, 10});
        EXPECT_TRUE(isRed({3, 0.5f, 10}));
        cube.setPosition({5, 0, 8});
        EXPECT_TRUE(isRed({5, 0.5f, 8}));
        EXPECT_FALSE(isRed({3, 0.5f, 10})) << "it leaves a trail";
        cube.get<ModelView>()->setInFront(true);
        EXPECT_TRUE(isRed({5, 0.5f, 8}));
        cube.get<ModelView>()->setInFront(false);
        ParticleSystem& dot = *spawn("Dot", scope).get<ParticleSystem>();
        dot.burstAt({1, 0, 12});
        EXPECT_TRUE(isRed({1, 0, 12}));
        dot.clear();
        EXPECT_FALSE(isRed({1, 0, 12}));
    }
}

TEST_F(WorldViews, ANewSpriteLeavesTheLightOnWhatMoves) {
    SceneObject& cube = spawn("Cube", scope);
    cube.setPosition({3, 0, 10});
    cube.get<ModelView>()->setLively(true);
    const auto redOfItsTop = [&] {
        EXPECT_TRUE(isRedAt({3, 1, 10}));
        const Vec2 pixel = view.toScreen({3, 1, 10});
        return int(device.read().at(int(pixel.x), 159 - int(pixel.y))[0]);
    };
    const int lit = redOfItsTop();
    spawn("Dot", scope).get<ParticleSystem>()->burstAt({5, 0, 8});
    EXPECT_EQ(redOfItsTop(), lit);
}
