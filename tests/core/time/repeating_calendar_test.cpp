/*
 * Checks that a calendar of single and repeating entries unrolls into sorted dates around a given
 * time, and for how long that result stays valid.
 */
#include <gtest/gtest.h>

#include "core/time/RepeatingCalendar.h"

TEST(RepeatingCalendar, HasTheDatesAroundNowInTheirOrder) {
    const auto day = [](int number) { return DateTime::Of(2024, 1, 1) + TimeSpan{number * TicksPerDay}; };
    // Entry 0 repeats every 168 hours, or 7 days; entry 1 happens once, on day 3.
    const std::vector<CalendarEntry> entries{{0, day(0), 168}, {1, day(3)}};
    const struct {
        int now;
        std::vector<int> dates;
        int until;
    } cases[] = {{-30, {0, 3, 7, 14}, 7},
                 {0, {0, 3, 7, 14}, 7},
                 {7, {0, 3, 7, 14, 21}, 14},
                 {7006, {3, 6993, 7000, 7007, 7014}, 7007}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.now);
        const UnrolledCalendar calendar = UnrollCalendar(entries, day(row.now));
        ASSERT_EQ(calendar.Dates.size(), row.dates.size());
        for (size_t i = 0; i < row.dates.size(); ++i) {
            EXPECT_EQ(calendar.Dates[i].Start, day(row.dates[i]));
            EXPECT_EQ(calendar.Dates[i].Index, size_t(row.dates[i] == 3));
        }
        // The end is exclusive: one tick before the next repetition is still covered, its start is
        // not.
        EXPECT_TRUE(calendar.Covers(day(row.until) - TimeSpan{1}));
        EXPECT_FALSE(calendar.Covers(day(row.until)));
    }
    EXPECT_FALSE(UnrollCalendar(entries, day(70)).Covers(day(20))) << "the clock was set back";
}
