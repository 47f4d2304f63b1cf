#include "engine/text/linebreak.h"

#include <gtest/gtest.h>

#include "engine/base/utf8.h"

// Each text contains a "|" wherever `mayEnd` must allow a line break, and nowhere else.
static void expectBars(bool (*mayEnd)(std::u32string_view, size_t), std::initializer_list<std::string> marked) {
    for (const std::string& expected : marked) {
        std::u32string text;
        for (std::string_view rest = expected; !rest.empty();)
            if (const char32_t next = takeCharacter(rest); next != '|') text += next;
        std::string found;
        for (size_t i = 0; i < text.size(); ++i) {
            if (mayEnd(text, i)) found += '|';
            appendCharacter(found, text[i]);
        }
        EXPECT_EQ(found, expected);
    }
}

TEST(LineBreak, LinesEndOnlyWhereTheLanguageAllowsIt) {
    expectBars(mayBreakBefore, {
                                   "Die |süßen |Berg-|und |Talfahrten",
                                   "minus |-5 |und |(1,000.50 |$)",
                                   "Bravo ! |Il |dit : |« oui », |dit-|il",
                                   "Er |sagt |»nein« |und |geht",
                                   "과자를 |캤어요! |(정말)",
                                   "「甘|い」|も|の、|ケー|キ|と|チョ|コ|レー|ト。",
                                   "佐々|木|さ|ん|は|Level |12|へ|走っ|た……。",
                                   "找|到|了|“糖|果|箱”，|共|1,250|枚！",
                                   "（歡|迎）|回|來",
                               });
}

TEST(LineBreak, PhrasesStayWhole) {
    expectBars(mayBreakBetweenPhrases, {
                                           "minus |-5 |und |Bergfahrt",
                                           "新しい|バージョンがあります。|アップデートして|続けましょう。",
                                           "この|先の|お店を|12回ひらく|「鍵」",
                                           "采石场有新内容。|请重新打开游戏",
                                       });
}
