#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>

// Returns the seed for a test's random numbers. It is always the same, unless --gtest_random_seed=NUMBER sets another.
inline uint32_t testSeed() { return uint32_t(std::max(1, GTEST_FLAG_GET(random_seed))); }
