#include "localisation/labels/TextEffect.h"

#include <gtest/gtest.h>

#include "localisation/labels/TextMeshEffect.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct TextEffectTest : testing::Test {
    Game game;
    ContentFolder content{{"localisation/TextMeshEffects.json", R"({"type": "TextMeshEffectSet", "Effects": [
        {"type": "ShakeTextMeshEffect", "code": "shake", "bold": true, "shakeAmplitude": 4, "shakeFrequency": 3},
        {"type": "TextMeshEffect", "code": "c", "colour": "#ff0000"},
        {"type": "TextMeshEffect", "code": "both", "bold": true, "italic": true},
        {"type": "TextSizeMeshEffect", "code": "big", "textScale": 2}
    ]})"}};
    std::vector<TextEffect> effects;
};

TEST_F(TextEffectTest, TagsBecomeRanges) {
    const struct {
        const char *text, *result, *ranges;
        bool isLogged = false;
    } cases[] = {
        {"Go {shake}now{/shake}!", "Go <b>now</b>!", "shake 3-9 "},
        {"{SHAKE}x{/shake}", "<b>x</b>", "shake 0-4 "},
        {"{both}x{/both}", "<b><i>x</b></i>", "both 0-7 "},
        {"{c}a{/c} {c}b{/c}", "a b", "c 0-1 c 2-3 "},
        {"{c}a{c}b{/c}c{/c}", "abc", "c 0-3 c 1-2 "},
        {"{c}a{big}b{/c}c{/big}", "abc", "c 0-2 big 1-3 "},
        {"{c:5}ä{/c}", "ä", "c 0-2 "},
        {"{c}<color=#FF0000FF>x</color>{/c}", "<color=#FF0000FF>x</color>", "c 0-26 "},
        {"Level {3}", "Level {3}", "", true},
        {"{c}a", "{c}a", "", true},
        {"a{/c}", "a{/c}", "", true},
        {"{c:a", "{c:a", "", true},
        {"{", "{", "", true},
        {"{}{/}", "{}{/}", "", true},
    };
    for (const auto& [text, result, ranges, isLogged] : cases) {
        SCOPED_TRACE(text);
        LogRecorder log;
        EXPECT_EQ(ParseTextEffects(text, effects), result);
        std::string found;
        for (const TextEffect& effect : effects)
            found += format("{} {}-{} ", effect.Effect->code, effect.Start, effect.End);
        EXPECT_EQ(found, ranges);
        EXPECT_EQ(log.has("May not have successfully replaced all text tags"), isLogged);
    }
}

TEST_F(TextEffectTest, EffectsStartFromWhereCharactersRest) {
    std::vector<TextCharacter> characters(2);
    characters[0].box = {0, 0, 10, 10};
    characters[1].box = {10, 0, 10, 10};
    for (TextCharacter& character : characters) character.colors[0].a = 128;
    const auto apply = [&](const char* text) {
        ParseTextEffects(text, effects);
        for (int i = 0; i < 3; ++i) effects[0].Effect->ApplyEffect(characters);
    };
    apply("{c}ab{/c}");
    EXPECT_EQ(characters[0].colors[0], Color8(255, 0, 0, 128)) << "it stays as transparent as it was";
    apply("{big}ab{/big}");
    EXPECT_EQ(characters[0].corners[0], (Vec2{-10, -5}));
    EXPECT_EQ(characters[1].corners[2], (Vec2{30, 15}));
    game.run(0.4);
    apply("{shake}ab{/shake}");
    EXPECT_NE(characters[0].corners[0], (Vec2{0, 0}));
    EXPECT_LE(length(characters[0].corners[0]), 6);
}
