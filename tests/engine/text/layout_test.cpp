#include "engine/text/layout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "engine/base/game.h"
#include "engine/base/utf8.h"
#include "engine/draw/sprites.h"
#include "engine/text/font.h"
#include "engine/text/fonts.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Returns the visible characters, with "/" between lines and "#" for sprites.
static std::string shown(const TextLayout& layout) {
    std::string text;
    const TextCharacter* last = nullptr;
    for (const TextCharacter& character : layout.characters) {
        if (!character.isVisible) continue;
        if (last && character.place.y < last->place.y - 1) text += '/';
        if (character.sprite)
            text += '#';
        else
            appendCharacter(text, character.code);
        last = &character;
    }
    return text;
}

struct TextLayoutTest : testing::Test {
    Game game;  // loads the real content
    Fonts fonts;
    SpriteLibrary sprites;
    TextLayout layout;

    std::string lay(std::string_view text, const TextStyle& style = {}, Vec2 box = {10000, 10000}) {
        layout.write(text, style, fonts, sprites);
        layout.place(box);
        return shown(layout);
    }
    float widthOf(std::string_view text, TextStyle style = {}) {
        layout.write(text, style, fonts, sprites);
        return layout.preferredSize().x;
    }
};

TEST_F(TextLayoutTest, TagsChangeTheTextAndAllElseIsShown) {
    const std::pair<const char*, const char*> texts[] = {
        {"a<b>b</b><i>c</i>", "abc"},
        {"<color=#ff0000>a</color><color=\"#00ff0080\">b</color>", "ab"},
        {"<sprite name=gold>5<sprite name=\"gem\">6", "#5#6"},
        {"<color=red><s>a</s></color><sprite name=iron_chest>", "a#"},
        {"5<6>4", "5<6>4"},
        {"</b>a<b", "</b>a<b"},
        {"<color=rot>a<color=#12345>b<color=#12345g>", "<color=rot>a<color=#12345>b<color=#12345g>"},
        {"<sprite name=>a<sprite=gold><u>", "<spritename=>a<sprite=gold><u>"},
        {"<b><i>a</b></i>\r\nb", "a/b"},
        {"a\xff\xe3\x81", "a\xef\xbf\xbd\xef\xbf\xbd\xef\xbf\xbd"},
    };
    for (auto [text, expected] : texts) EXPECT_EQ(lay(text), expected) << text;

    TextStyle faded;
    faded.color = Color{1, 1, 1, 0.5f};
    lay("ä<color=#ff0000>b</color><color=#0000ff80><b>c</b></color><sprite name=gold>", faded);
    ASSERT_EQ(layout.characters.size(), 4u);
    EXPECT_EQ(layout.characters[0].colors[3], Color8(255, 255, 255, 128));
    EXPECT_EQ(layout.characters[1].colors[0], Color8(255, 0, 0, 128));
    EXPECT_EQ(layout.characters[2].colors[0], Color8(0, 0, 255, 64));
    EXPECT_EQ(layout.characters[3].colors[0], Color8(255, 255, 255, 128)) << "pictures keep their own colours";
    EXPECT_NE(layout.characters[2].font, layout.characters[1].font);
    EXPECT_EQ(layout.characters[1].source, 2 + 15) << "in bytes of the text, tags included";
}

TEST_F(TextLayoutTest, StrikesAndMaterialsAddLinesAndOutlines) {
    LogRecorder log;
    lay("<s>1 2</s> <color=red>3</color><sprite name=iron_chest>", {.isOutlined = true});
    ASSERT_EQ(layout.rules.size(), 1u);
    EXPECT_NEAR(layout.rules[0].area.right(), layout.characters[3].place.x, 0.01) << "one line, through the space too";
    EXPECT_EQ(layout.characters[4].colors[0], Color8(*fonts.color("red")));
    EXPECT_EQ(layout.characters[5].sprite, &sprites.find("chest_iron"));

    lay("ab", {.material = "Underlined", .isOutlined = true});
    ASSERT_EQ(layout.rules.size(), 1u);
    EXPECT_LT(layout.rules[0].area.top(), layout.characters[0].place.y);
    EXPECT_EQ(layout.outlineWidth(), 0);
    lay("ab", {.material = "StrokedBlue"});
    EXPECT_GT(layout.outlineWidth(), 0);
    EXPECT_NE(layout.outlineColor(), fonts.outlineColor());
    EXPECT_EQ(log.text(), "");
    lay("ab", {.material = "Velvet"});
    EXPECT_TRUE(log.has("There is no text material 'Velvet'"));
}

TEST_F(TextLayoutTest, WrapsIntoItsBox) {
    const struct {
        const char *text, *fits, *expected;  // the box is as wide as `fits`
    } cases[] = {
        {"Der Bonbonberg wächst", "Bonbonberg", "Der/Bonbonberg/wächst"},
        {"Die Donaudampfschifffahrt fährt", "Donaudampf", "Die/Donaudampf/schifffahrt/fährt"},
        {"a b   c", "a b", "ab/c"},
        {"one\n\ntwo", "one two", "one/two"},
        {"no word is left over", "no word is left", "nowordis/leftover"},
        {"ケーキです。", "ケーキです", "ケーキ/です。"},
        {"甘い「もの」", "甘い「", "甘い/「も/の」"},
        {"ひとつ受け取ると次が開くよ！", "ひとつ受け取ると次が開く", "ひとつ受け取ると/次が開くよ！"},
        {"ウエハースで障害物から出るゴールド", "ウエハースで障害物か", "ウエハースで/障害物から/出るゴールド"},
        {"同じ値段で、気球でお届け！", "同じ値段で、気球", "同じ値段で、/気球でお届け！"},
        {"收集糖果，打开宝箱吧", "收集糖果，打开宝箱", "收集糖果，/打开宝箱吧"},
        {"ホネをねらっています。シャーベットランドクラブの時間です", "ホネをねらっています。シャ",
         "ホネをねらっています。/シャーベットランドクラ/ブの時間です"},
    };
    for (const auto& [text, fits, expected] : cases)
        EXPECT_EQ(lay(text, {}, {widthOf(fits) + 0.1f, 1000}), expected) << text;
}

TEST_F(TextLayoutTest, PreferredSizeFollowsLinesAndSpacings) {
    // At size 50, a line is 1.2 x 50 = 60 units high. Spacings are percentages of the size.
    TextStyle style{.size = 50, .lineSpacing = 20, .paragraphSpacing = 30};
    layout.write("aa aa aa\naa", style, fonts, sprites);
    const float word = widthOf("aa", style);
    layout.write("aa aa aa\naa", style, fonts, sprites);
    EXPECT_FLOAT_EQ(layout.preferredSize().y, 60 + 10 + 15 + 60) << "two paragraphs of one line";
    EXPECT_FLOAT_EQ(layout.preferredSize(word * 1.5f).y, 4 * 60 + 3 * 10 + 15);
    EXPECT_FLOAT_EQ(layout.preferredSize(word * 1.5f).x, word);

    layout.write("aa\n\naa\n", {.size = 50}, fonts, sprites);
    EXPECT_FLOAT_EQ(layout.preferredSize().y, 4 * 60) << "empty lines count";

    layout.write("aa aa aa", {.size = 50, .smallestSize = 40}, fonts, sprites);
    EXPECT_NEAR(layout.preferredSize(layout.preferredSize().x * 0.9f).y, 54, 0.4f) << "one smaller line";

    TextStyle wide = style;
    wide.characterSpacing = 10;  // 5 units after each character
    wide.wordSpacing = 40;
    EXPECT_NEAR(widthOf("aa aa", wide), widthOf("aa aa", style) + 5 * 5 + 20, 0.01f);
}

TEST_F(TextLayoutTest, ReportsAndCutsWhatHasNoRoom) {
    const struct {
        const char* text;
        bool wraps;
        TextOverflow overflow;
        const char *shown, *from;  // `from`: the text from the first character that does not fit
    } cases[] = {
        {"one two", true, TextOverflow::Ellipsis, "one/two", ""},
        {"one two six", true, TextOverflow::Overflow, "one/two/six", "six"},
        {"one two six", true, TextOverflow::Truncate, "one/two", "six"},
        {"one two six", true, TextOverflow::Ellipsis, "one/t…", "wo six"},
        {"onetwo", false, TextOverflow::Overflow, "onetwo", "two"},
        {"<b></b>onetwo", false, TextOverflow::Truncate, "one", "two"},
        {"onetwo", false, TextOverflow::Ellipsis, "o…", "netwo"},
    };
    for (const auto& [text, wraps, overflow, expected, from] : cases) {
        const Vec2 box{widthOf("two", {.size = 50}) + 1, 50 + 60};  // two lines high
        EXPECT_EQ(lay(text, {.size = 50, .wraps = wraps, .overflow = overflow}, box), expected);
        const int first = layout.firstOverflowing();
        EXPECT_EQ(first < 0 ? "" : text + layout.characters[first].source, std::string(from)) << text;
    }
}

TEST_F(TextLayoutTest, ShrinksBeforeItWraps) {
    const TextStyle style{.size = 40, .smallestSize = 30};
    const float width = widthOf("Candy mountain", style);
    const struct {
        float width, height, size;
        const char* shown;
    } cases[] = {
        {width * 1.01f, 48, 40, "Candymountain"},
        {width * 0.8f, 48, 32, "Candymountain"},
        {width * 0.7f, 100, 40, "Candy/mountain"},
        {width * 0.7f, 75, 34, "Candy/mountain"},  // two lines take up 2.2 times the text size
        {width * 0.7f, 48, 30, "Candy/mountain"},
        {width * 0.4f, 100, 30, "Candy/mountai/n"},  // a word is broken only if it does not fit at the smallest size
    };
    for (const auto& [width, height, size, expected] : cases) {
        EXPECT_EQ(lay("Candy mountain", style, {width, height}), expected);
        EXPECT_NEAR(layout.size(), size, 0.4f) << width << " x " << height;
    }
}

TEST_F(TextLayoutTest, CapitalsStandInTheMiddleOfTheirBox) {
    TextStyle style{.size = 40, .horizontal = HorizontalAlign::Center, .vertical = VerticalAlign::Middle};
    lay("H", style, {200, 100});
    EXPECT_NEAR(layout.characters[0].box.center().x, 100, 0.5f);
    EXPECT_NEAR(layout.characters[0].box.center().y, 50, 0.1f);

    style.horizontal = HorizontalAlign::Right;
    style.vertical = VerticalAlign::Bottom;
    lay("H", style, {200, 100});
    EXPECT_NEAR(layout.characters[0].box.center().y, 24, 0.1f) << "half a line of 48";
    EXPECT_GT(layout.characters[0].box.right(), 190);
}

TEST_F(TextLayoutTest, RightToLeftTextKeepsItsNumbers) {
    lay("אב 12 גד", {.isRightToLeft = true});
    std::map<float, char32_t> byPlace;
    for (const TextCharacter& character : layout.characters) byPlace[character.place.x] = character.code;
    std::u32string row;
    for (auto [x, code] : byPlace) row += code;
    EXPECT_EQ(row, U"דג 12 בא");
}

TEST_F(TextLayoutTest, AWholeTextTakesTheFontOfOneLanguage) {
    const Font* dosis = fonts.choose(U"", "body").normal;
    const auto usesOnly = [&](const Font* font) {
        return std::ranges::all_of(layout.characters, [&](const auto& each) { return each.font == font; });
    };
    lay("Süße 12");
    EXPECT_TRUE(usesOnly(dosis));
    for (auto [language, text] : {std::pair{"Japanese", "Lv 12 のケーキ"},
                                  {"Korean", "Lv 12 과자"},
                                  {"Chinese_Simplified", "Lv 12 饼干"},
                                  {"Chinese_Traditional", "Lv 12 餅乾"}}) {
        fonts.setLanguage("English");
        lay(text);
        EXPECT_TRUE(usesOnly(layout.characters[0].font)) << "a foreign name: " << text;
        EXPECT_FALSE(usesOnly(dosis)) << text;
        fonts.setLanguage(language);
        lay("Lv 12");
        EXPECT_FALSE(usesOnly(dosis)) << language;
    }

    fonts.setLanguage("Korean");  // the Korean font has an empty glyph for ×
    lay("×2", {.font = "heading"});
    EXPECT_TRUE(layout.characters[0].isVisible);

    // No font in fonts.json has both characters, so only the missing one comes from another font.
    fonts.setLanguage("German");
    lay("ẞ과");
    EXPECT_NE(layout.characters[0].font, layout.characters[1].font);
    EXPECT_TRUE(layout.characters[1].font->has(U'과'));
}

TEST(Fonts, AnotherFontStandsInForAMissingOne) {
    Game game;
    LogRecorder log;
    const ContentFolder content({{"fonts.json", R"({
        "fonts": {
            "Dosis": { "file": "/usr/share/fonts/opentype/dosis/Dosis-Bold.otf" },
            "Lost": { "file": "/usr/share/fonts/lost.otf" },
            "Broken": { "file": "/bin/sh" }
        },
        "languages": { "default": { "body": "Dosis", "title": "Lost" }, "Klingon": { "body": "Broken", "title": "Dosi" } }
    })"}});
    Fonts fonts;
    EXPECT_TRUE(log.has("'Lost' cannot be read from /usr/share/fonts/lost.otf"));
    EXPECT_TRUE(log.has("'Broken'"));
    EXPECT_TRUE(log.has("Klingon: there is no font 'Dosi'"));
    log.text().clear();
    for (const char* language : {"default", "Klingon", "English"}) {
        fonts.setLanguage(language);
        EXPECT_TRUE(fonts.choose(U"abc", "body").normal->has('a'));
        EXPECT_TRUE(fonts.choose(U"abc", "title").normal->has('a'));
    }
    EXPECT_EQ(log.text(), "");
    EXPECT_TRUE(fonts.choose(U"abc", "titel").normal->has('a'));
    EXPECT_TRUE(log.has("There is no text style 'titel'"));
    log.text().clear();
    fonts.choose(U"abc", "titel");
    EXPECT_EQ(log.text(), "") << "said once";
}

TEST(Fonts, TextsDoNotNeedThem) {
    Game game;
    const ContentFolder content({});
    Fonts fonts;
    SpriteLibrary sprites;
    TextLayout layout;
    layout.write("<b>Hello</b> world", {.overflow = TextOverflow::Ellipsis}, fonts, sprites);
    layout.place({10, 10});
    EXPECT_EQ(shown(layout), "…") << "in a font of the desktop";
}
