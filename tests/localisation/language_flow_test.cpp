#include <gtest/gtest.h>

#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/text/fonts.h"
#include "hud/api/HudPanelIds.h"
#include "localisation/LocManager.h"
#include "support/driver.h"

TEST(LanguageOfAGame, BringsItsFontsStaysAndFallsBackToEnglish) {
    Driver game({.language = "English",
                 .content = {{"localisation/late.csv", "Key\tEnglish\tGerman\nLate_Word\tToffee\tKaramell\n"}},
                 .startsByHand = true});
    game.expectError("Defaulting to English");  // the new table lacks eight of the ten languages
    game.start();
    const auto fontOfDigits = [] { return Screen::current().fonts().choose(U"1", "heading").normal; };
    const Font* latin = fontOfDigits();
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Button/Text"), "Hire");

    LocManager::SetLanguage(LocLanguages::Chinese_Simplified);
    EXPECT_NE(fontOfDigits(), latin);
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Level/Amount"), "1级");  // without a restart
    game.restart();
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Button/Text"), "招募");
    EXPECT_EQ(LocManager::GetTextViaLocHashID(LocID("Late_Word")), "Toffee");
}
