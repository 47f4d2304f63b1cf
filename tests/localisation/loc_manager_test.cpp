#include "localisation/LocManager.h"

#include <gtest/gtest.h>

#include "support/content_folder.h"
#include "support/log_recorder.h"

static constexpr const char* settings =
    R"({"type": "LocManagerSettings", "LocTables": ["localisation/Words", "localisation/More"]})";
static constexpr const char* words =
    "Key\tEnglish\tBrazilian_Portuguese\tChinese_Simplified\tChinese_Traditional\tFrench\tGerman\tItalian\tJapanese"
    "\tKorean\tSpanish\n"
    "Gold\tGold\tOuro\t金\t金\tOr\tGold\tOro\t金\t금\tOro\n"
    "Count\t[0] of [1]\t[0] de [1]\t\t\t[0] sur [1]\t[0] von [1]\t[0] su [1]\t\t\t[0] de [1]\n"
    "First\t[0]\t\t\t\t\t\t\t\t\t\n"
    "Double\tGet {0}double{/} {1}[0]{/}\t\t\t\t\t\t\t\t\t\n";

struct LocManagerTest : testing::Test {
    Game game;
    ContentFolder content{{"settings/localisation/LocManagerSettings.json", settings},
                          {"localisation/Words.csv", words},
                          {"fonts.json", "{}"}};
};

TEST_F(LocManagerTest, FillsTextsIn) {
    LocSubstring nested(LocID("First"));
    nested.locSubstringsForLocId = {LocID("Gold")};
    const struct {
        LocStruct request;
        const char* text;
    } cases[] = {
        {LocID(), ""},
        {LocID("Gold"), "Gold"},
        {LocID("Count"), "[0] of [1]"},
        {{LocID("Count"), {"5", "10"}}, "5 of 10"},
        {{LocID("Count"), {LocID("Gold"), "10"}}, "Gold of 10"},
        {{LocID("Count"), {"", "10"}}, "[0] of 10"},
        {{LocID("First"), {"x[1]", "y"}}, "xy"},
        {{LocID("Count"), {"[0]!", "10"}}, "[0]! of 10"},  // a player's name may look like a placeholder
        {{LocID("First"), {nested}}, "Gold"},
        {{LocID("Double"), {"gold"}}, "Get {0}double{/} {1}gold{/}"},
        {{LocID("Double"), {"gold"}, {{1, 0.5f, 0, 1}, {2, -1, 0, 0.001f}}},
         "Get <color=#FF8000FF>double</color> <color=#FF000001>gold</color>"},
    };
    for (const auto& [request, text] : cases) EXPECT_EQ(LocManager::GetTextViaLocHashID(request), text);
}

TEST_F(LocManagerTest, SaysWhatIsMissing) {
    LogRecorder log;
    std::string text;
    EXPECT_EQ(LocManager::TryGetTextViaLocHashID(LocID("Silver"), text), LocStatus::BadLocHashId);
    EXPECT_EQ(text.find("Bad Loc Hash ID."), 0u);
    EXPECT_EQ(LocManager::TryGetTextViaLocHashID(LocID("First"), text, LocLanguages::French),
              LocStatus::NoTextFoundForLanguage);
    EXPECT_NE(text.find("[French]"), text.npos);
    EXPECT_EQ(LocManager::GetTextViaLocHashID({LocID("Count"), {"1", "2"}}, LocLanguages::Korean), "1 of 2")
        << "English is better than nothing";
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Silver")), "");
    EXPECT_TRUE(log.has("Bad Loc Hash ID."));
}

TEST_F(LocManagerTest, KeepsItsTablesUntilThereAreNewOnes) {
    ASSERT_EQ(LocManager::GetTextViaLocHashID(LocID("Gold")), "Gold");
    const auto download = [](const std::string& name, const std::string& text) {
        const std::string path = ContentFiles::folder() + "/downloaded";
        std::ofstream(path) << text;
        ContentFiles::addDownloaded("localisation/" + name, path);
        LocManager::ReadTables();
    };
    download("Words.csv", "");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Gold")), "Gold");
    download("Words.csv", "Key\tEnglish\nSilver\tSilver\nGold\tShiny gold\n");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Gold")), "Shiny gold");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Count")), "") << "another table's line";
}

TEST_F(LocManagerTest, SpeaksTheLanguageThatWasSet) {
    LocManager::SetLanguage(LocLanguages::French);
    EXPECT_EQ(LocManager::CurrentLanguageCultureID(), "fr");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Gold")), "Or");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Gold"), LocLanguages::Korean), "금");
}

TEST(LocManager, CanStayEnglish) {
    Game game;
    const ContentFolder content{{"settings/localisation/LocManagerSettings.json",
                                 R"({"type": "LocManagerSettings", "EnglishOnly": "EnglishOnlyDuringLiveRelease"})"}};
    LocManager::SetLanguage(LocLanguages::French);
    EXPECT_EQ(LocManager::CurrentLanguage(), LocLanguages::English);
}
