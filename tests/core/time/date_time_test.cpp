/*
 * Checks dates against ISO text, Unix seconds, the calendar and the limits of their range. A date
 * is a count of 100 ns ticks since year 1, together with a kind that tells UTC, local and
 * unspecified times apart. Tests that depend on local time use the fixture, which sets the time
 * zone of the whole process and puts it to UTC afterwards. The others need no zone.
 */
#include "core/time/DateTime.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

// Runs in a time zone with daylight saving time.
class DateTimeTest : public testing::Test {
protected:
    // In this notation the sign is reversed: CET-1 is one hour ahead of UTC. Summer time, two
    // hours ahead, runs from the last Sunday of March to the last Sunday of October.
    DateTimeTest() { setZone("CET-1CEST,M3.5.0,M10.5.0/3"); }
    ~DateTimeTest() override { setZone("UTC"); }
    static void setZone(const char* zone) {
        setenv("TZ", zone, true);
        // Makes the C library take over the changed TZ variable.
        tzset();
    }
};

TEST_F(DateTimeTest, ComesBackFromItsText) {
    struct Case {
        const char* text;
        int64_t ticks;
        DateTimeKind kind;
    };
    // Ticks of a local time count its wall clock, not UTC: the July row holds 10:00, not 08:00.
    // The offsets match the fixture's zone, +02:00 in July and +01:00 in December, or the texts
    // would not come back unchanged.
    const Case cases[] = {
        {"0001-01-01T00:00:00", 0, DateTimeKind::Unspecified},
        {"9999-12-31T23:59:59.9999999", 3'155'378'975'999'999'999, DateTimeKind::Unspecified},
        {"1970-01-01T00:00:00Z", 621'355'968'000'000'000, DateTimeKind::Utc},
        {"2000-02-29T12:00:00.5Z", 630'874'224'005'000'000, DateTimeKind::Utc},
        {"2021-07-01T10:00:00.0000001+02:00", 637'607'304'000'000'001, DateTimeKind::Local},
        {"2021-12-31T23:59:59+01:00", 637'765'919'990'000'000, DateTimeKind::Local},
    };
    for (const auto& [text, ticks, kind] : cases) {
        DateTime time;
        ASSERT_TRUE(DateTime::FromIsoText(text, time)) << text;
        EXPECT_EQ(time.Ticks(), ticks) << text;
        EXPECT_EQ(time.Kind(), kind) << text;
        EXPECT_EQ(time.ToIsoText(), text);
    }
}

TEST_F(DateTimeTest, AnOffsetLeadsToTheDevicesZone) {
    DateTime time;
    // 10:00 at -05:30 is 15:30 UTC, which is 17:30 in the fixture's summer time. The original
    // offset is not kept.
    ASSERT_TRUE(DateTime::FromIsoText("2021-07-01T10:00:00-05:30", time));
    EXPECT_EQ(time.ToIsoText(), "2021-07-01T17:30:00+02:00");
    EXPECT_EQ(time.ToUniversalTime().ToIsoText(), "2021-07-01T15:30:00Z");
    EXPECT_EQ(time.ToUnixSeconds(), 1'625'153'400);
    EXPECT_EQ(DateTime::FromUnixSeconds(1'625'153'400), time.ToUniversalTime());
}

TEST_F(DateTimeTest, DamagedTextsAreRefused) {
    for (const char* text :
         {"", "2021", "2021-02-29T00:00:00", "2021-13-01T00:00:00", "0000-01-01T00:00:00", "2021-01-01T24:00:00",
          "2021-01-01T00:00:60", "2021-01-01T00:00:00.", "2021-01-01T00:00:00x", "2021-01-01T00:00:00+1",
          "2021-1-1T00:00:00", "2021-01-01 00:00:00"}) {
        // The 5 ticks must survive, since a refused text may not change the time.
        DateTime time(5);
        EXPECT_FALSE(DateTime::FromIsoText(text, time)) << text;
        EXPECT_EQ(time.Ticks(), 5);
    }
}

// Compares each day of 400 years with the previous one.
TEST(DateTime, KnowsTheCalendar) {
    // Starts on the day before the loop's first date, so that 1 January 2000 is checked as a month
    // change too.
    int year = 1999, month = 12, day = 31;
    for (DateTime time = DateTime::Of(2000, 1, 1); time.Year() < 2401; time = time + TimeSpan::FromDays(1)) {
        const bool newMonth = time.Month() != month;
        EXPECT_EQ(time.Day(), newMonth ? 1 : day + 1);
        if (newMonth) {
            // The year is still that of the previous day here, so this is the length of the month
            // that just ended. The range includes both exceptions: 2000 has a 29 February, 2100
            // has none.
            const bool leap = year % 4 == 0 && (year % 100 || year % 400 == 0);
            const int lengths[] = {31, leap ? 29 : 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
            EXPECT_EQ(day, lengths[month - 1]) << year << "-" << month;
            EXPECT_EQ(time.Month(), month % 12 + 1);
        }
        year = time.Year();
        month = time.Month();
        day = time.Day();
        EXPECT_EQ(DateTime::Of(year, month, day), time);
    }
}

// Results are held between tick 0 and the end of year 9999. The extreme spans would overflow 64
// bits in plain arithmetic, and INT64_MIN cannot even be negated.
TEST(DateTime, StopsAtTheEndOfTheYears) {
    const DateTime last(INT64_MAX);
    EXPECT_EQ(last.Year(), 9999);
    EXPECT_EQ((last + TimeSpan{INT64_MAX}).Year(), 9999);
    EXPECT_EQ((last - TimeSpan{INT64_MAX}).Ticks(), 0);
    EXPECT_EQ((last - TimeSpan{INT64_MIN}).Year(), 9999);
    EXPECT_EQ(TimeSpan::FromSeconds(1e30).Ticks, INT64_MAX);
}
