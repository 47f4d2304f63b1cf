#include <gtest/gtest.h>

#include "core/save/SaveMessages.h"
#include "core/time/TimeMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

namespace {
// A level with one worker, and an obstacle that lasts for days. A listener adds 50 % bonus damage.
struct ComingBack : testing::Test {
    static constexpr GridVector obstacleCell{3, 3}, besideIt{3, 2}, startingCell{0, 1};
    static constexpr double hour = 3600;
    static constexpr double slack = 20;  // tolerance for the duration of the starts, in seconds

    static void addBonusDamage(Scope&) {
        channel<RequestObstacleBonusDamageEvent>->add(
            {Life::always(), [](const RequestObstacleBonusDamageEvent& asked) {
                 publish(RequestedObstacleBonusDamageEvent{asked.IdPos, asked.DirectDps / 2});
             }});
    }
    Driver game{{.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "...o...", ".......", ".......", "....... 30")"),
                 .prepare = addBonusDamage,
                 .collectsEarnings = false}};

    ComingBack() { workers().CreateNewWorkerInstance(0, RewardBoxTypes::None, startingCell, -1, true); }
    WorkerFactory& workers() { return game.service<WorkerFactory>(); }
    double health() { return game.service<ObstacleFactory>().TryGetAtPosition(obstacleCell)->HealthLeft(); }
    double damagePerSecond() { return 1.5 * workers()[0].TotalDirectDPS(); }
};
}  // namespace

TEST_F(ComingBack, FindsAWorkerWhereItLandedAlsoAfterACrash) {
    game.wait(1);
    game.drag(startingCell, {6, 2});
    game.kill();
    game.start();
    ASSERT_EQ(workers().TotalActiveWorkers(), 1);
    EXPECT_EQ(workers()[0].Pos(), (GridVector{6, 2}));
}

TEST_F(ComingBack, FindsTheWorkAndTheGoldOfTheHoursAway) {
    const auto& reports = game.record<SetOfflineEarningsPopupEvent>();
    game.drag(startingCell, besideIt);
    game.frameSeconds = 1;
    game.wait(300);  // this time must not be counted twice
    game.frameSeconds = 0.05;
    const double healthBefore = health(), goldBefore = game.wallet(CurrencyTypes::Gold);
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    ASSERT_GT(income, 0);

    game.restart(TimeSpan::FromHours(3));
    game.backToLevel();
    EXPECT_NEAR((healthBefore - health()) / damagePerSecond(), 3 * hour, slack);
    EXPECT_NEAR((game.wallet(CurrencyTypes::Gold) - goldBefore) / income, 3 * hour, slack);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NEAR(reports[0].OfflineDurationInSeconds, 3 * hour, slack);
    EXPECT_NEAR(reports[0].EarnedAmount / income, 3 * hour, slack);

    game.pause(TimeSpan::FromHours(1));
    game.wait(1);  // the level is reloaded
    game.backToLevel();
    EXPECT_NEAR((healthBefore - health()) / damagePerSecond(), 4 * hour, slack);
    publish(TriggerTimeSkipEvent{.SecondsToSkip = hour});
    EXPECT_NEAR((healthBefore - health()) / damagePerSecond(), 5 * hour, slack);
}

TEST_F(ComingBack, IsGreetedInTheFirstQuarryButNotWhenOnlyTheClockWasSetBack) {
    game.restart(TimeSpan::FromHours(3));
    game.waitFor(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS);
    game.backToLevel();
    const double gold = game.wallet(CurrencyTypes::Gold);
    game.restart(TimeSpan::FromHours(-2));
    game.wait(1);
    EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS));
    EXPECT_GE(game.wallet(CurrencyTypes::Gold), gold);
}

// Offline earnings are saved at once, but their popup must appear again until the player has seen it.
TEST_F(ComingBack, IsGreetedUntilThatWasSeen) {
    const auto& reports = game.record<SetOfflineEarningsPopupEvent>();
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    for (const bool isKilled : {true, false}) {
        game.close();
        game.launch(TimeSpan::FromHours(3));
        game.waitUntil("the gold", [&, before = reports.size()] { return reports.size() > before; });
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(0.1);
        if (isKilled) {
            game.kill();
            game.start(TimeSpan::FromHours(1));
        } else {
            game.pause(TimeSpan::FromHours(1));
        }
        game.waitFor(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS);
        game.wait(2);
        EXPECT_NEAR(reports.back().OfflineDurationInSeconds, 4 * hour, slack);
        EXPECT_NEAR(reports.back().EarnedAmount / income, 4 * hour, slack);
        game.kill();
        game.start();
        game.wait(1);
        EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS));
    }
}
