#include "core/util/RandomPicks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

TEST(Random, GivesTheKnownNumbers) {
    Random random(1);
    for (uint32_t number : {270369u, 67634689u, 2647435461u, 307599695u}) EXPECT_EQ(random.Next(), number);

    Random again(1);
    EXPECT_EQ(again.NextInt(1000), 270369ull * 1000 >> 32);
    EXPECT_EQ(again.NextFloat(), (67634689 >> 9) / 8388608.f);
    EXPECT_NE(Random(0).Next(), 0);
}

namespace {
struct Drop {
    float Weight;
};
}  // namespace

TEST(Random, HeavierItemsDropMoreOften) {
    const std::vector<Drop> items{{0}, {1}, {3}, {0}};
    int counts[4] = {};
    Random random(7);
    for (int i = 0; i < 4000; ++i) ++counts[GetDropTableItem(items, random) - items.data()];
    EXPECT_EQ(counts[0] + counts[3], 0);
    EXPECT_NEAR(counts[1], 1000, 100);
    EXPECT_EQ(GetDropTableItem(std::vector<Drop>(), random), nullptr);
}

TEST(Random, PicksAreDifferentAndRepeatable) {
    Game game;
    std::vector<int> numbers(10);
    std::iota(numbers.begin(), numbers.end(), 0);
    for (const auto& [count, size] : {std::pair{-1, 0}, {0, 0}, {4, 4}, {99, 10}}) {
        std::vector<int> picked = TakeRandom(numbers, count, Random(5));
        EXPECT_EQ(picked, TakeRandom(numbers, count, Random(5)));
        std::sort(picked.begin(), picked.end());
        EXPECT_EQ(picked.size(), size);
        EXPECT_EQ(std::adjacent_find(picked.begin(), picked.end()), picked.end());
    }
    GameRandom = Random(5);
    const std::vector<int> unseeded = TakeRandom(numbers, 10);
    EXPECT_NE(TakeRandom(numbers, 10), unseeded);
    GameRandom = Random(5);
    EXPECT_EQ(TakeRandom(numbers, 10), unseeded);
}

TEST(Random, ShufflingMovesTheEnds) {
    Game game;
    std::vector<int> three{1, 2, 3};
    Shuffle(three);
    EXPECT_EQ(three, (std::vector{3, 1, 2}));
    for (int i = 0; i < 100; ++i) {
        std::vector<int> five{1, 2, 3, 4, 5};
        Shuffle(five);
        EXPECT_NE(five[0], 1);
        EXPECT_NE(five[4], 5);
        std::sort(five.begin(), five.end());
        EXPECT_EQ(five, (std::vector{1, 2, 3, 4, 5}));
    }
}
