#include "localisation/LocTable.h"

#include <gtest/gtest.h>

#include "support/log_recorder.h"

static std::string Get(const LocTable& table, const char* key, LocLanguages language = LocLanguages::English) {
    return table.Get(LocID(key), language);
}

TEST(LocTable, FindsTextsByKeyAndLanguage) {
    for (const std::string_view end : {"\n", "\r\n"}) {
        std::string text;
        for (const char* line : {"Key\tEnglish\tGERMAN\tFrench", "Hello\tHello\tHallo\tSalut", "", " \t",
                                 "Bye\tSee\\nyou\tTschüss", "Hello\tHello!\tHallo!\tSalut !", "Empty\t\tLeer"}) {
            (text += line) += end;
        }
        LogRecorder log;
        const LocTable table("Test", text);
        EXPECT_EQ(Get(table, "Bye"), "See\nyou");
        EXPECT_EQ(Get(table, "Bye", LocLanguages::German), "Tschüss") << "an empty line before it changes nothing";
        EXPECT_EQ(Get(table, "Bye", LocLanguages::French), "") << "its line ends before";
        EXPECT_EQ(Get(table, "Hello", LocLanguages::French), "Salut !") << "the last of two counts";
        EXPECT_EQ(Get(table, "Empty"), "");
        EXPECT_EQ(Get(table, "Nothing"), "");
        EXPECT_EQ(Get(table, "Hello", LocLanguages::Korean), "Hello!");
        EXPECT_TRUE(log.has("Could not find \"Korean\" in the Localisation Strings file"));
        EXPECT_FALSE(log.has("Incorrect number of columns"));
    }
}

TEST(LocTable, NamesShortLines) {
    std::string text = "Key";
    for (int i = 0; i < LocLanguagesCount; ++i) text += "\t" + enumName(LocLanguages(i));
    LogRecorder log;
    const LocTable table("Test", text + "\n\nHello\tHello\tOlá");
    EXPECT_EQ(log.text().substr(0, log.text().find('\n')),
              "Error parsing 'Test.csv' line 2: Incorrect number of columns (has 2, expected 10)");
    EXPECT_EQ(Get(table, "Hello", LocLanguages::Brazilian_Portuguese), "Olá");
}

TEST(LocTable, SurvivesAnything) {
    for (const char* text : {"", "\n", "\t", "Key", "\n\n\n", "Key\tEnglish\nA"}) {
        EXPECT_EQ(Get(LocTable("Test", text), "A"), "") << text;
    }
}
