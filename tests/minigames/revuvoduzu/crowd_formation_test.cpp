#include "minigames/revuvoduzu/crowd/CrowdFormation.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/base/game.h"

namespace {
struct Crowd : testing::Test {
    Game game;
    CrowdFormation formation;
    Crowd() { formation.Lay(1, 0); }
};

TEST_F(Crowd, EachUnitHasASlotOfItsOwnWhoeverComesAndGoes) {
    std::mt19937 random(1);
    for (int deed = 0; deed < 2000; ++deed) {
        const int most = formation.Placed();
        if (most == 0 || random() % 5 == 0)
            formation.Add(int(random() % 300));
        else if (random() % 50 == 0)
            formation.CloseGaps();
        else
            formation.Remove(int(random() % unsigned(most)));
        int occupied = 0;
        for (int slot = 0; slot < CrowdFormation::Slots; ++slot) {
            const int unit = formation.UnitIn(slot);
            if (unit == CrowdFormation::None) continue;
            ++occupied;
            ASSERT_EQ(formation.SlotOf(unit), slot);
        }
        ASSERT_EQ(occupied, formation.Placed());
    }
}

TEST_F(Crowd, GapsAreClosedFromOutside) {
    formation.Add(10);
    formation.Remove(formation.UnitIn(2));
    EXPECT_EQ(formation.Measure().Outermost, 9);
    formation.CloseGaps();
    EXPECT_EQ(formation.Measure().Outermost, 8);
    EXPECT_NE(formation.UnitIn(2), CrowdFormation::None);
}

TEST_F(Crowd, APinnedUnitStaysUntilItIsFreeToGlideBack) {
    formation.Add(3);
    const Vec3 aside{5, 2, 0};
    formation.Pin(1, aside);
    formation.Glide(1, 100);
    EXPECT_EQ(formation.OffsetOf(formation.UnitIn(1)), aside);
    EXPECT_NE(formation.Nearest(aside, true), formation.UnitIn(1));
    EXPECT_EQ(formation.Nearest(aside), formation.UnitIn(1));
    formation.Unpin(1);
    formation.Glide(1, 100);
    EXPECT_EQ(formation.OffsetOf(formation.UnitIn(1)), formation.PlaceOf(1));
}
}  // namespace
