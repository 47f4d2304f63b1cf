#include <filesystem>

#include "backend/client/BackendEvents.h"
#include "backend/cloud_game.h"
#include "core/save/data/AccountData.h"

struct BackendStarts : testing::Test {
    TemporaryFolder data;
    LogRecorder log;
};

TEST_F(BackendStarts, FindThePlayerAgain) {
    std::string player;
    for (const bool first : {true, false}) {
        CloudGame game(data);
        game.wait(game.service().WaitForInitialized());
        EXPECT_EQ(ServerService::User().IsNewUser(), first);
        const std::string id = ServerService::User().UserData.UserMasterId;
        EXPECT_EQ(id, first ? id : player);
        player = id;
        game.game.run(1);
        EXPECT_EQ(game.stored().at("LocalDeviceData"), R"({"VersionUsed":"1.7.0"})");
        std::filesystem::remove(data.path() + "/preferences.json");  // players may delete this file
    }
}

TEST_F(BackendStarts, TryFourTimesAtOnceAndThenNowAndAgain) {
    struct Case {
        const char* what;
        int failures;
        const char* operation;
        bool starts, unknownError;
    };
    for (const Case& each : {Case{"the third attempt works", 2, "Login", true, false},
                             {"no login", 4, "Login", false, false},
                             {"a refused question", 4, "GetCatalogItems", false, false},
                             {"a broken connection", -4, "GetCatalogItems", false, true}}) {
        CloudGame game(data);
        for (int i = each.failures; i > 0; --i) game.backend().FailNext(each.operation, {});
        for (int i = each.failures; i < 0; ++i) game.backend().DropNext(each.operation);
        game.game.run(4);
        EXPECT_EQ(game.service().IsInitialized, each.starts) << each.what;
        EXPECT_EQ(game.service().UnknownErrorPoppedUp, each.unknownError) << each.what;
        game.game.run(20);
        EXPECT_TRUE(game.service().IsInitialized) << each.what;
        SaveData save;
        save.PlayerAccountData = Saved<AccountData>(new AccountData);
        EXPECT_TRUE(game.sync(save)) << "the first attempts leave nothing behind";
    }
}

TEST_F(BackendStarts, NeedTheNetwork) {
    BackendGame game(data);
    game.scope.get<NetworkCheck>().Reachable = false;
    game.scope.eager<TollmarkPlayfabService, IBackendSessionInfo>();
    game.scope.build();
    game.game.run(10);
    EXPECT_FALSE(game.scope.get<TollmarkPlayfabService>().IsInitialized);
    EXPECT_FALSE(ServerService::HasUser());
}

TEST_F(BackendStarts, GiveTheServersTime) {
    CloudGame game(data);
    game.backend().SecondsAhead = 1000;
    game.backend().DropNext("GetTime");
    game.backend().DropNext("GetTime");
    Task<int64_t> ticks = game.service().GetServerTimeTicks();
    game.wait(game.service().WaitForInitialized());
    EXPECT_TRUE(game.wait(game.service().DownloadServerTime()));
    EXPECT_NEAR(double(game.wait(std::move(ticks)) - game.now().Ticks()), 1000e7, 5e6);
}

// The title's secret key must not appear in the log or in any file.
TEST_F(BackendStarts, KeepTheSecretKeyOut) {
    std::string all;
    const std::string secret = "THESECRETKEYOFTHETITLE";
    setenv("TOLLMARK_BACKEND_SECRET_KEY", secret.c_str(), 1);
    const LogListener listener([&](const LogEntry& entry) { all += entry.text; });
    {
        CloudGame game(data);
        game.game.run(3);
        EXPECT_TRUE(game.service().IsInitialized);
    }
    unsetenv("TOLLMARK_BACKEND_SECRET_KEY");
    for (const auto& file : std::filesystem::recursive_directory_iterator(data.path())) {
        if (file.is_regular_file()) all += *readFile(file.path());
    }
    EXPECT_FALSE(all.empty());
    EXPECT_EQ(all.find(secret), all.npos);
}
