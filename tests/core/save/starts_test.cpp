// Tests which save is loaded at startup, and which others are kept as copies.
#include <algorithm>

#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/two_computers.h"
#include "core/services_game.h"
#include "engine/storage/files.h"

namespace {
// The save in the cloud, compared with Device::Whole:
//     LookedAt   the same game, only opened elsewhere
//     Apart      played separately, so neither save includes the other
//     Newer      continues the device's game
//     BegunAnew  started after `Newer` had been deleted
enum class Cloud { Away, Older, LookedAt, Apart, Newer, BegunAnew, Damaged };
// `WithoutRuns` is a save from an earlier version, without PlayedRuns. `Apart` has progress that is not in the cloud.
enum class Device { Whole, WithoutRuns, Apart, PartlyRead, BegunAnew, Missing };
enum Games { Devices = 10, Clouds = 20, Backup = 30, None = 0 };  // each game is recognised by its number of gems

const std::map<uint64_t, std::map<std::string, uint64_t>> runs = {
    {90, {{"old", 90}}},
    {100, {{"old", 90}, {"device", 100}}},
    {103, {{"old", 90}, {"device", 100}, {"apart", 103}}},
    {105, {{"old", 90}, {"cloud", 105}}},
    {107, {{"old", 90}, {"device", 100}, {"cloud", 107}}},
    {108, {{"old", 90}, {"device", 100}, {"cloud", 107}, {"new", 108}}},
};

SaveData saveOf(Games game, uint64_t number, DateTime date) {
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = game;
    SaveVersion& version = *save.PlayerAccountData->SaveVersion;
    version.SaveNumber = number;
    if (runs.contains(number)) version.PlayedRuns = runs.at(number);
    version.LastSaved = version.LastBackUpSaved = date;
    return save;
}

void writeToCloud(ServicesGame& game, Cloud cloud) {
    const DateTime now = game.time().Now();
    const auto upload = [&](SaveData save) {
        game.wait(game.scope.get<CloudSave>().TriggerSyncData(std::move(save), now, "", true, false));
    };
    SaveData backup = saveOf(Backup, 5, {});
    if (cloud == Cloud::Damaged) {
        upload(backup);
        game.wait(game.backend().UpdateUserData({{"SaveData", "{\"PlayerAccountData\": "}}));
    } else {
        const uint64_t numbers[] = {90, 90, 100, 105, 107, 108};
        SaveData save = saveOf(Clouds, numbers[int(cloud)], now);
        save.PlayerAccountData->SaveVersion->Deletions = cloud == Cloud::BegunAnew;
        upload(std::move(save));
    }
}

void writeToDevice(ServicesGame& game, Device device, DateTime date) {
    if (device == Device::Missing) return;
    const uint64_t numbers[] = {100, 95, 103, 100, 108};
    SaveData save = saveOf(Devices, numbers[int(device)], date);
    save.PlayerAccountData->SaveVersion->Deletions = device == Device::BegunAnew;
    Json tree = toJson(save);
    if (device == Device::PartlyRead) tree.find("PlayerAccountData")->find("Currencies")->set("Marbles", 7);
    ASSERT_TRUE(writeFile(game.player().SaveFilePath(), tree.write()));
}

std::string copiesIn(const std::string& folder) {
    std::string copies;
    const Result<std::vector<std::string>> files = listFolder(folder);
    for (const std::string& name : *files) {
        if (name.starts_with("PlayerData.dat.")) copies += name.substr(15, name.find('-') - 15) + " ";
    }
    return copies;
}
}  // namespace

TEST(Starts, PlayTheGameThatWasPlayedOnMostWhateverTheClockSays) {
    const struct {
        Cloud cloud;
        Device device;
        Games played;
        const char* copies = "";
    } cases[] = {
        {Cloud::Away, Device::Whole, Devices},
        {Cloud::Away, Device::PartlyRead, Devices, "damaged "},
        {Cloud::Away, Device::Missing, None},  // the game cannot start, and asks the player to try again
        {Cloud::Older, Device::Whole, Devices},
        {Cloud::Older, Device::WithoutRuns, Devices},
        {Cloud::Older, Device::PartlyRead, Devices, "damaged "},
        {Cloud::Older, Device::Missing, Clouds},
        {Cloud::LookedAt, Device::Whole, Devices},
        {Cloud::LookedAt, Device::Missing, Clouds},
        {Cloud::Apart, Device::Whole, Clouds, "replaced "},
        {Cloud::Apart, Device::PartlyRead, Clouds, "damaged replaced "},
        {Cloud::Newer, Device::Whole, Clouds},                     // the cloud has all of the device's progress
        {Cloud::Newer, Device::WithoutRuns, Clouds, "replaced "},  // the cloud may lack some of that progress
        {Cloud::Newer, Device::BegunAnew, Devices},
        {Cloud::Newer, Device::Missing, Clouds},
        {Cloud::BegunAnew, Device::Whole, Clouds},               // no copy is kept of a deleted game
        {Cloud::BegunAnew, Device::Apart, Clouds, "replaced "},  // the device has progress that was not deleted
        {Cloud::BegunAnew, Device::PartlyRead, Clouds},
        {Cloud::BegunAnew, Device::BegunAnew, Devices},
        {Cloud::Damaged, Device::Whole, Devices},
        {Cloud::Damaged, Device::PartlyRead, Devices, "damaged "},
        {Cloud::Damaged, Device::BegunAnew, Devices},
        {Cloud::Damaged, Device::Missing, Backup},
    };
    for (const auto& each : cases) {
        for (const int daysAhead : {-14, 0, 14}) {  // how far the device's clock was ahead when the game was saved
            SCOPED_TRACE(format("cloud {}, device {}, clock {}", int(each.cloud), int(each.device), daysAhead));
            const TemporaryFolder data;
            {
                ServicesGame game(data);
                writeToCloud(game, each.cloud);
                writeToDevice(game, each.device, game.time().Now() + TimeSpan::FromDays(daysAhead));
            }
            ServicesGame game(data);
            if (each.cloud == Cloud::Away) game.backend().Delay = 1000;
            game.wait(game.player().LoadLocalSaveFile());
            if (each.cloud == Cloud::Away && !game.player().DoWithoutCloud()) {
                EXPECT_EQ(each.played, None);
                continue;
            }
            ASSERT_TRUE(game.wait(game.player().SetNewOrGetSaveDataIfNull()));
            EXPECT_EQ(game.purse().GetCurrency(CurrencyTypes::Gem), each.played);
            EXPECT_EQ(copiesIn(data.path()), each.copies);
        }
    }
}

TEST(Starts, TakeWhatWasPaidAlong) {
    const struct {
        const char* name;
        uint64_t device, cloud;  // the SaveNumber of each save
        bool isDamaged, isOfAnotherPlayer, goesAlong;
    } cases[] = {
        {"the cloud's game goes on", 103, 107, false, false, true},
        {"the device's game goes on", 107, 103, false, false, true},
        {"the device's save is damaged", 107, 100, true, false, true},
        {"the cloud's game is another player's", 103, 107, false, true, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        {
            ServicesGame game(data);
            const DateTime now = game.time().Now();
            const SaveData device = saveOf(Devices, each.device, now), cloud = saveOf(Clouds, each.cloud, now);
            const bool isPlayedHere = each.device > each.cloud && !each.isDamaged;
            (isPlayedHere ? cloud : device).PlayerAccountData->IAPData->PaidOrders = {{"STORE.1", "gems"}};
            device.PlayerAccountData->SaveVersion->FirstPlayerId = "one";
            cloud.PlayerAccountData->SaveVersion->FirstPlayerId = each.isOfAnotherPlayer ? "two" : "one";
            game.wait(game.scope.get<CloudSave>().TriggerSyncData(cloud, now, "", true, false));
            Json tree = toJson(device);
            if (each.isDamaged) tree.find("PlayerAccountData")->set("MainCampaignData", "lost");
            ASSERT_TRUE(writeFile(game.player().SaveFilePath(), tree.write()));
        }
        ServicesGame game(data);
        EXPECT_EQ(game.loadSave().IAPData->PaidOrders.size(), each.goesAlong);
    }
}

TEST(Starts, ForgetNoOrderForOldOnesThatTheyHave) {
    IAPSaveData game, replaced;
    for (int i = 0; i < 40; ++i) {
        const PaidOrder order{format("STORE.{}", i), "gems"};
        game.DeliveredOrders.push_back(order.OrderId);
        (i < 20 ? replaced : game).NotePaid(order);
    }
    replaced.NotePaid({"STORE.new", "gems"});
    game.TakeMissingOrders(replaced);
    EXPECT_EQ(game.PaidOrders.front().OrderId, "STORE.21");
    EXPECT_EQ(game.PaidOrders.back().OrderId, "STORE.new");
}

namespace {
void playOn(ServicesGame& game) {
    for (int save = 0; save < 5; ++save) publish(SaveGameEvent{.ForceSave = true, .HasPlayed = true});
    game.game.run(3);
}
}  // namespace

// The game is killed at various stages of a deletion, and the backend may not respond at the next starts. Meanwhile,
// the player continues the old game on another computer until the deletion reaches it.
TEST(Starts, NeverBringBackADeletedGame) {
    const struct {
        double killedAfter;  // seconds after the start of the deletion; by 15, the program has quit on its own
        int failedStarts = 0;
        double answerSeconds = 0.2;
    } cases[] = {{0}, {0.3}, {0.5}, {0.7}, {0.9}, {1.1}, {1.5}, {0.3, 2}, {0.7, 2}, {15}, {15, 0, 4}, {15, 1, 20}};
    for (const auto& [killedAfter, failedStarts, answerSeconds] : cases) {
        SCOPED_TRACE(format("killed after {} s, with an answer after {} s, then {} starts without one", killedAfter,
                            answerSeconds, failedStarts));
        const TemporaryFolder data;
        {
            ServicesGame game(data);
            game.loadSave().Currencies[CurrencyTypes::Gem] = Devices;
            playOn(game);
        }
        copyToTheOtherComputer(data.path());
        goToTheOtherComputer(data.path());
        {
            ServicesGame game(data);
            game.loadSave();
            playOn(game);
            game.wait(game.backend().UpdateUserData({{"Zendesk_SaveData", "old"}}));
        }
        goToTheOtherComputer(data.path());
        {
            ServicesGame game(data);
            game.loadSave();
            game.backend().Delay = answerSeconds;
            Task<> clearing = game.player().ClearData();
            game.game.run(killedAfter);
        }
        for (int visit = 0; visit < 2 * failedStarts + 4; ++visit) {
            const bool isWhereItWasDeleted = visit % 2 == 1, isDone = killedAfter > 10 && answerSeconds < 1;
            goToTheOtherComputer(data.path());
            ServicesGame game(data);
            if (isWhereItWasDeleted && visit / 2 < failedStarts) game.backend().Unanswered = "UpdateUserData";
            game.loadSave();
            if (isWhereItWasDeleted || isDone || visit > 2 * failedStarts + 1)
                EXPECT_EQ(game.purse().GetCurrency(CurrencyTypes::Gem), 0) << "visit " << visit;
            if (isDone && visit == 0) EXPECT_EQ(copiesIn(data.path()), "") << "it is deleted here too";
            playOn(game);
        }
        ServicesGame game(data);
        game.loadSave();
        for (const auto& [name, value] : game.wait(game.backend().GetUserData({})).Result)
            EXPECT_FALSE(value.find("\"Gem\":10") != value.npos || value == "old") << name << " is a copy";
    }
}

// The backend responds only after the game has continued with the local save. Any copies of a deleted game that are
// left on the device or in the cloud must still be removed.
TEST(Starts, ThatTheBackendAnswersLateClearAsWell) {
    for (const bool wasDeletedHere : {true, false}) {
        SCOPED_TRACE(wasDeletedHere ? "the cloud's copies" : "this device's copies");
        const TemporaryFolder data;
        {
            ServicesGame game(data);
            game.loadSave().Currencies[CurrencyTypes::Gem] = Devices;
            playOn(game);
            game.player().KeepCopyOfSave("replaced");
            game.wait(game.backend().UpdateUserData({{"Zendesk_SaveData", "old"}}));
        }
        copyToTheOtherComputer(data.path());
        {
            ServicesGame game(data);
            game.loadSave();
            if (wasDeletedHere) game.backend().Unanswered = "UpdateUserData";
            const Task<> clearing = game.player().ClearData();
            game.game.run(20);
        }
        if (!wasDeletedHere) {
            goToTheOtherComputer(data.path());
            const std::string save = SaveFile::PathIn(data.path()),
                              apart = toJson(saveOf(Devices, 103, DateTime())).write();
            ASSERT_TRUE(writeFile(save + ".replaced-2026-01-01", *readFile(save)));
            ASSERT_TRUE(writeFile(save + ".apart-2026-01-01", apart));
        }
        ServicesGame game(data);
        game.backend().Delay = 5;
        game.wait(game.player().LoadLocalSaveFile());
        ASSERT_TRUE(game.player().DoWithoutCloud());
        ASSERT_TRUE(game.wait(game.player().SetNewOrGetSaveDataIfNull()));
        game.game.run(60);
        EXPECT_EQ(copiesIn(data.path()), wasDeletedHere ? "" : "apart ") << "nobody has deleted that";
        for (const auto& [name, value] : game.wait(game.backend().GetUserData({})).Result)
            EXPECT_FALSE(value.find("\"Gem\":10") != value.npos || value == "old") << name << " is a copy";
    }
}

// A new game must not replace the cloud's backup. That is updated only every few days, so it would contain just the
// first moments of the game.
TEST(Starts, OfANewGameLeaveTheBackupAlone) {
    const TemporaryFolder data;
    ServicesGame game(data);
    game.loadSave();
    publish(SaveGameEvent{.ForceSave = true});
    game.game.run(30);
    const auto stored = game.wait(game.backend().GetUserData({"SaveData", "BackupSaveData"})).Result;
    EXPECT_TRUE(stored.contains("SaveData"));
    EXPECT_FALSE(stored.contains("BackupSaveData"));
}

TEST(Starts, KeepOnlyTheLatestCopies) {
    const TemporaryFolder data;
    ServicesGame game(data);
    game.loadSave();
    publish(SaveGameEvent{.ForceSave = true});
    for (int day = 1; day < 9; ++day)
        ASSERT_TRUE(writeFile(format("{}.replaced-2025-01-0{}T00-00-00Z", game.player().SaveFilePath(), day), "old"));
    game.player().KeepCopyOfSave("replaced");
    EXPECT_EQ(copiesIn(data.path()), "replaced replaced replaced replaced replaced ");
    EXPECT_FALSE(fileExists(game.player().SaveFilePath() + ".replaced-2025-01-04T00-00-00Z"));
    EXPECT_TRUE(fileExists(game.player().SaveFilePath() + ".replaced-2025-01-05T00-00-00Z"));
}
