/*
 * Checks the components that put translated texts into labels: when they follow a change of
 * language, when they leave a text alone, and how they fade, split or scroll it. The fixture
 * offers a canvas and labels that use the game's own texts. Tests that need certain tables or
 * prefabs put a ContentFolder in place before they spawn anything. Many checks change the language
 * through LocManager, which all labels share, and then read the label again, after a frame where
 * movement or layout matters.
 */
#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "localisation/labels/LocalisedURLOpener.h"
#include "localisation/labels/TextAnimation.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Labels on a canvas, with the texts and fonts of the game.
struct LocLabelTest : testing::Test {
    // The game is declared first, so it exists before the scope and the objects and is destroyed
    // after them.
    Game game;
    Scope scope{"Test"};
    SceneObject* root = new SceneObject(scope, "Canvas");

    LocLabelTest() { root->add<Canvas>(); }

    UILocLabelTextMesh& add(std::string_view text = "") {
        SceneObject& object = root->addChild("Label");
        // The text is set before the localising component is added, so it is a text that this
        // component did not choose.
        object.add<Label>().setText(text);
        object.rectangle()->setSize({400, 60});
        return object.add<UILocLabelTextMesh>();
    }
    static std::string shownBy(UILocLabelTextMesh& label) { return label.TextMesh().text(); }
    std::string alphasOf(UILocLabelTextMesh& label) {
        std::string alphas;
        // Writes the opacity of each character as a digit from 0 to 5, rounded to the nearest: 255
        // gives (255 + 25) / 51 = 5, 128 gives 3 and 25 gives 0. This makes a whole line
        // comparable as one string.
        for (const TextCharacter& character : label.TextMesh().layout().characters)
            alphas += char('0' + (character.colors[0].a + 25) / 51);
        return alphas;
    }
};

TEST_F(LocLabelTest, FollowsTheLanguage) {
    UILocLabelTextMesh &level = add(), &hidden = add(), &direct = add(), &written = add("by the player");
    level.Set({LocID("Level_dbcfgqk"), {"7"}});
    // Inactive objects must follow the language too, or they would show the old one when they
    // appear.
    hidden.object().setActive(false);
    hidden.Set(LocID("Settings_Music"));
    direct.Set(LocID("Settings_Music"));
    // A direct text replaces the key that was set before, so the change of language below must not
    // bring "Musik" back.
    direct.SetTextDirectly("2.5K");
    EXPECT_EQ(shownBy(level), "Level 7");

    LocManager::SetLanguage(LocLanguages::German);
    EXPECT_EQ(shownBy(level), "Stufe 7");
    EXPECT_EQ(shownBy(hidden), "Musik");
    EXPECT_EQ(shownBy(direct), "2.5K");
    EXPECT_EQ(shownBy(written), "by the player");

    // A substitute may itself be a key. It is then translated like the text around it, here to
    // "Selten".
    level.SetSubstituteStrings({LocID("Rarity_Rare")});
    EXPECT_EQ(shownBy(level), "Stufe Selten");
    direct.Set(LocID("Settings_Music"));
    EXPECT_EQ(shownBy(direct), "Musik") << "also after something else was shown";
}

TEST_F(LocLabelTest, BelongsToWhoeverSpokeLast) {
    UILocLabelTextMesh& label = add();
    label.Set(LocID("Settings_Music"));
    // Writes to the label without telling the localising component, which has to notice that the
    // text is no longer its own.
    label.TextMesh().setText("12");
    LocManager::SetLanguage(LocLanguages::German);
    EXPECT_EQ(shownBy(label), "12");
    label.Set(LocID("Settings_Music"));
    EXPECT_EQ(shownBy(label), "Musik");
}

TEST_F(LocLabelTest, OneBadTextLeavesTheOthersAlone) {
    UILocLabelTextMesh &unknown = add("old"), &broken = add(), &good = add();
    LogRecorder log;
    unknown.Set(LocID("There is no such text"));
    // The value opens a tag that it never closes. The text is shown as it is, with a message in
    // the log, and the labels after it still get their texts.
    broken.Set({LocID("Level_dbcfgqk"), {"{shake:3"}});
    good.Set(LocID("Settings_Music"));
    EXPECT_EQ(shownBy(unknown), "");
    EXPECT_TRUE(log.has("Bad Loc Hash ID."));
    // Forgets the messages so far, so that the check below can only find one that the change of
    // language caused.
    log.text().clear();
    LocManager::SetLanguage(LocLanguages::French);
    EXPECT_EQ(shownBy(broken), "Niveau {shake:3");
    EXPECT_TRUE(log.has("May not have successfully replaced all text tags in text: Niveau {shake:3"));
    EXPECT_EQ(shownBy(good), "Musique");
}

TEST_F(LocLabelTest, FadesInCharacterByCharacter) {
    UILocLabelTextMesh& label = add("abcdefghijk");
    auto& animation = label.object().add<TextAnimation>();
    animation.FadeIn();
    game.frame(0.11);  // enough for 5 of the 11 characters, at 50 characters per second
    EXPECT_EQ(alphasOf(label), "55555000000");
    // The new text comes in the middle of the fade. The five characters that were already visible
    // do not carry over; only the first of the new three shows.
    label.SetTextDirectly("abc");
    game.frame(0.01);
    EXPECT_EQ(alphasOf(label), "500") << "a new text begins anew";
    // Three characters at 50 per second need 0.06 seconds, so the fade is over by then.
    game.run(0.1);
    EXPECT_FALSE(animation.IsFadingIn());
    EXPECT_EQ(alphasOf(label), "555");

    // An empty text has no character whose appearance could end the fade, so the end needs its own
    // check.
    label.SetTextDirectly("");
    animation.FadeIn();
    game.frame(0.01);
    EXPECT_FALSE(animation.IsFadingIn()) << "nothing is shown at once";
}

TEST_F(LocLabelTest, FadesInEachTimeItComesIntoSight) {
    const ContentFolder content{
        {"fonts.json", "{}"},
        {"localisation/TextMeshEffects.json", R"({"type": "TextMeshEffectSet"})"},
        {"Line.json", R"({"components": {"Label": {"text": "abcdefghijk"}, "TextAnimation": {"_fadeInText": true}}})"}};
    SceneObject& line = spawn("Line", scope, root);
    for (int time = 1; time <= 2; ++time) {
        game.frame(0.01);
        EXPECT_TRUE(line.get<TextAnimation>()->IsFadingIn()) << time;
        // The 11 characters need 0.22 seconds, well within this second.
        game.run(1);
        EXPECT_FALSE(line.get<TextAnimation>()->IsFadingIn()) << time;
        // Switching the object off and on is what the second round needs to see the fade start
        // again by itself.
        line.setActive(false);
        line.setActive(true);
    }
}

TEST_F(LocLabelTest, SaysHowToShowALongTextInTwoSteps) {
    UILocLabelTextMesh& label = add("one");
    EXPECT_EQ(label.GetCulledTextResolutionChart().SuggestedTextToDisplayNextRound, "");
    label.SetTextDirectly("one two three four five six seven eight nine ten eleven twelve thirteen");
    const CulledTextResolutionChart chart = label.GetCulledTextResolutionChart();
    // One space joins the two parts to the whole text, so the split lies at a space and loses no
    // word.
    EXPECT_EQ(chart.SuggestedTextToDisplayThisRound + " " + chart.SuggestedTextToDisplayNextRound, shownBy(label));
    EXPECT_TRUE(chart.TextThatWasDisplayed.starts_with(chart.SuggestedTextToDisplayThisRound));
    // An empty first part would pass the check with starts_with(), so it is excluded here.
    EXPECT_NE(chart.SuggestedTextToDisplayThisRound, "");
}

TEST_F(LocLabelTest, ScrollsWhereALanguageNeedsIt) {
    const ContentFolder content{
        {"Long.json", R"({"components": {
            "Rectangle": {"size": [100, 40], "position": [30, 5]},
            "Label": {"key": "Words"},
            "UILocLabelTextMesh": {"_autoScrollSettings": [{"Language": "German", "ScrollSpeed": 50}]}
        }})"},
        {"fonts.json", "{}"},
        {"settings/localisation/LocManagerSettings.json",
         R"({"type": "LocManagerSettings", "LocTables": ["localisation/Words"]})"},
        {"localisation/Words.csv", "Key\tEnglish\tGerman\nWords\tShort\tEin sehr langes Wort\nBrief\tIt\tEs\n"}};
    SceneObject& text = spawn("Long", scope, root);
    const Vec3 place = text.position();
    // Converts from canvas units, in which sizes and speeds are given, to the units of position().
    const float unit = root->get<Canvas>()->unit();
    game.frame(0.1);
    EXPECT_EQ(text.parent(), root);

    LocManager::SetLanguage(LocLanguages::German);
    game.frame(0.1);
    EXPECT_EQ(text.get<Label>()->text(), "Ein sehr langes Wort");
    // A text that scrolls sits below another parent than the canvas. The checks use this to tell
    // whether it scrolls.
    EXPECT_NE(text.parent(), root);
    // At 50 units per second, a frame of 0.1 seconds moves the text 5 units to the left.
    EXPECT_NEAR(text.position().x, place.x - 5 * unit, 0.01f);
    EXPECT_NEAR(text.position().y, place.y, 0.01f);
    // Covers 1.3 times the width of the text. By then it has left on one side and is on its way in
    // from the other, to the right of its first place.
    const float way = text.get<Label>()->preferredSize().x * 1.3f;
    game.run(way / 50);
    EXPECT_GT(text.position().x, place.x) << "it comes back from the other side";
    // The German text for this key is just "Es", which fits. The setting for the language alone
    // does not make a text scroll.
    text.get<UILocLabelTextMesh>()->Set(LocID("Brief"));
    game.frame(0.1);
    EXPECT_EQ(text.parent(), root) << "there is room for this one";
    text.get<UILocLabelTextMesh>()->Set(LocID("Words"));
    game.frame(0.1);
    EXPECT_NE(text.parent(), root);

    LocManager::SetLanguage(LocLanguages::English);
    game.frame(0.1);
    EXPECT_EQ(text.parent(), root);
    // The position must be exactly the old one, and no helper object may remain on the canvas,
    // however often the scrolling began and ended.
    EXPECT_EQ(text.position(), place);
    EXPECT_EQ(root->children().size(), 1u);
}

TEST_F(LocLabelTest, AnAddressMayDependOnTheLanguage) {
    const ContentFolder content{
        {"Link.json",
         R"({"components": {"LocalisedURLOpener": {"_assignedLocHashId": "Page", "_fallbackUrlToOpen": "ftp://other"}}})"},
        {"fonts.json", "{}"},
        {"settings/localisation/LocManagerSettings.json",
         R"({"type": "LocManagerSettings", "LocTables": ["localisation/Words"]})"},
        {"localisation/Words.csv", "Key\tEnglish\tGerman\tFrench\nPage\tftp://english\tftp://german\n"}};
    auto& link = *spawn("Link", scope, root).get<LocalisedURLOpener>();
    for (const auto& [language, address] :
         {std::pair(LocLanguages::English, "ftp://english"), std::pair(LocLanguages::German, "ftp://german"),
          std::pair(LocLanguages::French, "ftp://other")}) {
        LocManager::SetLanguage(language);
        // A new recorder in each round keeps the address logged in an earlier round from
        // satisfying the check.
        LogRecorder log;
        link.OpenURL();  // does not open the link, but logs it
        EXPECT_TRUE(log.has(format("'{}' is not opened", address))) << log.text();
    }
}
