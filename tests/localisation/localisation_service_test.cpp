#include "localisation/LocalisationService.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/error.h"
#include "engine/canvas/texts.h"
#include "engine/platform/options.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/fake_http.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "localisation/LocManager.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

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

    // LocalisationService, with everything that it depends on.
    struct Program {
        Game game;
        Preferences preferences;
        FakeHttp fake;
        HttpClient http{fake};
        ContentDownloader downloader;
        Scope scope{"Program"};

        Program(const std::string& folder, ProgramOptions& options)
            : preferences(folder + "/preferences.json"), downloader(http, folder + "/content") {
            scope.existing(options);
            scope.existing(preferences);
            scope.existing(downloader);
            scope.service<AddressableGroupDownloader>();
            scope.eager<LocalisationService>();
        }
    };

    // Simulates one start of the program, and returns its language. If `chosen` is not negative, the player then
    // selects that language.
    LocLanguages play(int chosen = -1) {
        Program program(folder.path(), options);
        program.scope.build();
        const LocLanguages language = LocManager::CurrentLanguage();
        if (chosen >= 0) {
            LocManager::SetLanguage(LocLanguages(chosen));
            EXPECT_EQ(stored(), chosen) << "before anything can kill the program";
        }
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
    for (const char* name : {"japanese", "ja", "ja_JP.UTF-8"}) {
        options.language = name;
        EXPECT_EQ(play(), LocLanguages::Japanese) << name;
    }
    options.language = "Klingon";
    EXPECT_THROW(play(), Error) << "or who asked for it would take another one for it";
}

TEST_F(LocalisationServiceTest, TakesAnUnknownNumberForNoChoice) {
    for (const int damaged : {-1, 10, 1000000}) {
        Preferences(folder.path() + "/preferences.json").setInt("CurrentLanguage", damaged);
        EXPECT_EQ(play(), LocLanguages::French);
        EXPECT_EQ(stored(), int(LocLanguages::French));
    }
}

TEST_F(LocalisationServiceTest, TakesOverTheTextsOfAServer) {
    Program program(folder.path(), options);
    const ContentFolder content{{"groups.json", "{}"},
                                {"fonts.json", "{}"},
                                {"settings/localisation/LocManagerSettings.json",
                                 R"({"type": "LocManagerSettings", "LocTables": ["localisation/Words"]})"},
                                {"localisation/Words.csv", "Key\tEnglish\nGold\tGold\n"}};
    const TemporaryFolder server;
    ASSERT_TRUE(makeFolder(server.path() + "/localisation"));
    ASSERT_TRUE(writeFile(server.path() + "/localisation/Words.csv", "Key\tEnglish\nGold\tShiny gold\n"));
    ASSERT_TRUE(writeFile(server.path() + "/groups.json", R"({"Default": ["localisation/"]})"));
    ASSERT_EQ(std::system(("tools/list-content " + server.path()).c_str()), 0);
    program.downloader.server = "file://" + server.path();
    program.scope.build();
    EXPECT_EQ(Texts::current()("Gold"), "Gold");

    run(program.scope.get<AddressableGroupDownloader>().DownloadAddressableGroup());
    program.game.run(1);
    EXPECT_EQ(Texts::current()("Gold"), "Shiny gold");
}
