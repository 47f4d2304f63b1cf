#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>

// What a test draws from: always the same, unless another is asked for with --gtest_random_seed=NUMBER.
inline uint32_t testSeed() { return uint32_t(std::max(1, GTEST_FLAG_GET(random_seed))); }
