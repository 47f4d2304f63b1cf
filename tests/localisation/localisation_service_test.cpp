#include "localisation/LocalisationService.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "localisation/LocManager.h"
#include "log_recorder.h"

TEST(LocLanguages, FollowTheDevice) {
    const struct {
        const char* locale;
        LocLanguages language;
    } cases[] = {
        {"de_AT.UTF-8", LocLanguages::German},
        {"pt_PT", LocLanguages::Brazilian_Portuguese},
        {"zh_HK.UTF-8", LocLanguages::Chinese_Traditional},
        {"zh_CN", LocLanguages::Chinese_Simplified},
        {"zh", LocLanguages::English},
        {"es@euro", LocLanguages::Spanish},
        {"est", LocLanguages::English},
        {"ru_RU.UTF-8", LocLanguages::English},
        {"C", LocLanguages::English},
        {"", LocLanguages::English},
    };
    for (const auto& [locale, language] : cases) EXPECT_EQ(LanguageOfLocale(locale), language) << locale;
}

struct LocalisationServiceTest : testing::Test {
    TemporaryFolder folder;
    ProgramOptions options;

    LocalisationServiceTest() { setenv("LC_ALL", "fr_FR.UTF-8", 1); }
    ~LocalisationServiceTest() override { unsetenv("LC_ALL"); }

    // One start of the program; the player may choose a language in it.
    LocLanguages play(int chosen = -1) {
        Game game;
        Preferences preferences(folder.path() + "/preferences.json");
        Scope scope("Program");
        scope.existing(options);
        scope.existing(preferences);
        scope.eager<LocalisationService>();
        scope.build();
        const LocLanguages language = LocManager::CurrentLanguage();
        if (chosen >= 0) LocManager::SetLanguage(LocLanguages(chosen));
        return language;
    }
    int stored() const { return Preferences(folder.path() + "/preferences.json").getInt("CurrentLanguage", -1); }
};

TEST_F(LocalisationServiceTest, RemembersWhatThePlayerChose) {
    EXPECT_EQ(play(), LocLanguages::French);
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    EXPECT_EQ(play(int(LocLanguages::Korean)), LocLanguages::French);
    EXPECT_EQ(play(), LocLanguages::Korean);

    options.language = "Italian";
    EXPECT_EQ(play(), LocLanguages::Italian);
    EXPECT_EQ(stored(), int(LocLanguages::Korean)) << "an option is for this time only";
    options.language = "Klingon";
    LogRecorder log;
    EXPECT_EQ(play(), LocLanguages::Korean);
    EXPECT_TRUE(log.has("There is no language 'Klingon'"));
}

TEST_F(LocalisationServiceTest, TakesAnUnknownNumberForNoChoice) {
    for (const int damaged : {-1, 10, 1000000}) {
        Preferences(folder.path() + "/preferences.json").setInt("CurrentLanguage", damaged);
        EXPECT_EQ(play(), LocLanguages::French);
        EXPECT_EQ(stored(), int(LocLanguages::French));
    }
}
