// What designers have written so far: every animator and every effect in content/ is understood and plays.
#include <gtest/gtest.h>

#include "engine/animation/state_machine.h"
#include "engine/particles/particle_system.h"
#include "engine/scope.h"
#include "engine/template.h"
#include "log_recorder.h"

// The files of a folder in content/, as addresses.
static std::vector<std::string> filesIn(const std::string& folder) {
    const std::string start = ContentFiles::folder() + "/";
    std::vector<std::string> addresses;
    for (const std::string& path : ContentFiles::all(".json")) {
        if (path.starts_with(start + folder))
            addresses.push_back(path.substr(start.size(), path.size() - start.size() - 5));
    }
    return addresses;
}

TEST(Content, AnimatorsAndEffectsAreUnderstood) {
    LogRecorder log;
    Game game;
    Scope scope("Test");
    for (const std::string& address : filesIn("animators/")) EXPECT_TRUE(Asset<StateMachine>(address)) << address;
    for (const std::string& address : filesIn("particles/")) {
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
