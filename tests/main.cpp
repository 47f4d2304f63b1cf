#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/base/game.h"
#include "support/seed.h"

namespace {
// Nothing is left to chance, nor to the tests before: one that fails does so again.
class Repeatable : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        // Some ask for content before they make their game, and others have had content of their own without one.
        const Game fresh;
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
        setenv("TOLLMARK_SEED", std::to_string(testSeed()).c_str(), true);  // also for the programs that tests start
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed())
            std::printf("It drew from seed %u; --gtest_random_seed=NUMBER tries another.\n", testSeed());
    }
};
}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    // What is found there comes first: no test opens a page in a real browser.
    const std::string programs = std::filesystem::absolute("tests/support/programs").string();
    const char* path = std::getenv("PATH");
    setenv("PATH", (path ? programs + ":" + path : programs).c_str(), true);
    testing::UnitTest::GetInstance()->listeners().Append(new Repeatable);
    return RUN_ALL_TESTS();
}
