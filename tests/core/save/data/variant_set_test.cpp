#include "core/save/data/VariantSet.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"

TEST(VariantSet, CountsThatReachZeroLeave) {
    VariantSet items;
    items.Include(7, 2).Include(9, 0).Include(-15, 3).Remove(7, 2).Remove(4, 2).Include(7, 1);
    EXPECT_EQ(items.ToString(), "[-15:3, 4:-2, 7:1]");
    EXPECT_EQ(items.TotalItems(), 2);
    EXPECT_EQ(items.Count(9), 0);
    EXPECT_EQ(items.Include(items).ToString(), "[-15:6, 4:-4, 7:2]");
    EXPECT_EQ(items.Remove(items).ToString(), "[]");
}

TEST(VariantSet, IsMadeFromTwoListsOfEqualLength) {
    EXPECT_EQ(VariantSet({5, 5}, {1, 2}).ToString(), "[5:2]");
    EXPECT_EQ(VariantSet({5, 6}, {0, 1}).ToString(), "[5:0, 6:1]");
    EXPECT_THROW(VariantSet({5, 6}, {1, 2, 3}), Error);
    std::vector<ElementId> variants;
    std::vector<int32_t> quantities;
    VariantSet({7, 9}, {2, 1}).GetBuffers(variants, quantities);
    EXPECT_EQ(VariantSet(variants, quantities).ToString(), "[7:2, 9:1]");
}

TEST(VariantSet, KeepsItsOrderInAFile) {
    const VariantSet items({9, -15, 7}, {2, 3, 1});
    const std::string text = toJson(items).write();
    EXPECT_EQ(text, R"({"9":2,"-15":3,"7":1})");
    VariantSet again(1, 1);
    EXPECT_TRUE(fromJson(again, text, {"PlayerData.dat", false}));
    EXPECT_EQ(again.ToString(), items.ToString());
}
