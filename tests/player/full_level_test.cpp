#include "player/full_level.h"

#include "support/allocations.h"

// Thirty workers dig, are heard and scatter crumbs, and gold is paid and counted.
TEST(AFullLevel, AsksForNoMemoryWhileNothingBreaks) {
    const TemporaryFolder data;
    FullLevel level(data, 22, 90);
    const long before = allocations();
    for (int frame = 0; frame < 600; ++frame) level.game.frame(1.0 / 60);
    EXPECT_EQ(allocations() - before, 0);
}
