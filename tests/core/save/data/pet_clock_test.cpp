#include "core/save/data/PetClock.h"

#include <gtest/gtest.h>

static const DateTime Noon = DateTime::Of(2026, 5, 1, 12);

static DateTime after(double hours) { return Noon + TimeSpan::FromHours(hours); }

TEST(PetClock, LosesNothingWhileItStandsStillAndGainsHoursAllTheTime) {
    PetClock clock;
    clock.Restart(Noon, TimeSpan::FromHours(4));
    clock.Gain(after(1), TimeSpan::FromHours(2));
    EXPECT_EQ(clock.End(after(1)), after(6));

    clock.Pause(after(3));
    clock.Pause(after(4));
    EXPECT_EQ(clock.PauseTime, "3h");
    EXPECT_FALSE(clock.HasRunOut(after(100)));
    clock.Gain(after(100), TimeSpan::FromHours(1));
    clock.GoOn(after(200));
    clock.GoOn(after(201));
    EXPECT_FALSE(clock.HasRunOut(after(203.9)));
    EXPECT_TRUE(clock.HasRunOut(after(204)));

    clock.Gain(after(300), TimeSpan::FromHours(1));
    EXPECT_EQ(clock.End(after(300)), after(301)) << "what ran out long ago costs nothing";
    clock.Pause(after(302));
    EXPECT_EQ(clock.PauseSeconds, 0);
}
