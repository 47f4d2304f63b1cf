#include "engine/particles/particle_system.h"

#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct Systems : testing::Test {
    Game game;
    Scope scope{"Test"};
    SceneObject& object = *new SceneObject(scope, "Effect");
    ParticleSystem& system = object.add<ParticleSystem>();

    // Advances in steps of `seconds`, and returns the number of particles after each step.
    std::vector<int> counts(int steps, double seconds) {
        std::vector<int> result;
        for (int i = 0; i < steps; ++i) {
            game.frame(seconds);
            result.push_back(system.count());
        }
        return result;
    }
};

TEST_F(Systems, EmitAtTheirTimeHoweverLongAFrameTakes) {
    struct Case {
        const char* settings;
        double step;
        std::vector<int> counts;
    };
    const Case cases[] = {
        {R"({"bursts": [{"count": 5}], "lifetime": 1})", 0.4, {5, 5, 0, 0}},
        {R"({"bursts": [{"count": 5}, {"at": 1.5, "count": 2}], "lifetime": 1})", 0.8, {5, 2, 2, 0}},
        {R"({"rate": 10, "duration": 1, "lifetime": 0.45})", 0.5, {5, 5, 0}},
        {R"({"rate": 10, "duration": 1, "lifetime": 0.45})", 0.25, {2, 5, 4, 5, 2, 0}},
        {R"({"bursts": [{"count": 3}], "duration": 0.5, "loop": true, "lifetime": 0.4})", 0.25, {3, 0, 3, 0, 3}},
        {R"({"bursts": [{"count": 3}], "delay": 0.5, "lifetime": 0.4})", 0.3, {0, 3, 0}},
        {R"({"bursts": [{"count": 3}], "lifetime": 1, "timeScale": 2})", 0.3, {3, 0}},
        {R"({"rate": 1e9, "most": 7, "lifetime": 9})", 0.1, {7, 7}},
    };
    for (const Case& each : cases) {
        system.clear();
        system.settings = {};
        ASSERT_TRUE(fromJson(system.settings, each.settings, {"test"}));
        system.play();
        EXPECT_EQ(counts(int(each.counts.size()), each.step), each.counts) << each.settings;
    }
}

TEST_F(Systems, StopWithTheirChildren) {
    ParticleSystem& child = object.addChild("Child").add<ParticleSystem>();
    for (ParticleSystem* each : {&system, &child}) {
        each->settings.bursts = {{}};
        each->settings.loop = true;
    }
    system.play();
    game.frame(0.1);
    EXPECT_EQ(child.count(), 10);
    system.stop();
    EXPECT_FALSE(child.playing());
    game.frame(0.1);
    EXPECT_EQ(child.count(), 10) << "what flies lives on";
    game.frame(1);
    EXPECT_EQ(child.count(), 0);
    system.play(false);
    game.frame(0.1);
    EXPECT_EQ(child.count(), 0);
    EXPECT_EQ(system.count(), 10);
    system.clear();
    EXPECT_EQ(system.count(), 0);
}

TEST_F(Systems, WideOnesReachBothEdgesAlsoOfAWindowThatGrows) {
    const ContentFolder content{{"Rain.json", R"({"components": {"ParticleSystem":
        {"isWide": true, "shape": "Box", "box": [100, 1, 0], "rate": 10, "loop": true}}})"}};
    Screen::current().resize({200, 100});
    ParticleSystem& rain = *spawn("Rain", scope).get<ParticleSystem>();
    rain.play();
    game.frame(0.1);
    Screen::current().resize({400, 100});
    EXPECT_EQ(rain.settings.box.x, 400);
    EXPECT_EQ(rain.settings.rate, 40) << "as dense as before";
}

TEST_F(Systems, BreakingFilesNamesTheLine) {
    LogRecorder log;
    ContentFolder content{
        {"Wrong.json",
         "{\"components\": {\"ParticleSystem\": {\"rate\": 5,\n\"lifetime\": [1, 2, 3], \"shape\": \"Cube\","
         "\"sizeOverLife\": [[0, 1], [0, 2]], \"bursts\": [{\"cont\": 1}]}}}"}};
    SceneObject& wrong = spawn("Wrong", scope);
    for (const char* message :
         {"Wrong.json:2: lifetime: [1,2,3] is no RandomRange", "ParticleShape has no value 'Cube'",
          "expected keys in the order of time", "has no field 'cont'; did you mean 'count'?"}) {
        EXPECT_TRUE(log.has(message)) << log.text();
    }
    wrong.get<ParticleSystem>()->play();
    game.frame(0.5);
    EXPECT_EQ(wrong.get<ParticleSystem>()->count(), 12) << "the rate is read, and a burst as it is by default";
}
