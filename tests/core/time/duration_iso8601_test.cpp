/*
 * Checks durations made of calendar units, from years down to seconds, where N stands for minutes
 * and M for months. They are parsed from text, packed into two data values and back, added to
 * dates and guessed from two dates. Parsing returns a Result, which holds either the duration or
 * an error message.
 */
#include "core/time/DurationISO8601.h"

#include <gtest/gtest.h>

TEST(DurationISO8601, ComesBackFromItsText) {
    struct Case {
        const char *text, *again;
    };
    // Units may come in any order but are written from large to small, and a repeated unit keeps
    // its last number. Nothing is carried over, so 90 minutes stay "P90N". An empty duration is
    // written as "P0D". 65535 is the largest number a unit can hold.
    for (const Case& each : {Case{"P1Y2M3W4D5H6N7S", "P1Y2M3W4D5H6N7S"},
                             {"P3D1Y", "P1Y3D"},
                             {"P2D3D", "P3D"},
                             {"P90N", "P90N"},
                             {"P", "P0D"},
                             {"P65535D", "P65535D"}}) {
        const Result<DurationISO8601> duration = DurationISO8601::Parse(each.text);
        ASSERT_TRUE(duration) << duration.error;
        EXPECT_EQ(duration->ToString(), each.again);
        EXPECT_EQ(DurationISO8601::FromData(duration->Data00(), duration->Data01()), *duration);
    }
}

TEST(DurationISO8601, WrongTextsAreNamed) {
    struct Case {
        const char *text, *error;
    };
    // The index in a message counts from the start of the text, including the P. A text of blanks
    // counts as empty, and a lower-case p is not accepted.
    for (const Case& each : {
             Case{" ", "string is empty"},
             {"p1D", "missing initial 'P' identifier"},
             {"PT1H", "encountered 'T' at index 1 when expecting a digit"},
             {"P1D ", "encountered ' ' at index 3"},
             {"P12", "parsed a duration of '12' but reached the end without a type"},
             {"P1X", "unexpected type delineation of 'X'"},
             {"P70000D", "'70000' is too large"},
         }) {
        const Result<DurationISO8601> duration = DurationISO8601::Parse(each.text);
        EXPECT_FALSE(duration) << each.text;
        // Looks for a part of the message only, so the words around it may change.
        EXPECT_NE(duration.error.find(each.error), std::string::npos) << duration.error;
    }
}

TEST(DurationISO8601, FollowsTheCalendar) {
    struct Case {
        const char *from, *duration, *later, *earlier;
    };
    // A day that the target month lacks becomes its last day: 31 January plus a month is 28
    // February. Months carry into years, so 14 months after March 2021 is May 2022. Weeks and
    // smaller units count as exact time. A result outside the years 1 to 9999 stops at the nearest
    // end.
    for (const Case& each : {
             Case{"2021-01-31T12:00:00Z", "P1M", "2021-02-28T12:00:00Z", "2020-12-31T12:00:00Z"},
             {"2020-02-29T00:00:00Z", "P1Y", "2021-02-28T00:00:00Z", "2019-02-28T00:00:00Z"},
             {"2021-03-01T00:00:30Z", "P1W1D1H1N1S", "2021-03-09T01:01:31Z", "2021-02-20T22:59:29Z"},
             {"2021-03-01T00:00:00Z", "P14M", "2022-05-01T00:00:00Z", "2020-01-01T00:00:00Z"},
             {"2021-03-01T00:00:00Z", "P60000Y", "9999-12-31T23:59:59.9999999Z", "0001-01-01T00:00:00Z"},
         }) {
        DateTime date;
        ASSERT_TRUE(DateTime::FromIsoText(each.from, date));
        const DurationISO8601 duration = *DurationISO8601::Parse(each.duration);
        EXPECT_EQ((date + duration).ToIsoText(), each.later) << each.duration;
        EXPECT_EQ((date - duration).ToIsoText(), each.earlier) << each.duration;
    }
}

TEST(DurationISO8601, IsGuessedFromTwoDates) {
    const DateTime start = DateTime::Of(2021, 1, 1);
    struct Case {
        double days;
        const char* text;
    };
    // Close lengths are taken for a calendar unit: both 28 and 30 days give "P1M", although
    // January has 31. Whole weeks come next, then days, so 10 days are "P10D". Three days or
    // fewer, and an end before the start, give a zero duration.
    for (const Case& each : {Case{365, "P1Y"},
                             {30, "P1M"},
                             {28, "P1M"},
                             {14, "P2W"},
                             {7, "P1W"},
                             {10, "P10D"},
                             {3, "P0D"},
                             {0.25, "P0D"},
                             {-10, "P0D"}}) {
        EXPECT_EQ(DurationISO8601::Infer(start, start + TimeSpan::FromDays(each.days)).ToString(), each.text)
            << each.days;
    }
}
