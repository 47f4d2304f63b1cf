#include "outside/LocalBackend.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "outside/database/BackendStore.h"
#include "outside/outside_game.h"
#include "support/log_recorder.h"

struct LocalBackends : testing::Test {
    TemporaryFolder data;
    LoginRequest request{
        .Identity = "a device",
        .CreateAccount = true,
        .InfoRequestParameters = {.GetTitleData = true, .GetUserData = true, .GetUserInventory = true}};

    void writeData(const char* file, const char* text) {
        ASSERT_TRUE(makeFolder(data.path() + "/backend"));
        std::ofstream(data.path() + "/backend/" + file) << text;
    }
};

TEST_F(LocalBackends, KnowPlayersAgain) {
    std::string player;
    {
        OutsideGame first(data);
        const auto login = first.wait(first.backend().Login(request));
        EXPECT_TRUE(login.Result.NewlyCreated);
        player = login.Result.PlayFabId;
        EXPECT_FALSE(first.wait(first.backend().UpdateUserData({{"A", "1"}, {"B", "\"ä😀\""}})).Error);
    }
    OutsideGame second(data);
    request.InfoRequestParameters.UserDataKeys = {"B", "C"};
    const auto login = second.wait(second.backend().Login(request));
    EXPECT_FALSE(login.Result.NewlyCreated);
    EXPECT_EQ(login.Result.PlayFabId, player);
    EXPECT_EQ(login.Result.InfoResultPayload.UserData, (TextMap{{"B", "\"ä😀\""}}));

    second.backend().Configure({.TitleId = "another game"});
    EXPECT_NE(second.wait(second.backend().Login(request)).Result.PlayFabId, player);
    request.CreateAccount = false;
    request.Identity = "another device";
    EXPECT_EQ(second.wait(second.backend().Login(request)).Error->Code, BackendErrorCodes::AccountNotFound);
}

TEST_F(LocalBackends, AnswerLaterAndMisbehaveWhenTold) {
    OutsideGame game(data);
    LocalBackend& backend = game.backend();
    EXPECT_EQ(game.wait(backend.UpdateUserData({{"A", "1"}})).Error->Code, BackendErrorCodes::InvalidParams)
        << "nobody is logged in";
    game.wait(backend.Login(request));

    EXPECT_TRUE(backend.GetTime().running());
    EXPECT_TRUE(backend.UpdateUserData({}).running());
    backend.FailNext("UpdateUserData", {BackendErrorCodes::ServiceUnavailable, "closed"});
    backend.DropNext("UpdateUserData");
    EXPECT_FALSE(game.wait(backend.GetTime()).Error) << "another operation";
    EXPECT_EQ(game.wait(backend.UpdateUserData({{"A", "1"}})).Error->Message, "closed");
    EXPECT_THROW(game.wait(backend.UpdateUserData({{"A", "1"}})), ConnectionError);
    EXPECT_FALSE(game.wait(backend.UpdateUserData({{"A", "1"}})).Error);

    backend.Delay = 2;
    const Task<Answer<int64_t>> time = backend.GetTime();
    game.game.run(1.9);
    EXPECT_TRUE(time.running());
    game.game.run(0.2);
    EXPECT_TRUE(time.done());
}

TEST_F(LocalBackends, LetFramesPassWhileTheDiskIsSlow) {
    OutsideGame game(data, true);
    Task<Answer<LoginResult>> login = game.backend().Login(request);
    while (login.running()) {
        game.game.frame(0.001);
        usleep(1000);
    }
    EXPECT_FALSE(login.result().Error);
    run(game.backend().UpdateUserData({{"A", "1"}}));  // nobody awaits this call
    game.game.frame(0.001);
}

TEST_F(LocalBackends, CarryOutOrdersOnce) {
    writeData("orders.json", R"({"TitleData": {"FeatureLocks": {"Shop": true}}, "PlayerData": {"Gift": {"G": 1}},
                             "VirtualCurrency": {"GE": 20}, "Inventory": [{"ItemId": "gems", "RemainingUses": 2}]})");
    for (const char* gift : {R"({"G":1})", "{}"}) {
        OutsideGame game(data);
        const auto login = game.wait(game.backend().Login(request)).Result;
        EXPECT_EQ(login.InfoResultPayload.UserData.at("Gift"), gift);
        EXPECT_EQ(login.InfoResultPayload.TitleData.at("FeatureLocks"), R"({"Shop":true})");
        EXPECT_EQ(login.InfoResultPayload.Inventory.VirtualCurrency.at("GE"), 20);
        ASSERT_EQ(login.InfoResultPayload.Inventory.Inventory.size(), 1u);
        game.wait(game.backend().UpdateUserData({{"Gift", "{}"}}));
    }
    OutsideGame game(data);
    game.wait(game.backend().Login(request));
    const std::string item = game.wait(game.backend().GetUserInventory()).Result.Inventory.at(0).ItemInstanceId;
    struct Case {
        int count;
        bool works;
    };
    for (const Case& each : {Case{3, false}, {-1, false}, {1, true}, {1, true}, {1, false}}) {
        EXPECT_EQ(!game.wait(game.backend().ConsumeItem(item, each.count)).Error, each.works) << each.count;
    }
    LogRecorder log;
    writeData("orders.json", "{oops");
    EXPECT_EQ(game.wait(game.backend().GetTitleData()).Result.at("FeatureLocks"), R"({"Shop":true})") << "as before";
    EXPECT_TRUE(log.has("orders.json"));
}

TEST_F(LocalBackends, KeepAFileUntilTheNextOneHasArrived) {
    OutsideGame game(data);
    LocalBackend& backend = game.backend();
    game.wait(backend.Login(request));
    const auto begin = [&] { return game.wait(backend.InitiateFileUploads({"save"})).Result.at("save"); };
    game.wait(backend.PutFile(begin(), "old"));
    EXPECT_FALSE(game.wait(backend.FinalizeFileUploads({"save"})).Error);
    begin();
    EXPECT_TRUE(game.wait(backend.FinalizeFileUploads({"save"})).Error) << "nothing has been uploaded";
    const TextMap files = game.wait(backend.GetFiles()).Result;
    ASSERT_TRUE(files.contains("save"));
    EXPECT_EQ(game.wait(backend.GetFile(files.at("save"))).Result, "old");
}

TEST_F(LocalBackends, SetADamagedStoreAside) {
    writeData("players.db", "this is no database, but long enough to be taken for a page of one ...");
    LogRecorder log;
    OutsideGame game(data);
    EXPECT_TRUE(game.wait(game.backend().Login(request)).Result.NewlyCreated);
    EXPECT_TRUE(log.has("players.db"));
    EXPECT_TRUE(fileExists(data.path() + "/backend/players.db.damaged"));
}

TEST_F(LocalBackends, LetNobodyElseReadTheLogins) {
    writeData("players.db", "");
    std::filesystem::permissions(data.path() + "/backend/players.db", std::filesystem::perms(0644));
    OutsideGame game(data);
    game.wait(game.backend().Login(request));
    for (const char* file : {"players.db", "players.db-wal"}) {
        EXPECT_EQ(std::filesystem::status(data.path() + "/backend/" + file).permissions(), std::filesystem::perms(0600))
            << file;
    }
}

TEST_F(LocalBackends, LeaveAStoreThatIsInUseAlone) {
    ASSERT_TRUE(makeFolder(data.path() + "/backend"));
    OutsideGame game(data);
    {
        BackendStore other(data.path() + "/backend");
        EXPECT_EQ(game.wait(game.backend().Login(request)).Error->Code, BackendErrorCodes::ServiceUnavailable);
    }
    EXPECT_FALSE(game.wait(game.backend().Login(request)).Error) << "it works once the other one has gone";
    EXPECT_FALSE(fileExists(data.path() + "/backend/players.db.damaged"));
}

// Confirmed writes survive a kill, and no write is left half done.
TEST_F(LocalBackends, SurviveBeingKilledWhileWriting) {
    std::string player;
    {
        BackendStore store(data.path());
        player = store.Login("title", request, {}, 0).Result.PlayFabId;
    }
    int confirmed = 0;
    for (int round = 0; round < 20; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t process = fork();
        if (process == 0) {
            BackendStore store(data.path());
            for (int i = confirmed + 1;; ++i) {
                const std::string value = std::to_string(i);
                store.UpdateUserData(player, {{"A", value}, {"Large", std::string(100'000, 'x')}, {"Z", value}});
                if (::write(ends[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        close(ends[1]);
        ASSERT_EQ(read(ends[0], &confirmed, sizeof confirmed), ssize_t(sizeof confirmed));
        usleep(round * 500);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        while (read(ends[0], &confirmed, sizeof confirmed) == sizeof confirmed) {
        }
        close(ends[0]);

        BackendStore store(data.path());
        const TextMap values = store.Login("title", request, {}, 0).Result.InfoResultPayload.UserData;
        EXPECT_EQ(values.at("A"), values.at("Z"));
        EXPECT_GE(std::stoi(values.at("A")), confirmed);
        confirmed = std::stoi(values.at("A"));
    }
}
