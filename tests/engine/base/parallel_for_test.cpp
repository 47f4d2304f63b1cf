#include "engine/base/parallel_for.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "engine/base/game.h"

TEST(ParallelFor, DoesEveryStepOnceAndWaitsForTheLast) {
    Game game;
    for (int round = 0; round < 300; ++round) {
        for (const size_t count : {0, 1, 2, 7, 500}) {
            std::vector<int> done(count);
            parallelFor(count, [&](size_t i) { ++done[i]; });
            ASSERT_EQ(std::ranges::count(done, 1), long(count)) << "round " << round;
        }
    }
}

// Two jobs may run at the same time, for example when sprites are drawn while a model is being built.
TEST(ParallelFor, RunsWhileAnotherJobIsUnderWay) {
    Game game;
    for (int round = 0; round < 300; ++round) {
        std::vector<int> early(40), late(7);
        const auto mark = [&early](size_t i) { ++early[i]; };
        ParallelJob ahead;
        ahead.begin(early.size(), mark);
        parallelFor(late.size(), [&](size_t i) { ++late[i]; });
        ASSERT_EQ(std::ranges::count(late, 1), long(late.size())) << "round " << round;
        ahead.finish();
        ASSERT_EQ(std::ranges::count(early, 1), long(early.size())) << "round " << round;
    }
}
