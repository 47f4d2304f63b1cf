#include "core/application/ErrorLogger.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

#include "core/application/DelayedLogging.h"
#include "engine/base/error.h"
#include "support/log_recorder.h"

namespace {
struct ErrorLog : testing::Test {
    Game game;
    ErrorLogger logger;

    // All errors must come from the same line of code, because the logger would not merge them otherwise.
    static void error(const std::string& text) { logError("{}", text); }
    std::string newest(int count) {
        game.frame(0.1);
        std::string text;
        for (const ErrorMessage& each : logger.GetErrors(count).AllErrors)
            text += format("{}x{} ", each.Log, each.Count);
        return text;
    }
};
}  // namespace

TEST_F(ErrorLog, CountsRepeatsFromAnyThreadAndGivesTheNewestFirst) {
    logWarning("only a warning");
    EXPECT_EQ(newest(5), "");
    EXPECT_FALSE(logger.HasErrorLogs());
    for (const char* text : {"a", "a", "b", "c"}) error(text);
    std::thread([] { error("a"); }).join();
    logError("b");
    logException(Error("thrown"));
    EXPECT_EQ(newest(9), "thrownx1 bx1 ax3 cx1 bx1 ");
    EXPECT_EQ(newest(1), "thrownx1 bx1 ");

    testing::internal::CaptureStderr();
    for (int i = 0; i < 250; ++i) error(std::to_string(i));
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(std::ranges::count(newest(1000), ' '), 200);
}

TEST_F(ErrorLog, CutsLongMessagesBetweenCharacters) {
    std::string text;
    for (int i = 0; i < 500; ++i) text += "ö";
    for (const char* ending : {"", "1", "2"}) error(text + ending);
    EXPECT_EQ(newest(5), text.substr(0, 200) + "...x2 " + text + "x1 ");
}

TEST_F(ErrorLog, ItsPayloadReadsBackAfterAFormHasBentIt) {
    for (int i = 0; i < 5; ++i) error(format("Oven {} is at {}", i, std::hash<std::string>()(std::to_string(i))));
    game.frame(0.1);
    std::string payload = logger.GetCompressedJson();
    ASSERT_EQ(payload.find('+'), payload.npos);
    const LogRecorder log;
    ErrorLogger::PrintDecompressedMessage(payload);
    EXPECT_TRUE(log.has("Log: Oven 4") && log.has("Log: Oven 1") && !log.has("Log: Oven 0"));

    payload.clear();
    // Pad the JSON until its base64 text contains a '+', which the payload replaces with a '*'.
    for (int pad = 0; pad < 1000 && payload.find('*') == payload.npos; ++pad) {
        payload = ErrorLogger::CompressedJson(
            R"({"AllErrors":[{"Log":"{0} burnt toffee","StackTrace":"Stir","Count":12}],"Pad":)" + format("{}}}", pad));
    }
    ASSERT_NE(payload.find('*'), payload.npos);
    std::ranges::replace(payload, '*', ' ');
    ErrorLogger::PrintDecompressedMessage(payload.insert(30, "\r\n\t"));
    EXPECT_TRUE(log.has("Log: {0} burnt toffee \nCount: 12 \nTrace: Stir \n"));
    for (const char* broken : {"{", R"({"ErrorLog":"?"})", R"({"ErrorLog":"AAAA"})"})
        EXPECT_THROW(ErrorLogger::PrintDecompressedMessage(broken), Error) << broken;
}

TEST_F(ErrorLog, DelayedLinesAreLoggedAtOnceAndAgain) {
    std::vector<std::string> lines;
    const LogListener listener([&](const LogEntry& entry) { lines.emplace_back(entry.text); });
    DelayedLogging::AddNewDelayedLog("Ready");
    DelayedLogging::PrintDelayedLogs();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_TRUE(lines[1].starts_with("Delayed Log: ") && lines[1].ends_with(" : Ready")) << lines[1];
}
