#include "engine/base/all_cores.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "engine/base/game.h"

TEST(AllCores, DoEveryStepOnceAndWaitForTheLast) {
    Game game;
    for (int round = 0; round < 300; ++round) {
        for (const size_t count : {0, 1, 2, 7, 500}) {
            std::vector<int> done(count);
            onAllCores(count, [&](size_t i) { ++done[i]; });
            ASSERT_EQ(std::ranges::count(done, 1), long(count)) << "round " << round;
        }
    }
}
