/*
 * Checks how dates are read from two fixed text forms and written as Unix seconds.
 */
#include "core/text/DateText.h"

#include <gtest/gtest.h>

#include "support/log_recorder.h"

TEST(DateText, IsReadInOneFormOnly) {
    // A null iso marks a text that must be refused.
    struct Case {
        bool (*convert)(std::string_view text, DateTime& time);
        const char *text, *iso;
    };
    for (const auto& [convert, text, iso] :
         {Case{TryConvertFullDateTime, "31/12/2020 23:59:59", "2020-12-31T23:59:59Z"},
          {TryConvertFullDateTime, "2020-12-31", nullptr},
          {TryConvertFullDateTime, "12/31/2020 23:59:59", nullptr},
          {TryConvertDateTime, "01/02/31 08:05", "2031-02-01T08:05:00Z"},
          {TryConvertDateTime, "01/02/31 08:05:00", nullptr},
          {TryConvertDateTime, "1/2/31 08:05", nullptr}}) {
        LogRecorder log;
        // Starts at 5 ticks so that a refusal can be seen to reset the time to year 1, rather than
        // leave it alone. The log must hold the failure message exactly when the conversion fails.
        DateTime time(5);
        EXPECT_EQ(convert(text, time), iso != nullptr) << text;
        EXPECT_EQ(time.ToIsoText(), iso ? iso : "0001-01-01T00:00:00Z");
        EXPECT_EQ(log.has("Failed to parse date and time."), !iso);
    }
}

TEST(DateText, UnixTime) {
    EXPECT_EQ(ToUnixTimeStampString(DateTime::Of(2021, 7, 1, 15, 30)), "1625153400");
    // A default time gives an empty text instead of a large negative number.
    EXPECT_EQ(ToUnixTimeStampString(DateTime()), "");
    EXPECT_EQ(ToUnixTimeStampString(DateTime(INT64_MAX)), "-30610224000");
}
