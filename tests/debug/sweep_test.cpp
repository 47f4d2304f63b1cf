#include <gtest/gtest.h>

#include <set>

#include "app/api/GameModeMessages.h"
#include "core/save/data/AccountData.h"
#include "debug/console/KeptLog.h"
#include "debug/sweep.h"
#include "debug/tester.h"
#include "events/lte/event_player.h"

TEST(DebugSweep, ReadingChangesNothing) {
    Tester game({.level = 15});
    expectReadingChangesNothing(game);
}

TEST(DebugSweep, NoOptionIsListedTwiceAfterReloads) {
    Tester game({.level = 15});
    const std::vector<std::string> categories = game.registry().Categories();
    for (int i = 0; i < 3; ++i) {
        publish(LoadMiningGameEvent());
        game.wait(2);
        game.backToLevel();
    }
    EXPECT_EQ(game.registry().Categories(), categories);
    for (const std::string& category : categories) {
        std::set<std::string> names;
        for (const auto& option : game.registry().OptionsIn(category))
            EXPECT_TRUE(names.insert(option->Name).second) << category << ": " << option->Name;
    }
}

// Split into several tests, so that they can run in parallel.
struct LongDebugSweep : testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Campaign, LongDebugSweep, testing::Range(0, sweepShares));

TEST_P(LongDebugSweep, NothingThrowsAndTheSaveLoads) {
    sweepPages(GetParam(), {.level = 15}, [](Tester&) {});
}

static void enterAnEvent(Tester& game) {
    enterEvent(game);
    game.backToLevel();
}

TEST(DebugSweep, InAnEventThePetAndTheRaceHaveNoPages) {
    Tester game(eventPlayer());
    enterAnEvent(game);
    expectReadingChangesNothing(game);
    EXPECT_TRUE(game.registry().OptionsIn("Pet Wumble Options").empty());
    EXPECT_FALSE(game.registry().OptionsIn("Wumble Options").empty());
}

TEST_P(LongDebugSweep, AlsoInAnEvent) { sweepPages(GetParam(), eventPlayer(), enterAnEvent); }

static void enterMiniGame(Tester& game) {
    game.press("MiniGame Options", "LoadCurrentEndLevelMiniGame");
    game.waitUntil("the mini-game's page", [&] { return !game.registry().OptionsIn("Jubble Drop Options").empty(); });
    game.wait(3);
}

TEST(DebugSweep, InAMiniGame) {
    Tester game({.level = 3});
    enterMiniGame(game);
    expectReadingChangesNothing(game);
    game.write("Jubble Drop Options", "RemainingBalls", "77");
    EXPECT_EQ(game.read("Jubble Drop Options", "RemainingBalls"), "77");
    game.close();
}

TEST_P(LongDebugSweep, AlsoInAMiniGame) { sweepPages(GetParam(), {.level = 3}, enterMiniGame); }
