#include <gtest/gtest.h>

#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "core/text/StatText.h"
#include "engine/base/game.h"
#include "localisation/LocManager.h"

TEST(NumberAndTimeSymbols, NumbersAndTimesAreWrittenAsInTheGamesLanguage) {
    using enum LocLanguages;
    struct Case {
        LocLanguages language;
        const char *separated, *abbreviated, *factor, *time;
    };
    const Case cases[] = {
        {German, "1.234.567", "1,25K", "x1,5", "7T 1h"},
        {English, "1,234,567", "1.25K", "x1.5", "7d 1h"},  // after a switch from another language
        {Brazilian_Portuguese, "1.234.567", "1,25K", "x1,5", "7d 1h"},
        {Chinese_Simplified, "1,234,567", "1.25K", "x1.5", "7天 1小时"},
        {Chinese_Traditional, "1,234,567", "1.25K", "x1.5", "7天 1小時"},
        {French, "1\u202F234\u202F567", "1,25K", "x1,5", "7j 1h"},
        {Italian, "1.234.567", "1,25K", "x1,5", "7g 1h"},
        {Japanese, "1,234,567", "1.25K", "x1.5", "7日 1時間"},
        {Korean, "1,234,567", "1.25K", "x1.5", "7일 1시간"},
        {Spanish, "1.234.567", "1,25K", "x1,5", "7d 1h"},
    };
    Game game;
    for (const Case& each : cases) {
        SCOPED_TRACE(enumName(each.language));
        LocManager::SetLanguage(each.language);
        EXPECT_EQ(ToNormalSeparatorString(1234567), each.separated);
        EXPECT_EQ(ToAbbreviatedString(1250.0), each.abbreviated);
        EXPECT_EQ(GetStatValueText(CardStatTypes::GlobalFactoryCritIncome, 1.5), each.factor);
        EXPECT_EQ(CountdownText(7 * 86400 + 3600), each.time);
        // Numbers for saves and analytics have the same format in every language.
        EXPECT_EQ(ToGeneralString(1250.5) + " " + ToPatternString(0.5, "0.00") + " " + ToFixedString(0.5, 1),
                  "1250.5 0.50 0.5");
        EXPECT_EQ(ToNormalSeparatorString(1250, FixedSymbols), "1,250");
    }
}
