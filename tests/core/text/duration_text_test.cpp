/*
 * Checks the texts made from durations, and the reading of such texts back into seconds. Timers go
 * through one formatter, steered by options, a limit on units and two flags, while spans have
 * formatters with padded digits. The tests are tables whose rows each give an input and the exact
 * text or number wanted.
 */
#include "core/text/DurationText.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(DurationText, Timers) {
    using enum TimeFormatOptions;
    // The defaults are those of a plain timer: no options, at most four units, no rounding up, and
    // weeks and years allowed.
    struct Case {
        float seconds;
        const char* text;
        TimeFormatOptions options = None;
        int units = 4;
        bool roundUp = false, daysMax = false;
    };
    // Zero, negative and NaN inputs all show "1s", never an empty text. A year counts as 52 weeks,
    // or 364 days, so 34560000 s (400 days) is 1y 5w 1d. With four units, 694861 s loses its last
    // second. The options that leave out smaller units round up even exact amounts: 7200 s becomes
    // "3h". With roundUp, 3661 s becomes "1h 2m", and 3599 s carries over to "1h". With daysMax,
    // 871200 s stays "10d 2h" instead of using weeks.
    const Case cases[] = {
        {0, "1s"},
        {0.4f, "1s"},
        {-5, "1s"},
        {NAN, "1s"},
        {59, "59s"},
        {61, "1m 1s"},
        {3600, "1h"},
        {3661, "1h 1m 1s"},
        {90061, "1d 1h 1m 1s"},
        {694861, "1w 1d 1h 1m"},
        {34560000, "1y 5w 1d"},
        {90061, "1d 1h", None, 2},
        {871200, "10d 2h", None, 4, false, true},
        {61, "2m", NoSeconds},
        {3600, "1h 0m", NoSeconds},
        {3661, "2h", MinutesOnlyIfBelow1Hour},
        {7200, "3h", MinutesOnlyIfBelow1Hour},
        {86399, "1d", MinutesOnlyIfBelow1Hour},
        {90061, "2d", HoursOnlyIfBelow1Day},
        {604801, "2w", CeilToSignificantValue},
        {31449600, "2y", CeilToSignificantValue},
        {3661, "1h 1m", LowPrecision},
        {36061, "10h", LowPrecision},
        {60, "1m", LowPrecision},
        {3661, "1h", MostSignificantNumberOnly},
        {3601, "1h", SequentialNumbersOnly},
        {3601, "1h 0m 1s", ZeroedSequentialNumbersAreOkay},
        {3601, "0y 0w 0d 1h", ForceShowAllTimeSections},
        {3601, "0y 0w 0d 1h 0m 1s", ForceShowAllTimeSections, 6},
        {45, "45s", None, 4, true},
        {90, "2m", None, 4, true},
        {3599, "1h", None, 4, true},
        {3661, "1h 2m", None, 4, true},
        {84600, "1d", None, 4, true},
        {90000, "2d", None, 4, true},
        {3599, "1h 0m 0s", ZeroedSequentialNumbersAreOkay, 4, true},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(GetFormattedTimeFromSeconds(each.seconds, each.options, each.units, each.roundUp, each.daysMax),
                  each.text)
            << each.seconds << " s with options " << int(each.options);
    }
    // A tick is 100 ns, so this is 61.5 s, and the half second is dropped.
    EXPECT_EQ(GetFormattedTimeFromTicks(615'000'000), "1m 1s");
}

TEST(DurationText, ATesterSeesAllUnits) {
    Game game;
    ForceShowUnformattedTime = true;
    // The flag overrides every argument: despite low precision, a limit of one unit, rounding up
    // and daysMax, the text has weeks and goes down to zero seconds.
    EXPECT_EQ(GetFormattedTimeFromSeconds(694800, TimeFormatOptions::LowPrecision, 1, true, true), "1w 1d 1h 0m 0s");
}

TEST(DurationText, Spans) {
    struct Case {
        int seconds, units;
        const char *text, *dynamic;
    };
    // The unit count starts at the largest unit in use, but 7 s with two units still gets its
    // minutes, as "00m 07s". The dynamic text picks its own units: days and hours padded with
    // spaces from one day up, otherwise two-digit numbers, with seconds only below an hour.
    for (const auto& [seconds, units, text, dynamic] : {Case{104'400, 2, "01d 05h", " 1D  5H"},
                                                        {104'403, 4, "01d 05h 00m 03s", " 1D  5H"},
                                                        {18'420, 3, "05h 07m 00s", "05h 07m"},
                                                        {303, 2, "05m 03s", "05m 03s"},
                                                        {303, 1, "05m", "05m 03s"},
                                                        {7, 2, "00m 07s", "07s"},
                                                        {7, 1, "07s", "07s"},
                                                        {3600, 2, "01h 00m", "01h 00m"}}) {
        EXPECT_EQ(ToTimeString(TimeSpan::FromSeconds(seconds), units), text);
        EXPECT_EQ(TimeToDynamicString(TimeSpan::FromSeconds(seconds)), dynamic);
    }
    EXPECT_EQ(TimeToDisplayString(TimeSpan::FromMinutes(307)), " 5: 7H");
}

TEST(DurationText, IsRead) {
    struct Case {
        const char* text;
        int64_t seconds;
    };
    // Units must come from large to small, so in "5m 1h" only the 300 s of the minutes count. A
    // number without a unit adds nothing, and one too large is capped at INT32_MAX.
    for (const auto& [text, seconds] : {Case{"1h30m", 5400},
                                        {"2d 5s", 172'805},
                                        {"1d 2h 3m 4s", 93'784},
                                        {"", 0},
                                        {"soon", 0},
                                        {"5m 1h", 300},
                                        {"12", 0},
                                        {"99999999999999999999s", INT32_MAX}}) {
        EXPECT_EQ(ConvertTimeToSeconds(text), seconds) << text;
    }
}
