#include "engine/physics/collider.h"

#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct Colliders : testing::Test {
    Game game;
    Scope scope{"Test"};
    ContentFolder content{
        {"physics_layers.json", R"(["Default", "Touchable", "Ground"])"},
        {"Box.json",
         R"({"components": {"Collider": {"size": [2, 1, 1], "center": [0, 0.5, 0], "layers": "Touchable"}}})"},
        {"Ball.json", R"({"components": {"Collider": {"shape": "Sphere", "radius": 1, "layers": ["Ground"]}}})"},
        {"Post.json", R"({"components": {"Collider": {"shape": "Capsule", "radius": 0.5, "height": 3}}})"},
        {"Wrong.json", "{\"components\": {\"Collider\": {\n\"layers\": [\"Touchabel\"]}}}"}};

    LayerMask layer(const char* name) {
        LayerMask mask;
        fromJson(mask, Json(name), {"test"});
        return mask;
    }
    // Returns the first object that a vertical ray at (x, z) hits from above, or null.
    SceneObject* below(float x, float z, LayerMask layers = LayerMask::all()) {
        const auto hit = castRay({{x, 50, z}, {0, -2, 0}}, 100, layers);
        return hit ? &hit->collider->object() : nullptr;
    }
};

TEST_F(Colliders, ARayMeetsTheNearestOfItsLayers) {
    SceneObject &box = spawn("Box", scope), &ball = spawn("Ball", scope);
    ball.setPosition({0, 5, 0});
    EXPECT_EQ(below(0, 0), &ball);
    EXPECT_EQ(below(0, 0, layer("Touchable")), &box);
    EXPECT_EQ(below(0, 0, layer("Default")), nullptr);
    const auto hit = castRay({{0, 50, 0}, {0, -1, 0}}, 100);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 44, 0.01);
    EXPECT_NEAR(hit->point.y, 6, 0.01);
    EXPECT_NEAR(hit->normal.y, 1, 0.01);
    EXPECT_FALSE(castRay({{0, 50, 0}, {0, -1, 0}}, 43));
}

TEST_F(Colliders, FollowTheirObjects) {
    SceneObject& parent = *new SceneObject(scope);
    SceneObject& box = spawn("Box", scope, &parent);
    EXPECT_TRUE(below(0.9f, 0));
    EXPECT_FALSE(below(0, 0.9f));
    parent.setLocalRotation(Quat::fromEuler({0, 90, 0}));
    EXPECT_FALSE(below(0.9f, 0));
    EXPECT_TRUE(below(0, 0.9f));
    parent.setLocalPosition({10, 0, 0});
    EXPECT_FALSE(below(0, 0));
    parent.setLocalScale({3, 1, 3});
    EXPECT_TRUE(below(10, 2.9f));
    box.setActive(false);
    EXPECT_FALSE(below(10, 0));
    box.setActive(true);
    EXPECT_TRUE(below(10, 0));
    box.get<Collider>()->setEnabled(false);
    EXPECT_FALSE(below(10, 0));
    box.get<Collider>()->setEnabled(true);
    parent.destroy();
    EXPECT_FALSE(below(10, 0));
}

TEST_F(Colliders, ACapsuleIsAsHighAsItSays) {
    spawn("Post", scope);
    EXPECT_TRUE(castRay({{-5, 1.45f, 0}, {1, 0, 0}}, 10));
    EXPECT_FALSE(castRay({{-5, 1.55f, 0}, {1, 0, 0}}, 10));
}

TEST_F(Colliders, AnUnknownLayerIsNamed) {
    LogRecorder log;
    spawn("Wrong", scope);
    EXPECT_TRUE(log.has("Wrong.json:2: layers: there is no physics layer \"Touchabel\"; did you mean 'Touchable'?"))
        << log.text();
}
