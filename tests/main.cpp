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
// Makes failures reproducible: each test starts with the same random seed in every run, and without the leftovers of
// earlier tests.
class Repeatable : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        // A new Game resets the content, which an earlier test may have replaced without creating a Game. Some tests
        // load content before they create theirs.
        const Game fresh;
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
        setenv("TOLLMARK_SEED", std::to_string(testSeed()).c_str(), true);  // also for programs that the tests start
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed())
            std::printf("It drew from seed %u; --gtest_random_seed=NUMBER tries another.\n", testSeed());
    }
};

// Kills the program if a test hangs, so that the output shows which test it was. The limit is CPU time, summed over all
// threads, because wall-clock time depends on how busy the machine is. A test that waits forever uses hardly any CPU
// time, so it is killed after three times the limit in wall-clock time. Suites named Long… and SoundContent have no
// limit.
class Limited : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        const std::string_view suite = test.test_suite_name();
        const bool isLong = suite.substr(suite.rfind('/') + 1).starts_with("Long") || suite == "SoundContent";
        const char* seconds = std::getenv("TOLLMARK_TEST_SECONDS");  // not set while debugging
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
    // This folder comes first in PATH, because its fake xdg-open keeps tests from opening a page in a real browser.
    const std::string programs = std::filesystem::absolute("tests/support/programs").string();
    const char* path = std::getenv("PATH");
    setenv("PATH", (path ? programs + ":" + path : programs).c_str(), true);
    testing::UnitTest::GetInstance()->listeners().Append(new Repeatable);
    testing::UnitTest::GetInstance()->listeners().Append(new Limited);
    return RUN_ALL_TESTS();
}
