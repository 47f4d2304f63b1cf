#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/time.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/game.h"
#include "support/seed.h"

namespace {
// Gives each test the same random numbers in every run, and clears what earlier tests have left. So a test that fails
// does so again.
class Repeatable : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        // A new Game resets the content. Some tests ask for content before they make their Game, and an earlier test
        // may have replaced content without making one.
        const Game fresh;
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
        setenv("TOLLMARK_SEED", std::to_string(testSeed()).c_str(), true);  // also for the programs that tests start
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed())
            std::printf("It drew from seed %u; --gtest_random_seed=NUMBER tries another.\n", testSeed());
    }
};

// A test that hangs ends the program, so that somebody can say which it was. The limit is for the processor's time, in
// all threads together, as by the clock every test takes many times longer on a busy machine. A test that waits for
// ever needs no such time: it ends after three times the limit by the clock. The suites named Long… may take their
// time, and so may all sounds.
class Limited : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        const std::string_view suite = test.test_suite_name();
        const bool isLong = suite.substr(suite.rfind('/') + 1).starts_with("Long") || suite == "SoundContent";
        const char* seconds = std::getenv("TOLLMARK_TEST_SECONDS");  // not while somebody debugs
        if (seconds && !isLong) limit(std::atoi(seconds));
    }
    void OnTestEnd(const testing::TestInfo&) override { limit(0); }
    static void limit(int seconds) {
        const itimerval processorTime{{}, {seconds, 0}};
        setitimer(ITIMER_PROF, &processorTime, nullptr);
        alarm(unsigned(seconds) * 3);
    }
};
}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    // The programs in this folder come first, so that no test opens a page in a real browser.
    const std::string programs = std::filesystem::absolute("tests/support/programs").string();
    const char* path = std::getenv("PATH");
    setenv("PATH", (path ? programs + ":" + path : programs).c_str(), true);
    testing::UnitTest::GetInstance()->listeners().Append(new Repeatable);
    testing::UnitTest::GetInstance()->listeners().Append(new Limited);
    return RUN_ALL_TESTS();
}
