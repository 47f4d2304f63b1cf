#include "engine/base/log.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/base/error.h"

TEST(Log, ListenersComeAndGoInAnyOrder) {
    std::string heard;
    std::optional<LogListener> first(std::in_place,
                                     [&](const LogEntry& entry) { heard += format("1{} ", entry.text); });
    const LogListener second([&](const LogEntry& entry) { heard += format("2{} ", entry.text); });
    logInfo("a");
    first.reset();
    logInfo("b");
    EXPECT_EQ(heard, "1a 2a 2b ");
}

TEST(Log, AnErrorNamesItsPlaceAndAnExceptionWhereItWasThrown) {
    std::vector<std::pair<LogLevel, int>> heard;
    const LogListener listener([&](const LogEntry& entry) {
        heard.emplace_back(entry.level, entry.place.line);
        EXPECT_TRUE(std::string_view(entry.place.file).ends_with("log_test.cpp"));
    });
    const int line = __LINE__;
    logError("{} is wrong", 1);
    const Error error("{} is wrong", 2);
    logException(error);
    EXPECT_EQ(heard, (std::vector{std::pair(LogLevel::Error, line + 1), std::pair(LogLevel::Exception, line + 2)}));
}

TEST(Log, PrintsNewsOnlyWhenAskedTo) {
    testing::internal::CaptureStderr();
    logInfo("quiet");
    logWarning("odd");
    setLogVerbose(true);
    logInfo("loud");
    setLogVerbose(false);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: odd\nloud\n");
}
