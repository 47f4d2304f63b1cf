#include "engine/animation/motions.h"

#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"

namespace {
struct MotionsTest : testing::Test, LivingObject {
    Game game;
    Scope scope{"Test"};
    SceneObject& ball = *new SceneObject(scope, "Ball");
    ~MotionsTest() override { end(); }

    template <class Wait>
    Task<> waitFor(Wait wait) {
        co_await wait;
    }
};
}  // namespace

TEST_F(MotionsTest, APunchSwingsBothWaysAndComesToRest) {
    ball.setLocalPosition({10, 0, 0});
    punchPosition(*this, ball, {.by = {6, 0, 0}, .seconds = 0.6, .vibrato = 5, .elasticity = 0.5f});
    for (const auto [seconds, x] : {std::pair{0.1, 16.f}, {0.2, 8.f}, {0.3, 10.f}}) {
        game.frame(seconds);
        EXPECT_NEAR(ball.localPosition().x, x, 0.01);
    }
}

TEST_F(MotionsTest, PunchesAndShakesThatOverlapLeaveNoTrace) {
    ball.setLocalScale({2, 2, 2});
    int ends = 0;
    for (int i = 0; i < 6; ++i) {
        (i % 2 ? shakeScale(*this, ball, {}) : punchScale(*this, ball)).then([&ends] { ++ends; });
        shakeRotation(*this, ball, {.strength = {0, 0, 20}});
        game.frame(0.05);
        EXPECT_NE(ball.localScale().x, 2);
        EXPECT_NE(ball.localRotation(), Quat());
    }
    game.run(1);
    EXPECT_EQ(ball.localScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(ball.localRotation(), Quat());
    EXPECT_EQ(ends, 6);
}

TEST_F(MotionsTest, APunchThatTakesOverGoesOnFromWhereTheObjectIs) {
    const Punch punch{.by = {6, 0, 0}, .seconds = 0.3};
    punchPosition(*this, ball, punch);
    game.frame(0.1);
    const float before = ball.localPosition().x;
    EXPECT_NEAR(before, 6, 0.01);
    punchPosition(*this, ball, punch);
    game.frame(0.001);
    EXPECT_NEAR(ball.localPosition().x, before, 0.2);
    game.run(1);
    EXPECT_EQ(ball.localPosition(), Vec3());
}

TEST_F(MotionsTest, EachRoundOfAPunchBeginsWhereTheObjectRests) {
    punchPosition(*this, ball, {.by = {6, 0, 0}, .seconds = 0.3});
    game.frame(0.1);
    punchPosition(*this, ball, {.by = {6, 0, 0}, .seconds = 0.3, .rounds = 2});
    game.frame(0.001);
    EXPECT_NEAR(ball.localPosition().x, 6, 0.2) << "it goes on from where the first one has left the object";
    game.frame(0.3);
    EXPECT_NEAR(ball.localPosition().x, 0, 0.2) << "the second round does not";
}

TEST_F(MotionsTest, AJumpArcsAndCanBeFinishedAtOnce) {
    bool hasLanded = false;
    Motion motion = jump(*this, ball, {4, 2, 0}, 5, {1, Ease::Linear}).then([&] { hasLanded = true; });
    game.frame(0.5);
    EXPECT_EQ(ball.position(), (Vec3{2, 6, 0}));
    motion.finish();
    EXPECT_EQ(ball.position(), (Vec3{4, 2, 0}));
    EXPECT_TRUE(hasLanded);
    EXPECT_FALSE(motion.running());
}

TEST_F(MotionsTest, RealTimeGoesOnWhileTheGameStandsStill) {
    game.run(1);
    game.timeScale = 0;
    Task<> real = waitFor(realSeconds(0.5)), scaled = waitFor(seconds(0.5));
    Task<> landed = waitFor(endOf(jump(*this, ball, {1, 0, 0}, 1, {0.5}).inRealTime()));
    game.run(0.4);
    EXPECT_TRUE(real.running() && landed.running());
    game.run(0.2);
    EXPECT_TRUE(real.done() && landed.done());
    EXPECT_TRUE(scaled.running());
}

TEST_F(MotionsTest, TheEndOfANamedClipCanBeAwaited) {
    const ContentFolder content{{"Lid.json", R"({"components": {"Animator": {"states": "LidStates"}}})"},
                                {"LidStates.json", R"({
        "type": "StateMachine", "parameters": {"Go": "trigger"}, "clips": {"Short": {"length": 0.1}, "Long": {"length": 1}},
        "layers": [{"start": "Idle", "states": {
            "Idle": {"clip": "Short", "next": [{"to": "Open", "when": ["Go"]}]}, "Open": {"clip": "Long", "loop": false}}}]})"}};
    Animator& lid = *spawn("Lid", scope).get<Animator>();
    Task<> opened = waitFor(endOf(lid, "Open")), unknown = waitFor(endOf(lid, "Shut"));
    game.run(2);
    EXPECT_TRUE(unknown.done());
    lid.setTrigger("Go");
    game.run(0.9);
    EXPECT_TRUE(opened.running());
    game.run(0.2);
    EXPECT_TRUE(opened.done());
}
