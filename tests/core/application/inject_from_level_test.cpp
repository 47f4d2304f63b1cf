#include "core/application/InjectFromLevel.h"

#include <gtest/gtest.h>

#include "app/api/GameModeMessages.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

TEST(InjectFromLevel, FollowsFromOneLevelToTheNext) {
    Driver game;
    const InjectFromLevel<WorkerFactory> workers;
    const Ref<WorkerFactory> first = workers.get();
    ASSERT_TRUE(first);
    publish(LoadMiningGameEvent());
    game.waitUntil("the level has ended", [&] { return !first; });
    EXPECT_FALSE(workers);
    game.backToLevel();
    EXPECT_EQ(workers.get(), &game.service<WorkerFactory>());
}
