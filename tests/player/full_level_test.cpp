#include "player/full_level.h"

#include <gtest/gtest.h>

#include "support/allocations.h"

// Thirty workers are digging with sounds and particles, and the buildings are earning gold. None of that may allocate
// memory.
TEST(AFullLevel, AsksForNoMemoryWhileNothingBreaks) {
    FullLevel level(22, 90);
    const long before = allocations();
    for (int frame = 0; frame < 600; ++frame) level.frame();
    if (recyclesMemory()) EXPECT_EQ(allocations() - before, 0);
}
