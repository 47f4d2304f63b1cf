#include "engine/platform/options.h"

#include <gtest/gtest.h>

#include <vector>

static Result<ProgramOptions> read(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), "tollmark");
    return readOptions(int(arguments.size()), const_cast<char**>(arguments.data()));
}

TEST(Options, AreRead) {
    const Result<ProgramOptions> options = read({"--data", "d", "--picture", "p.png", "--after", "0.5", "--touch", "t",
                                                 "--panel", "HUD", "--language", "German", "--size", "540x960"});
    ASSERT_TRUE(options) << options.error;
    EXPECT_EQ(options->data, "d");
    EXPECT_EQ(options->picture, "p.png");
    EXPECT_EQ(options->after, 0.5);
    EXPECT_EQ(options->touch, "t");
    EXPECT_EQ(options->panel, "HUD");
    EXPECT_EQ(options->language, "German");
    EXPECT_EQ(options->width, 540);
    EXPECT_EQ(options->height, 960);
    EXPECT_EQ(read({"--picture", "p", "--date", "1970-01-02"})->date, 86'400);
    EXPECT_EQ(read({"--picture", "p", "--date", "2001-09-09T01:46:40"})->date, 1'000'000'000);
    EXPECT_TRUE(read({}));
    EXPECT_TRUE(read({"--help"})->help);
}

TEST(Options, MistakesAreNamed) {
    const std::string size = "--size expects a size like 540x960, from 90 to 8192 pixels, not ";
    const struct {
        std::vector<const char*> arguments;
        std::string error;
    } cases[] = {
        {{"--dta", "d"}, "There is no option '--dta'; did you mean '--data'?"},
        {{"level12"}, "There is no option 'level12'; --help lists them"},
        {{"--data"}, "--data needs a value: --data DIR"},
        {{"--data", "--verbose"}, "--data needs a value: --data DIR"},
        {{"--data", ""}, "--data expects something, not ''"},
        {{"--size", "540"}, size + "'540'"},
        {{"--size", "540x"}, size + "'540x'"},
        {{"--size", "540x960x2"}, size + "'540x960x2'"},
        {{"--size", "0x960"}, size + "'0x960'"},
        {{"--size", "99999999999x960"}, size + "'99999999999x960'"},
        {{"--picture", "p", "--after", "-1"}, "--after expects a number of seconds, not '-1'"},
        {{"--picture", "p", "--after", "nan"}, "--after expects a number of seconds, not 'nan'"},
        {{"--date", "2026-02-30"}, "--date expects a date like 2026-03-04 or 2026-03-04T18:30, not '2026-02-30'"},
        {{"--date", "2026-03-04"}, "--date belongs to --picture FILE or --simulate"},
        {{"--visits"}, "--visits belongs to --simulate"},
        {{"--after", "2"}, "--after belongs to --picture FILE"},
        {{"--simulate", "--data", "d"},
         "--simulate keeps and draws nothing; it takes no --data, --backend or --picture"},
    };
    for (const auto& c : cases) EXPECT_EQ(read(c.arguments).error, c.error);
}
