// Checks that all animators and particle effects in content/ load without errors, and that the effects play and end.
#include <gtest/gtest.h>

#include "engine/animation/state_machine.h"
#include "engine/base/scope.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "support/log_recorder.h"

TEST(Content, AnimatorsAndEffectsAreUnderstood) {
    LogRecorder log;
    Game game;
    Scope scope("Test");
    for (const std::string& address : ContentFiles::addresses("animators/"))
        EXPECT_TRUE(Asset<StateMachine>(address)) << address;
    for (const std::string& address : ContentFiles::addresses("particles/")) {
        auto* system = spawn(address, scope).getBelow<ParticleSystem>();
        ASSERT_TRUE(system) << address;
        system->play();
        game.run(1);
        system->stop();
        game.run(4);
        EXPECT_EQ(system->count(), 0) << address;
    }
    EXPECT_EQ(log.text(), "");
}
