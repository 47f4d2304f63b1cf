#include "engine/physics/rigid_body.h"

#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"

namespace {

// Records the events of a collider: "+" for enter and "-" for exit, with the other object's name.
struct TouchDiary : LivingObject {
    std::string text;
    int stays = 0;
    explicit TouchDiary(SceneObject& object) {
        Collider& collider = *object.get<Collider>();
        on(collider.onEnter, [this](Collider& other) { text += "+" + other.object().name; });
        on(collider.onExit, [this](Collider& other) { text += "-" + other.object().name; });
        on(collider.onStay, [this] { ++stays; });
    }
};

struct RigidBodies : testing::Test {
    Game game;
    Scope scope{"Test"};
    ContentFolder content{
        {"physics_layers.json", R"(["Default", "Ball", "Other"])"},
        {"Ball.json",
         R"({"components": {"Collider": {"shape": "Sphere", "layers": "Ball", "meets": ["Default", "Ball"]},
            "RigidBody": {"mass": 15, "gravity": 30, "bounce": 0.3, "friction": 0.1, "planar": true}}})"},
        {"Floor.json", R"({"components": {"Collider": {"size": [40, 0.2, 4], "center": [0, -0.1, 0]}}})"},
        {"Wall.json", R"({"components": {"Collider": {"shape": "Capsule", "radius": 0.2, "height": 8}}})"},
        {"Gate.json", R"({"components": {"Collider": {"size": [4, 1, 1], "isTrigger": true}}})"},
        {"Foreign.json", R"({"components": {"Collider": {"size": [4, 1, 1], "layers": "Other"}}})"},
        {"Crowd.json", R"({"components": {"Collider": {"shape": "Sphere", "isTrigger": true, "meets": "Default"}}})"},
        {"Link.json", R"({"components": {"Collider": {"size": [2, 0.2, 1], "center": [1, 0, 0]},
            "RigidBody": {"drag": 0.95, "gravity": 30}, "Hinge": {}}})"},
        {"Chain.json", R"({"children": [{"name": "A", "use": "Link"},
            {"name": "B", "use": "Link", "at": [2, 0, 0], "components": {"Hinge": {"to": "../A"}}}]})"}};

    SceneObject& put(const char* name, Vec3 at = {}) {
        SceneObject& object = spawn(name, scope);
        object.name = name;
        object.setPosition(at);
        return object;
    }
};

TEST_F(RigidBodies, LongFramesPlayTheSameGameAndAPauseNone) {
    put("Floor");
    SceneObject& ball = put("Ball");
    const auto flight = [&](double frame) {
        ball.setPosition({0, 5, 0});
        ball.get<RigidBody>()->setVelocity({});
        ball.get<RigidBody>()->setAngularVelocity({});
        ball.get<RigidBody>()->addImpulse({30, 60, 99});
        for (double time = 0; time < 0.999; time += frame) game.frame(frame);
        return ball.position();
    };
    const Vec3 landed = flight(1. / 60);
    EXPECT_NEAR(landed.x, 2, 0.2);
    EXPECT_GT(landed.y, 0.55) << "it has bounced";
    EXPECT_EQ(landed.z, 0);
    EXPECT_LT(length(flight(0.1) - landed), 0.01);
    game.timeScale = 0;
    const double before = game.realTime();
    EXPECT_EQ(flight(0.1), (Vec3{0, 5, 0}));
    EXPECT_NEAR(game.realTime() - before, 1, 1e-6);
}

TEST_F(RigidBodies, NoSpeedLeadsThroughAWall) {
    put("Floor");
    for (float speed = 10; speed < 200; speed *= 1.3f) {
        SceneObject& ball = put("Ball", {0, 3, 0});
        ball.setLocalScale({0.15f, 0.15f, 0.15f});
        ball.get<RigidBody>()->setVelocity({0, -speed, 0});
        game.run(0.5);
        EXPECT_GT(ball.position().y, 0) << speed;
        ball.destroy();
    }
}

TEST_F(RigidBodies, ABallGrowsWithItsObjectAndAMovingWallPushesIt) {
    put("Floor");
    SceneObject &ball = put("Ball", {0, 0.5f, 0}), &wall = put("Wall", {-2, 0, 0});
    ball.setLocalScale({2, 2, 2});
    game.run(1);
    EXPECT_NEAR(ball.position().y, 1, 0.05);
    for (int frame = 0; frame < 60; ++frame) {
        wall.setPosition(wall.position() + Vec3{0.05f, 0, 0});
        game.frame(1. / 60);
    }
    EXPECT_GT(ball.position().x, 2.1);
}

TEST_F(RigidBodies, TouchesAreToldOnceAndOnlyOfTheLayersMet) {
    put("Foreign", {0, 6, 0});
    put("Gate", {0, 3, 0});
    SceneObject &floor = put("Floor"), &ball = put("Ball", {0, 8, 0});
    TouchDiary diary(ball);
    game.run(0.8);
    EXPECT_TRUE(diary.text.starts_with("+Gate-Gate+Floor")) << diary.text;
    game.run(3);
    diary.text.clear();
    diary.stays = 0;
    game.run(1);
    EXPECT_EQ(diary.stays, 60);
    floor.destroy();
    game.run(0.1);
    EXPECT_EQ(diary.text, "");
}

TEST_F(RigidBodies, TriggersMeetWithoutABody) {
    SceneObject &crowd = put("Crowd", {0, 0, -3}), &gate = put("Gate");
    TouchDiary diary(gate);
    game.run(0.1);
    EXPECT_EQ(diary.text, "");
    crowd.get<Collider>()->setSphere({0, 0, 1}, 1.6f);
    game.run(0.1);
    EXPECT_EQ(diary.text, "+Crowd");
    crowd.setActive(false);
    game.run(0.1);
    put("Ball", {50, 0, 0});
    game.run(0.1);
    EXPECT_EQ(diary.text, "+Crowd-Crowd");
}

TEST_F(RigidBodies, AChainHangsFromItsHinges) {
    SceneObject& chain = put("Chain", {5, 10, 0});
    game.run(6);
    EXPECT_LT(length(chain.child("A")->position() - Vec3{5, 10, 0}), 0.05);
    EXPECT_LT(length(chain.child("B")->position() - Vec3{5, 8, 0}), 0.1);
    chain.child("A")->destroy();
    game.run(0.1);
}

TEST_F(RigidBodies, SpheresAreOverlappedAndCast) {
    SceneObject& gate = put("Gate", {5, 0, 0});
    put("Foreign", {5, 0, 0});
    Collider* room[2];
    EXPECT_EQ(overlapSphere({2.6f, 0, 0}, 0.5f, LayerMask::all(), room).size(), 2u);
    EXPECT_EQ(overlapSphere({2.6f, 0, 0}, 0.5f, LayerMask::all(), std::span(room, 1)).size(), 1u);
    EXPECT_EQ(overlapSphere({2.6f, 0.9f, 0}, 0.5f, LayerMask::all(), room).size(), 0u) << "beside the corner";
    ASSERT_EQ(overlapSphere({5, 0, 0}, 0.1f, {1}, room).size(), 1u);
    EXPECT_EQ(&room[0]->object(), &gate);
    EXPECT_NEAR(room[0]->bounds().size().x, 4, 0.01);
    const auto hit = castSphere({{}, {1, 0, 0}}, 0.4f, 10, {1});
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 2.6, 0.01);
    EXPECT_NEAR(hit->point.x, 3, 0.01);
    EXPECT_FALSE(castSphere({{0, 1, 0}, {1, 0, 0}}, 0.4f, 10));
}

}  // namespace
