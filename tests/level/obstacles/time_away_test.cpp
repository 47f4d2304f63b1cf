#include "ads/api/VizeDozidMessages.h"
#include "core/application/ApplicationService.h"
#include "core/time/TimeMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/level_game.h"
#include "support/heard.h"

static double health(const ObstaclesGame& game, GridVector cell) {
    return game.factory->TryGetAtPosition(cell)->HealthLeft();
}

// While the player is away, a worker breaks several obstacles, and a boost ends.
TEST(TimeAway, IsWorkedOffOnce) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    for (int z = 0; z < 6; ++z) game.add({0, z});
    game.load();
    game.workers->add({0, 0}, 100);
    game.workers->next = {{0, 1}, {0, 2}, {0, 3}};
    game.pass(0.5);
    const double before = health(game, {0, 0});

    auto& boost = game.level->get<TestVizeDozid>();
    boost.active = true;
    boost.expires = game.time().Now() + TimeSpan::FromSeconds(15);
    publish(RefreshAllObstacleDamageEvent());
    game.time().SkipActualTime(20);
    const double left = health(game, {0, 3});
    EXPECT_FALSE(game.factory->IsObstacleActive({0, 2}));
    EXPECT_FALSE(boost.active);
    EXPECT_NEAR(before + 3000 - left, 15 * 200 + 5.1 * 100, 1);  // each skip applies 0.1 s more than has passed

    // The skipped time has already been simulated. Further requests, as after a pause, must not simulate it again.
    publish(TriggerTimeSkipEvent());
    game.scope.get<ApplicationService>().OnApplicationCatchUp();
    EXPECT_EQ(health(game, {0, 3}), left);
    game.pass(1);
    EXPECT_NEAR(health(game, {0, 3}), left - 100, 15);

    const int64_t lastWork = game.workers->workers[0].lastWork;
    const double saved = health(game, {0, 3});
    game.load();  // simulates a restart, two seconds later
    game.workers->add({0, 3}, 100).lastWork = lastWork;
    game.time().SkipActualTime(2);
    publish(TriggerTimeSkipEvent());
    EXPECT_NEAR(health(game, {0, 3}), saved - 300, 15);  // includes the second since the worker was last saved
}

TEST(TimeAway, CountsTheSplashOfAPet) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    game.add({0, 0});
    game.add({1, 0});
    game.load();
    game.pets->add({0, 0}, 10, 4);
    game.pass(0.5);
    const double before = health(game, {1, 0});
    publish(TriggerTimeSkipEvent{.SecondsToSkip = 50, .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
    EXPECT_NEAR(before - health(game, {1, 0}), 50 * 4, 5);
}

TEST(TimeAway, TheSplashOfAPetEndsWithWhatItDigsAt) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    game.add({0, 0});
    game.add({1, 0});
    game.load();
    game.pets->add({0, 0}, 100, 4);
    game.pass(0.5);
    const double secondsLeft = health(game, {0, 0}) / 100, before = health(game, {1, 0});
    publish(TriggerTimeSkipEvent{.SecondsToSkip = 50, .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
    EXPECT_FALSE(game.factory->IsObstacleActive({0, 0}));
    EXPECT_NEAR(before - health(game, {1, 0}), secondsLeft * 4, 0.1);
}

// When offline progress is replayed, the clock advances in long steps. The player must see the obstacles break.
TEST(TimeAway, ALongStepOfTheClockBreaksObstaclesVisibly) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    game.add({0, 0});
    game.load();
    game.workers->add({0, 0}, 100);
    game.pass(0.5);
    Heard<ObstacleDestroyedEvent> broken;
    const int64_t step = SecondsToTicks(60);
    game.time().Update(step, game.time().NowTicks() + step, true);
    ASSERT_EQ(broken.all.size(), 1u);
    EXPECT_TRUE(broken.all[0].PlayTransition);
}
