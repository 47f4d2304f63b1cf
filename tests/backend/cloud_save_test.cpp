#include "backend/cloud_game.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SaveVersion.h"

static SaveData saveOf(double gems) {
    SaveData save;
    save.PlayerAccountData = Saved<AccountData>(new AccountData);
    save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = gems;
    save.PlayerAccountData->MainCampaignData->CurrentMainLevelId = "level 7";
    return save;
}
static double gemsOf(const SaveData& save) {
    return save.PlayerAccountData ? save.PlayerAccountData->Currencies[CurrencyTypes::Gem] : -1;
}

struct CloudSaves : testing::TestWithParam<bool> {
    TemporaryFolder data;
    LogRecorder log;
    SaveData save = saveOf(12);
};

TEST_P(CloudSaves, AreThereAtTheNextStart) {
    {
        CloudGame game(data, GetParam());
        EXPECT_FALSE(game.load().PlayerAccountData);
        EXPECT_TRUE(game.sync(save));
        EXPECT_EQ(save.PlayerAccountData->SaveVersion->PlayfabUpdatedCount, 1u);
    }
    CloudGame game(data, GetParam());
    const SaveData loaded = game.load();
    // The upload count and the backup date are updated after the upload, so ignore them.
    *save.PlayerAccountData->SaveVersion = *loaded.PlayerAccountData->SaveVersion;
    EXPECT_EQ(dump(loaded), dump(save));
}

TEST_P(CloudSaves, StayClearedWhenAnOlderUploadIsUnderWay) {
    for (double passed : {0.0, 0.05, 0.5, 1.2}) {
        {
            CloudGame game(data, GetParam());
            game.wait(game.service().WaitForInitialized());
            game.sync(saveOf(1));
            game.backend().Delay = 0.5;
            Task<bool> older = game.cloud().TriggerSyncData(save, game.now(), "older", true, false);
            game.game.run(passed);
            EXPECT_TRUE(game.sync(SaveData(), true, true));
            game.game.run(5);
        }
        CloudGame game(data, GetParam());
        EXPECT_EQ(gemsOf(game.load()), -1) << "cleared after " << passed << " s";
        const TextMap stored = game.stored();
        const auto backup = stored.find("BackupSaveData");
        if (backup != stored.end()) EXPECT_EQ(backup->second, R"({"PlayerAccountData":null})");
    }
}

TEST_P(CloudSaves, StayClearedWhenAnOlderUploadIsTriedAgain) {
    {
        CloudGame game(data, GetParam());
        game.game.run(2);
        game.backend().Delay = 0.5;
        game.backend().DropNext("UpdateUserData");
        Task<bool> older = game.cloud().TriggerSyncData(save, game.now(), "older", true, false);
        game.game.run(0.3);
        Task<bool> clearing = game.cloud().TriggerSyncData(SaveData(), game.now(), "clearing", true, true);
        game.game.run(0.1);
        // Delay the older upload's retry. Without a lock, the retry would arrive after the save was cleared.
        game.backend().Delay = 3;
        game.game.run(0.3);
        game.backend().Delay = 0.5;
        EXPECT_TRUE(game.wait(std::move(clearing)));
        game.game.run(5);
    }
    CloudGame game(data, GetParam());
    EXPECT_EQ(gemsOf(game.load()), -1);
}

TEST_P(CloudSaves, AreCompleteAfterAFailedUpload) {
    {
        CloudGame game(data, GetParam());
        game.game.run(2);  // until the device's version has been uploaded
        game.backend().FailNext("UpdateUserData", {});
        EXPECT_FALSE(game.sync(save));
        EXPECT_TRUE(log.has("Nolberg Error Playfab saving file: test"));
        EXPECT_EQ(save.PlayerAccountData->SaveVersion->PlayfabUpdatedCount, 0u);
        EXPECT_TRUE(game.sync(save));
    }
    CloudGame game(data, GetParam());
    EXPECT_EQ(gemsOf(game.load()), 12);
}

TEST_P(CloudSaves, GoOnAfterOneThatWasNeverAnswered) {
    {
        CloudGame game(data, GetParam());
        game.wait(game.service().WaitForInitialized());
        game.backend().Delay = 1e9;
        Task<bool> lost = game.cloud().TriggerSyncData(saveOf(1), game.now(), "lost", true, false);
        game.game.run(70);
        game.backend().Delay = 0;
        EXPECT_TRUE(game.sync(save));
    }
    CloudGame game(data, GetParam());
    EXPECT_EQ(gemsOf(game.load()), 12);
}

// Unchanged saves are uploaded too.
TEST_P(CloudSaves, AreSentOnceAMinuteUnlessForced) {
    CloudGame game(data, GetParam());
    game.wait(game.service().WaitForInitialized());
    const auto uploads = [&] { return int(save.PlayerAccountData->SaveVersion->PlayfabUpdatedCount); };
    struct Case {
        double time;
        bool force;
        int uploads;
    };
    const double start = game.game.time();
    for (const Case& each : {Case{0, false, 1}, {10, false, 1}, {20, true, 2}, {59, false, 2}, {61, false, 3}}) {
        game.game.run(start + each.time - game.game.time());
        game.sync(save, each.force);
        EXPECT_EQ(uploads(), each.uploads) << "at " << each.time << " s";
    }

    game.backend().Delay = 5;
    Task<bool> running = game.cloud().TriggerSyncData(save, game.now(), "first", true, false);
    game.game.run(1);
    EXPECT_FALSE(game.sync(save)) << "another one is under way";
    EXPECT_TRUE(game.wait(std::move(running)));
    EXPECT_EQ(uploads(), 4);
}

TEST_P(CloudSaves, HaveABackupFromEveryFewDays) {
    CloudGame game(data, GetParam());
    const DateTime& stamp = save.PlayerAccountData->SaveVersion->LastBackUpSaved;
    game.sync(save);
    const DateTime first = stamp;
    EXPECT_GT(first, game.now() - TimeSpan::FromMinutes(1));
    const auto backup = [&] {
        SaveData copy;
        fromJson(copy, game.stored().at("BackupSaveData"), {"backup"});
        return copy;
    };
    EXPECT_EQ(backup().PlayerAccountData->SaveVersion->LastBackUpSaved, first) << "it knows its own date";

    save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = 13;
    game.game.frame(86400 * 4.9);
    game.sync(save);
    EXPECT_EQ(stamp, first);
    EXPECT_EQ(gemsOf(backup()), 12);

    game.game.frame(86400 * 0.2);
    game.wait(game.service().GetServerTimeTicks());
    {
        const LogListener failing([&](const LogEntry& entry) {
            if (entry.text.find("Saving PlayFab data: BackupSaveData") != entry.text.npos)
                game.backend().FailNext("UpdateUserData", {});
        });
        EXPECT_TRUE(game.sync(save));
    }
    EXPECT_EQ(stamp, first) << "a backup that failed is still due";
    game.sync(save);
    EXPECT_GT(stamp, first);
    EXPECT_EQ(gemsOf(backup()), 13);
}

TEST_P(CloudSaves, AreSetAsideWhenTheyCannotBeRead) {
    const char* key = GetParam() ? "SavePart_LevelData" : "SaveData";
    {
        CloudGame game(data, GetParam());
        game.sync(save);
        game.wait(game.backend().UpdateUserData({{key, "{\"PlayerAccountData\": "}}));
    }
    CloudGame game(data, GetParam());
    EXPECT_EQ(gemsOf(game.load()), 12) << "the backup takes its place";
    EXPECT_TRUE(log.has("Error deserializing SaveData: line 1"));
    EXPECT_TRUE(game.sync(saveOf(5)));
    EXPECT_EQ(game.stored().at(std::string("Unreadable") + key), R"("{\"PlayerAccountData\": ")");
}

TEST_P(CloudSaves, AreKeptWholeWhenAPartOfThemCannotBeRead) {
    const char* key = GetParam() ? "SavePart_Other" : "SaveData";
    const std::string text = R"({"PlayerAccountData":{"Currencies":{"Gem":4},"HasRemovedAds":"lost"}})";
    {
        CloudGame game(data, GetParam());
        game.sync(save);
        game.wait(game.backend().UpdateUserData({{key, text}}));
    }
    CloudGame game(data, GetParam());
    EXPECT_EQ(gemsOf(game.load()), 4) << "the rest counts";
    EXPECT_TRUE(game.sync(saveOf(5)));
    EXPECT_EQ(game.stored().at(std::string("Unreadable") + key), Json(text).write());
}

INSTANTIATE_TEST_SUITE_P(Whole, CloudSaves, testing::Values(false));
INSTANTIATE_TEST_SUITE_P(InParts, CloudSaves, testing::Values(true));

TEST(SavePartitions, TakeTheirBranchesFromTheSave) {
    Json save;
    std::string problem;
    ASSERT_TRUE(Json::parse(R"({"PlayerAccountData": {
        "MainCampaignData": {"CurrentLevelState": {"A": 1}, "AllCardData": null, "LastSavedTime": 5, "Inventory": 2},
        "Currencies": {"Gem": 3}, "ActiveLTEData": null, "HasRemovedAds": true}})",
                            save, problem))
        << problem;
    const std::pair<const char*, const char*> expected[] = {
        {"SavePart_LevelData", R"({"PlayerAccountData":{"MainCampaignData":{"CurrentLevelState":{"A":1}}}})"},
        {"SavePart_CampaignMediumFrequency", R"({"PlayerAccountData":{"MainCampaignData":{"AllCardData":null}}})"},
        {"SavePart_LTEMediumFrequency", "{}"},
        {"SavePart_LTELevelState", "{}"},
        {"SavePart_HighFrequencyData",
         R"({"PlayerAccountData":{"Currencies":{"Gem":3},"MainCampaignData":{"LastSavedTime":5}}})"},
        {"SavePart_CampaignData", R"({"PlayerAccountData":{"MainCampaignData":{"Inventory":2}}})"},
        {"SavePart_LTEData", R"({"PlayerAccountData":{"ActiveLTEData":null}})"},
        {"SavePart_Other", R"({"PlayerAccountData":{"HasRemovedAds":true}})"},
    };
    const Json parts = SplitSave(save);
    ASSERT_EQ(parts.size(), std::size(expected));
    for (const auto& [key, text] : expected) EXPECT_EQ(parts[key].write(), text) << key;
}

TEST(SavePartitions, FollowASaveThatWasStoredWhole) {
    const TemporaryFolder data;
    CloudGame(data, false).sync(saveOf(3));
    EXPECT_EQ(gemsOf(CloudGame(data, true).load()), 3);
}

// Remote config decides whether the save is stored whole or in parts, but only arrives after the save has been loaded.
// So the backend may have both forms, and the newer one must be loaded.
TEST(SavePartitions, AndAWholeSaveTakeTurnsAndTheNewerOneCounts) {
    for (const bool wasInParts : {false, true}) {
        const TemporaryFolder data;
        for (const int number : {1, 2}) {
            SaveData save = saveOf(number);
            save.PlayerAccountData->SaveVersion->SaveNumber = uint64_t(number);
            CloudGame(data, wasInParts == (number == 1)).sync(save);
        }
        for (const bool isInParts : {false, true})
            EXPECT_EQ(gemsOf(CloudGame(data, isInParts).load()), 2) << wasInParts << isInParts;
    }
}

// Only changed parts are uploaded. The part with the save's own counters changes with every upload.
TEST(SavePartitions, AreSentWhenTheyHaveChanged) {
    std::string sent;
    TemporaryFolder data;
    CloudGame game(data, true);
    SaveData save = saveOf(1);
    game.sync(save);
    const LogListener listener([&](const LogEntry& entry) {
        if (const size_t at = entry.text.find("Saving PlayFab data: "); at != entry.text.npos)
            sent += entry.text.substr(at + 21);
    });
    game.sync(save);
    save.PlayerAccountData->MainCampaignData->CurrentMainLevelId = "level 8";
    game.sync(save);
    EXPECT_EQ(sent,
              "SavePart_HighFrequencyData (UserData)"
              "SavePart_HighFrequencyData, SavePart_CampaignData (UserData)");
}
