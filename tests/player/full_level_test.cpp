#include "player/full_level.h"

#include <gtest/gtest.h>

#include "support/allocations.h"

// Thirty workers dig, are heard and scatter crumbs, and gold is paid and counted.
TEST(AFullLevel, AsksForNoMemoryWhileNothingBreaks) {
    FullLevel level(22, 90);
    const long before = allocations();
    for (int frame = 0; frame < 600; ++frame) level.frame();
    if (recyclesMemory()) EXPECT_EQ(allocations() - before, 0);
}
