#include "presentation/assets/AddressableGroupDownloader.h"

#include <gtest/gtest.h>

#include "engine/storage/content_downloader.h"
#include "engine/storage/fake_http.h"
#include "engine/storage/files.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// A content server with two groups, each with one file of 1.5 kB, and a program that has not downloaded them yet.
struct Groups : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{{"groups.json", "{}"}};
    TemporaryFolder server, kept;
    FakeHttp fake;
    HttpClient http{fake};
    ContentDownloader files{http, kept.path()};
    Scope scope{"Root"};

    Groups() {
        EXPECT_TRUE(writeFile(server.path() + "/groups.json", R"({"Character": ["a.json"], "Default": ["b.json"]})"));
        EXPECT_TRUE(writeFile(server.path() + "/a.json", std::string(1500, ' ')));
        EXPECT_TRUE(writeFile(server.path() + "/b.json", std::string(1500, '\n')));
        EXPECT_EQ(std::system(("tools/list-content " + server.path()).c_str()), 0);
        files.server = "file://" + server.path();
        scope.existing(files);
        scope.service<AddressableGroupDownloader>();
    }
    AddressableGroupDownloader& groups() { return scope.get<AddressableGroupDownloader>(); }
    void start() { run(groups().DownloadAddressableGroup()); }
};

TEST_F(Groups, AreBroughtAtTheStartSideBySide) {
    EXPECT_FALSE(groups().AllLoaded()) << "nobody has looked yet";
    files.faults["Default"] = {.step = SimulatedContentFault::Download, .error = "", .delay = 1};
    start();
    game.run(0.5);
    EXPECT_TRUE(groups().HasAddressableGroupLoaded("Character"));
    EXPECT_FALSE(groups().HasAddressableGroupLoaded("Default"));
    EXPECT_FALSE(groups().HasAddressableGroupLoaded("Easter"));
    EXPECT_FALSE(groups().AllLoaded());
    EXPECT_FLOAT_EQ(groups().DownloadProgressTotal(), 0.75f) << "those without files are ready";
    EXPECT_EQ(groups().CurrentActionStates(),
              std::vector<std::string>{"Downloading Assets [Default]: 0B / 2KB - 0.0%"});
    game.run(1);
    EXPECT_TRUE(groups().AllLoaded());
    EXPECT_EQ(groups().DownloadProgressTotal(), 1);
    EXPECT_TRUE(groups().CurrentActionStates().empty());
    std::string problem;
    EXPECT_NE(ContentFiles::find("b", ".json", problem), "") << problem;
}

TEST_F(Groups, OneThatIsWantedBeforeTheStartWaitsForTheLists) {
    const std::string away = server.path() + "/groups.away", list = server.path() + "/groups.json";
    ASSERT_EQ(std::rename(list.c_str(), away.c_str()), 0);
    run(groups().DownloadAddressableGroup("Character"));
    game.run(0.2);
    EXPECT_FALSE(groups().HasAddressableGroupLoaded("Character"));
    ASSERT_EQ(std::rename(away.c_str(), list.c_str()), 0);
    game.run(1);
    EXPECT_TRUE(groups().HasAddressableGroupLoaded("Character"));
    std::string problem;
    EXPECT_NE(ContentFiles::find("a", ".json", problem), "") << problem;
}

TEST_F(Groups, AreTriedAgainUntilTheyCome) {
    for (const auto step :
         {SimulatedContentFault::Locate, SimulatedContentFault::Size, SimulatedContentFault::Download}) {
        files.faults["Character"] = {.step = step, .error = "the server is asleep"};
        start();
        game.run(3);
        EXPECT_FALSE(groups().AllLoaded()) << step;
        EXPECT_TRUE(log.has("group: Character: the server is asleep"));
        files.faults.clear();
        game.run(1);
        EXPECT_TRUE(groups().AllLoaded()) << step;
        EXPECT_FALSE(groups().CanNotAccessAddressables());
        scope.service<AddressableGroupDownloader>();  // start the next case with a new downloader
    }
}

TEST_F(Groups, WithoutASecureConnectionNothingIsTriedAgain) {
    files.faults["Character"] = {.step = SimulatedContentFault::Download,
                                 .error = "Unable to complete SSL connection: it has expired"};
    start();
    game.run(1);
    EXPECT_TRUE(groups().CanNotAccessAddressables());
    EXPECT_TRUE(log.has("Addressables could not be loaded: Unable to complete SSL connection: it has expired\n"));
    files.faults.clear();
    game.run(2);
    EXPECT_FALSE(groups().AllLoaded());
}

TEST_F(Groups, AServerThatIsAwayAtTheStartIsWaitedFor) {
    const std::string away = server.path() + "/groups.away", list = server.path() + "/groups.json";
    ASSERT_EQ(std::rename(list.c_str(), away.c_str()), 0);
    start();
    game.run(2);
    EXPECT_FALSE(groups().AllLoaded());
    ASSERT_EQ(std::rename(away.c_str(), list.c_str()), 0);
    game.run(1);
    EXPECT_TRUE(groups().AllLoaded());
}

TEST_F(Groups, OtherErrorsThatNameSSLAreTriedAgain) {
    files.faults["Character"] = {.step = SimulatedContentFault::Download,
                                 .error = "OpenSSL SSL_read: Connection reset by peer"};
    start();
    game.run(1);
    files.faults.clear();
    game.run(2);
    EXPECT_TRUE(groups().AllLoaded());
}
