#include "engine/base/utf8.h"

#include <gtest/gtest.h>

TEST(Utf8, GoesToUtf16AndBack) {
    const std::string text = "aé€😀\U0010FFFF";
    EXPECT_EQ(toUtf16(text), u"aé€😀\U0010FFFF");
    EXPECT_EQ(fromUtf16(toUtf16(text)), text);
    EXPECT_EQ(fromUtf16(std::u16string{0xD83D, u'a', 0xDE00, 0xD83D}), "\uFFFDa\uFFFD\uFFFD");
}

TEST(Utf8, ReplacesWhatIsNoCharacter) {
    const struct {
        std::string_view text, cleaned;
    } cases[] = {
        {"\x80 stray", "\uFFFD stray"},
        {"\xC0\x80", "\uFFFD\uFFFD"},                      // overlong
        {"\xE0\x9F\xBF", "\uFFFD\uFFFD\uFFFD"},            // overlong
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},            // a lone surrogate
        {"\xF0\x8F\xBF\xBF", "\uFFFD\uFFFD\uFFFD\uFFFD"},  // overlong
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},  // beyond U+10FFFF
        {"\xF0\x9F\x98", "\uFFFD\uFFFD\uFFFD"},            // truncated
    };
    for (const auto& c : cases) EXPECT_EQ(fromUtf16(toUtf16(c.text)), c.cleaned);
}
