/*
 * Checks how long pooled particle effects stay, when they end early and what is logged if they
 * cannot play. The first test works on bare settings; the others play prefabs through
 * AddressablePFXFactory and count what effects() still finds running. The factory's tasks finish
 * while the effect goes on, so the tests let game time pass afterwards to see it end.
 */
#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/effects/particles/PfxSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(PfxDuration, IsTheLongestWayOfAParticle) {
    struct Case {
        const char* settings;
        float seconds;
    };
    // The estimate is the delay, plus the later of duration and last burst, plus the longest
    // lifetime, divided by the time scale. In the second case that is (0.2 + 1.5 + 2) / 2 = 1.85.
    // A time scale of 0 cannot divide and counts as 1.
    const Case cases[] = {
        {R"({"duration": 1, "lifetime": 2})", 3},
        {R"({"duration": 1, "bursts": [{"at": 1.5}], "delay": 0.2, "lifetime": [0.5, 2], "timeScale": 2})", 1.85f},
        {R"({"duration": 1, "lifetime": 2, "timeScale": 0})", 3},
    };
    for (const Case& each : cases) {
        ParticleSettings settings;
        ASSERT_TRUE(fromJson(settings, each.settings, {"test"}));
        EXPECT_FLOAT_EQ(AddressablePFXFactory::EstimatePfxSystemDuration(settings), each.seconds) << each.settings;
    }
}

struct PfxFactory : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{
        {"fx/Bang.json",
         R"({"components": {"ParticleSystem": {"bursts": [{"count": 3}], "duration": 0.2, "lifetime": 0.3}},
            "children": [{"components": {"ParticleSystem": {"bursts": [{"count": 3}], "duration": 0.2, "lifetime": 0.8}}}]})"},
        {"fx/Mute.json", "{}"},
        {"Durations.json", R"({"type": "PfxSettings", "DurationMapping": [{"Key": "fx/Bang", "Duration": 0.4}]})"}};
    Scope scope{"Level"};

    // Bang has a second ParticleSystem in its child, which would be counted as well. Only the top
    // object carries a DynamicMonoManager, so asking for it gives one entry for each effect
    // played.
    std::vector<ParticleSystem*> effects() {
        std::vector<ParticleSystem*> shown;
        for (ParticleSystem* each : findAll<ParticleSystem>()) {
            if (each->running() && each->object().get<DynamicMonoManager>()) shown.push_back(each);
        }
        return shown;
    }
};

TEST_F(PfxFactory, AnEffectLastsAsLongAsItsChildrenAndIsUsedAgain) {
    SceneObject& worker = *new SceneObject(scope, "Worker");
    worker.setPosition({2, 0, 5});
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, &worker, {0, 1, 0}, {}));
    ASSERT_EQ(effects().size(), 1u);
    ParticleSystem* effect = effects()[0];
    EXPECT_EQ(effect->object().position(), (Vec3{2, 1, 5}));
    // The parent alone would be done after 0.2 + 0.3 = 0.5 seconds, but the child needs 0.2 + 0.8
    // = 1. The effect must therefore be there at 0.95 and gone at 1.05.
    game.run(0.95);
    EXPECT_EQ(effects().size(), 1u);
    game.run(0.1);
    EXPECT_EQ(effects().size(), 0u);

    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, {7, 0, 0}));
    ASSERT_EQ(effects().size(), 1u);
    // The same pointer shows that the object was taken from the pool. It must come back at its new
    // place and without old particles.
    EXPECT_EQ(effects()[0], effect);
    EXPECT_EQ(effect->object().position(), (Vec3{7, 0, 0}));
    EXPECT_EQ(effect->count(), 0) << "nothing is left of the last time";
}

TEST_F(PfxFactory, SettingsAndCancellationEndItEarlier) {
    // With these settings in the scope, Bang lasts 0.4 seconds instead of the estimated 1.
    scope.existing(*Asset<PfxSettings>("Durations"));
    Cancellation cancellation;
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, {}));
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, {}, cancellation));
    // The task is kept rather than run to its end, yet its effect is already among the three
    // counted next. Cancelling the task takes that effect away at once.
    Task<> awaited = AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, {});
    EXPECT_EQ(effects().size(), 3u);
    awaited.cancel();
    EXPECT_EQ(effects().size(), 2u);
    cancellation.cancel();
    // The effect tied to the cancellation is looked for only after some time has passed. The one
    // left is the first, which has neither a cancellation nor a kept task.
    game.run(0.1);
    EXPECT_EQ(effects().size(), 1u);
    // A cancellation that has already happened prevents the start, so the count stays at 1.
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Bang"}, scope, {}, cancellation));
    EXPECT_EQ(effects().size(), 1u);
    // The first effect is now 0.1 + 0.35 = 0.45 seconds old, just over its 0.4.
    game.run(0.35);
    EXPECT_EQ(effects().size(), 0u);
}

TEST_F(PfxFactory, WhatCannotPlayIsNamedOrLeftOut) {
    // An empty reference is passed over in silence. This has to be checked first, while the log is
    // still empty.
    run(AddressablePFXFactory::AsyncPlayPfxAsset({}, scope, {}));
    EXPECT_EQ(log.text(), "");
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Mute"}, scope, {}));
    EXPECT_TRUE(log.has("Unable to find the ParticleSystem component on the loaded asset 'Mute'")) << log.text();
    run(AddressablePFXFactory::AsyncPlayPfxAsset({"fx/Gone"}, scope, {}));
    EXPECT_TRUE(log.has("Unable to load the display particle effect system 'fx/Gone'")) << log.text();
}
