#include <gtest/gtest.h>

#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/WorkforceData.h"
#include "core/save/data/full_save.h"
#include "damaged/damage.h"
#include "support/log_recorder.h"

static const JsonReadOptions treeFile{"PlayerData.dat", false};

TEST(SaveTree, EveryFieldComesBackFromAFile) {
    const Json all = fullJson(typeOf<SaveData>(), 2);
    SaveData save;
    EXPECT_TRUE(fromJson(save, all.write(), treeFile));
    EXPECT_EQ(toJson(save).write(1), all.write(1));
}

TEST(SaveTree, WithoutAnAccountIsSmall) {
    EXPECT_EQ(toJson(SaveData()).write(), R"({"PlayerAccountData":null})");
    SaveData save;
    for (const char* text : {R"({"PlayerAccountData": null})", "{}"}) {
        EXPECT_TRUE(fromJson(save, text, treeFile));
        EXPECT_FALSE(save.PlayerAccountData);
    }
}

TEST(SaveTree, ANewPlayerHasSomethingToStartWith) {
    const AccountData account;
    const CampaignData& campaign = *account.MainCampaignData;
    EXPECT_EQ(account.StoreData->StoredFreeGems, 1);
    EXPECT_EQ(account.StoreData->StoredAdFreeGems, 1);
    EXPECT_FALSE(account.StoredTimeSkips);
    EXPECT_FALSE(account.ActiveLTEData);
    EXPECT_FALSE(account.RollingStartData);
    EXPECT_TRUE(campaign.FirstTimeLoaded);
    EXPECT_EQ(campaign.FreeChestData->StoredFreeChests, 1);
    EXPECT_EQ(campaign.RewardWheelData->StoredFreeSpins, -1);
    EXPECT_EQ(campaign.RewardWheelData->StoredAdSpins, -1);
    EXPECT_FALSE(campaign.Inventory->Items);
    EXPECT_FALSE(campaign.JubbleBonesSaveData);
    EXPECT_FALSE(campaign.CurrentLevelState->CoOpRaceSaveData);
    EXPECT_EQ(campaign.CurrentLevelState->SpawnerData->SpawnLimitResetTimeTicks, 0);
    EXPECT_EQ(ActiveLTEData().LeaderboardProfileIndex, -1);
}

TEST(SaveTree, WhatAFileLacksHasItsFirstValue) {
    const auto written = [](SaveData& save) {
        save.PlayerAccountData->MainCampaignData->CurrentLevelState->RandomLevelSeed = 1;
        return toJson(save).write(1);
    };
    SaveData fresh;
    fresh.PlayerAccountData = Record<AccountData>();
    for (const char* account : {
             "{}",
             R"({"Unknown": [1], "MainCampaignData": {"Unknown": {"A": null}}})",
             R"({"StoreData": null, "MainCampaignData": null, "U": null, "Z": null, "Currencies": null, "ZZ": null})",
             R"({"MainCampaignData": {"CurrentLevelState": null, "IncomeBoosts": null, "CurrentMainLevelId": null}})",
             R"({"MainCampaignData": {"CurrentLevelState": {"C": null, "O": null, "P": null, "S": null, "T": null}}})",
         }) {
        SaveData save;
        EXPECT_TRUE(fromJson(save, std::string(R"({"PlayerAccountData": )") + account + "}", treeFile));
        EXPECT_EQ(written(save), written(fresh)) << account;
    }
}

TEST(SaveTree, WhatIsNoAccountIsNone) {
    const LogRecorder log;
    SaveData save;
    EXPECT_FALSE(fromJson(save, R"({"PlayerAccountData": "lost"})", treeFile));
    EXPECT_FALSE(save.PlayerAccountData);
}

// The cloud may store a save in several parts, which are loaded one by one into the same SaveData.
TEST(SaveTree, PartsFillOneAnother) {
    SaveData save;
    for (const char* part : {
             R"({"PlayerAccountData": {"ActiveLTEData": {"A": {"Currencies": {"Flag": 7}}}}})",
             R"({"PlayerAccountData": {"ActiveLTEData": {"A": {"CurrentMainLevelId": "Lagoon_2"}, "B": "Lagoon"}}})",
             R"({"PlayerAccountData": {"HasRemovedAds": true}})",
         }) {
        EXPECT_TRUE(fromJson(save, part, treeFile));
    }
    const AccountData& account = *save.PlayerAccountData;
    EXPECT_TRUE(account.HasRemovedAds);
    EXPECT_EQ(account.ActiveLTEData->LTEID, "Lagoon");
    EXPECT_EQ(account.ActiveLTEData->LTECampaignData->CurrentMainLevelId, "Lagoon_2");
    EXPECT_EQ(account.ActiveLTEData->LTECampaignData->Currencies[CurrencyTypes::Flag], 7);
}

TEST(SaveTree, WhatWasReplacedOrRemovedStaysWholeForItsHolders) {
    CampaignData campaign;
    const Saved<void> section = campaign.CurrentLevelState->WorkforceData;
    const Saved<WorkforceData> workforce = section.as<WorkforceData>();
    const Saved<WorkerData> worker = workforce->AddWorker(3, 1);
    for (int id = 4; id < 100; ++id) workforce->AddWorker(id, 0);
    campaign.CurrentLevelState->MissingRewardsFromMiniGame.push_back({"Chest", {{"Amount", "2"}}});
    campaign.CurrentLevelState->LevelCompleted = true;

    campaign.StartNewLevelState();
    EXPECT_TRUE(campaign.CurrentLevelState->WorkforceData->WorkerDataList.empty());
    EXPECT_FALSE(campaign.CurrentLevelState->LevelCompleted);
    ASSERT_EQ(campaign.CurrentLevelState->MissingRewardsFromMiniGame.size(), 1u);
    EXPECT_EQ(campaign.CurrentLevelState->MissingRewardsFromMiniGame[0].RewardData["Amount"], "2");

    EXPECT_EQ(workforce->WorkerDataList[0], worker);
    workforce->WorkerDataList.clear();
    EXPECT_EQ(worker->Id, 3);
}

TEST(SaveTree, DamagedSavesAreSurvived) {
    const LogRecorder log;
    const std::string good = fullJson(typeOf<SaveData>(), 1).write();
    Damage damage;
    for (int i = 0; i < 300; ++i) {
        SaveData save, again;
        fromJson(save, damage.of(good), treeFile);
        EXPECT_TRUE(fromJson(again, toJson(save).write(), treeFile));
    }
}
