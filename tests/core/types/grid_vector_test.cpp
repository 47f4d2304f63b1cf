#include "core/types/GridVector.h"

#include <gtest/gtest.h>

TEST(GridVector, ACellIsThatOfTheNearestEvenPosition) {
    struct Case {
        Vec3 position;
        GridVector cell;
    };
    for (const auto& [position, cell] : {Case{{2.5, 9, -0.5}, {2, 0}},
                                         {{3.5, 0, 1.4999f}, {4, 1}},
                                         {{-2.5, 0, -1.5}, {-2, -2}},
                                         {{1e20f, 0, -1e20f}, {INT32_MAX, INT32_MIN}}}) {
        EXPECT_EQ(ToGridVector(position).ToString(), cell.ToString());
    }
}

TEST(GridVector, OnlySharedSidesAreAdjacent) {
    const GridVector cell{3, -1};
    for (int x = -2; x <= 2; ++x) {
        for (int z = -2; z <= 2; ++z) {
            EXPECT_EQ(GridVector::AreAdjacentGridPositions(cell, cell + GridVector{x, z}), x * x + z * z == 1)
                << x << " " << z;
        }
    }
    EXPECT_FALSE(GridVector::AreAdjacentGridPositions({INT32_MIN, 0}, {INT32_MAX, 0}));
}

TEST(GridVector, IsAnObjectInFiles) {
    GridVector cell{3, -1};
    EXPECT_EQ(toJson(cell).write(), R"({"x":3,"z":-1})");
    EXPECT_TRUE(fromJson(cell, R"({"z": 7})", {"cell"}));
    EXPECT_EQ(cell, GridVector(3, 7));
}
