// Which game a start plays on, and which copies are kept of the others.
#include <algorithm>

#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/services_game.h"
#include "engine/storage/files.h"

namespace {
enum class Cloud { Away, Older, Newer, Damaged };
enum class Device { Whole, PartlyRead, Missing };
enum Games { Devices = 10, Clouds = 20, Backup = 30, None = 0 };  // by their gems

SaveData saveOf(Games game, uint64_t number, DateTime date) {
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = game;
    SaveVersion& version = *save.PlayerAccountData->SaveVersion;
    version.SaveNumber = number;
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
        upload(saveOf(Clouds, cloud == Cloud::Newer ? 105 : 95, now));
    }
}

void writeToDevice(ServicesGame& game, Device device, DateTime date) {
    if (device == Device::Missing) return;
    Json tree = toJson(saveOf(Devices, 100, date));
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
        {Cloud::Away, Device::Missing, None},  // the player is told
        {Cloud::Older, Device::Whole, Devices},
        {Cloud::Older, Device::PartlyRead, Devices, "damaged "},
        {Cloud::Older, Device::Missing, Clouds},
        {Cloud::Newer, Device::Whole, Clouds, "replaced "},
        {Cloud::Newer, Device::PartlyRead, Clouds, "damaged replaced "},
        {Cloud::Newer, Device::Missing, Clouds},
        {Cloud::Damaged, Device::Whole, Devices},
        {Cloud::Damaged, Device::PartlyRead, Devices, "damaged "},
        {Cloud::Damaged, Device::Missing, Backup},
    };
    for (const auto& each : cases) {
        for (const int daysAhead : {-14, 0, 14}) {  // the device's clock, when its save was written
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

// Hours later the backup would hold nothing else.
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
