#include "core/save/SaveFile.h"

#include "core/save/ScrambledText.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/full_save.h"
#include "core/services_game.h"
#include "engine/storage/disk.h"
#include "support/content_folder.h"

namespace {
struct SaveFileTest : testing::Test {
    TemporaryFolder data;
    LogRecorder log;
    OutsideGame game{data};
    Scope::Injecting here{game.scope};
    SaveFile file;

    SaveData saveOf(double gems) {
        SaveData save{.PlayerAccountData = Record<AccountData>()};
        save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = gems;
        return save;
    }
    double gems() {
        SaveData save;
        file.Load(save);
        return save.PlayerAccountData ? save.PlayerAccountData->Currencies[CurrencyTypes::Gem] : -1;
    }
    std::vector<std::string> files() {
        std::vector<std::string> names = *listFolder(data.path());
        std::erase_if(names, [](const std::string& name) { return !name.starts_with("PlayerData"); });
        return names;
    }
};
}  // namespace

TEST_F(SaveFileTest, GivesBackWhatWasWritten) {
    SaveData save;
    ASSERT_TRUE(fromJson(save, fullJson(typeOf<SaveData>(), 2), {"full save", false}));
    save.PlayerAccountData->SaveVersion->SaveCount = 0;
    save.PlayerAccountData->MainCampaignData->CurrentMainLevelId = "Süße Grube 🍬";
    const std::string before = dump(save);
    file.Write(save, "");
    EXPECT_EQ(save.PlayerAccountData->SaveVersion->SaveCount, 1u);

    SaveData loaded;
    EXPECT_EQ(file.Load(loaded), SaveGameSources::LocalSaveFile);
    EXPECT_EQ(dump(loaded), before);

    // Plain JSON loads too, because testers may paste it.
    ASSERT_TRUE(writeFile(file.Path, "\xEF\xBB\xBF" + toJson(loaded).write(2)));
    SaveData plain;
    EXPECT_EQ(file.Load(plain), SaveGameSources::LocalSaveFile);
    EXPECT_EQ(dump(plain), before);
}

// Saves from earlier versions must stay readable.
TEST_F(SaveFileTest, KeepsItsForm) {
    file.Write(SaveData(), "");
    EXPECT_EQ(*readFile(file.Path), "OVA5CwkNKgY1BhEjFAAAIRMaMFh4HBwLBAk=");
}

// Saves are written in the background. Destroying the SaveFile waits until the latest one is on the disk.
TEST_F(SaveFileTest, IsWrittenBesideTheGame) {
    game.scope.service<DeviceClock>();  // with the real clock, frames do not wait for the disk
    const SaveData first = saveOf(1), second = saveOf(2), third = saveOf(3);
    const auto saves = [](const SaveData& save) { return save.PlayerAccountData->SaveVersion->SaveCount; };
    {
        SaveFile own;
        own.Write(first, "");
        EXPECT_EQ(saves(first), 0u);
        while (!saves(first)) game.game.frame(0.01);
        for (const SaveData& save : {first, second}) own.Write(save, "");
        while (!saves(second)) game.game.frame(0.01);  // the second save is written automatically after the first
        for (const SaveData& save : {first, second, third}) own.Write(save, "");
    }
    EXPECT_EQ(saves(first), 3u);
    EXPECT_EQ(saves(second), 1u) << "the third took its place";
    EXPECT_EQ(saves(third), 1u);
    EXPECT_EQ(gems(), 3);
}

TEST_F(SaveFileTest, StaysWhenTheDiskFails) {
    file.Write(saveOf(3), "");
    const DiskCalls working = diskCalls;
    diskCalls.write = [](int number, const void* bytes, size_t size) -> ssize_t {
        errno = ENOSPC;
        return size > 100 ? write(number, bytes, 100) : -1;
    };
    const SaveData next = saveOf(4);
    file.Write(next, "Purchase");
    diskCalls = working;
    EXPECT_TRUE(log.has("Nolberg Error saving file: Purchase Cannot write"));
    EXPECT_EQ(next.PlayerAccountData->SaveVersion->SaveCount, 0u);
    EXPECT_EQ(gems(), 3);
    EXPECT_EQ(files(), std::vector<std::string>({"PlayerData.dat"}));
}

TEST_F(SaveFileTest, IsMovedAsideWhenItCannotBeRead) {
    const std::string whole = Scramble(toJson(saveOf(5)).write(), "BrightOtterLanternQz");
    int damaged = 0;
    for (const std::string& text : {whole.substr(0, whole.size() / 2), std::string(), std::string("no save"),
                                    std::string("{\"MainCampaignData\": "), Scramble("[1]", "BrightOtterLanternQz"),
                                    // These have no valid account, but must not be mistaken for a save that the player
                                    // has deleted.
                                    Scramble("{\"PlayerAccountDatb\": {}}", "BrightOtterLanternQz"),
                                    Scramble("{\"PlayerAccountData\": 1}", "BrightOtterLanternQz")}) {
        ASSERT_TRUE(writeFile(file.Path, text));
        SaveData save;
        EXPECT_EQ(file.Load(save), SaveGameSources::Playfab_LocalCorrupted) << text;
        EXPECT_FALSE(save.PlayerAccountData);
        EXPECT_TRUE(log.has("Failed to load save data!"));
        EXPECT_FALSE(fileExists(file.Path));
        ASSERT_EQ(files().size(), size_t(++damaged));
        bool kept = false;
        for (const std::string& name : files()) kept |= *readFile(data.path() + "/" + name) == text;
        EXPECT_TRUE(kept) << text;
    }
    EXPECT_TRUE(files()[0].starts_with("PlayerData.dat.damaged-20")) << files()[0];
}

TEST_F(SaveFileTest, IsKeptWholeWhenAPartOfItCannotBeRead) {
    const SaveData save = saveOf(6);
    Json tree = toJson(save);
    tree.find("PlayerAccountData")->set("MainCampaignData", "lost");
    ASSERT_TRUE(writeFile(file.Path, tree.write()));
    EXPECT_EQ(gems(), 6);
    EXPECT_TRUE(log.has("MainCampaignData: expected"));
    ASSERT_EQ(files().size(), 2u);
    EXPECT_EQ(*readFile(data.path() + "/" + files()[1]), tree.write());
}

// Broken content files must not destroy a save.
TEST(SaveFileWithoutPassPhrase, IsLeftAlone) {
    TemporaryFolder data;
    LogRecorder log;
    OutsideGame game(data);
    const ContentFolder noSettings{};
    const Scope::Injecting here(game.scope);
    SaveFile file;
    ASSERT_TRUE(writeFile(file.Path, "OVA5CwkNKgY1BhEjFAAAIRMaMFh4HBwLBAk="));
    SaveData save;
    EXPECT_EQ(file.Load(save), SaveGameSources::Playfab_LocalCorrupted);
    file.Write(save, "");
    EXPECT_TRUE(log.has("there is no pass phrase"));
    EXPECT_EQ(*readFile(file.Path), "OVA5CwkNKgY1BhEjFAAAIRMaMFh4HBwLBAk=");
}
