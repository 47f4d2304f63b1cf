#include <gtest/gtest.h>

#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/SaveVersion.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

static const JsonReadOptions file{"PlayerData.dat", false};

TEST(AccountData, TheActiveCampaignIsTheEventsWhileThereIsOne) {
    AccountData account;
    EXPECT_EQ(account.GetActiveCampaignData(true), account.MainCampaignData);
    account.ActiveLTEData = Record<ActiveLTEData>();
    EXPECT_EQ(account.GetActiveCampaignData(true), account.ActiveLTEData->LTECampaignData);
    EXPECT_EQ(account.GetActiveCampaignData(false), account.MainCampaignData);
}

TEST(AccountData, PreferencesOfTestersDecideAboutAds) {
    struct Case {
        bool removed;
        int remove, watch;  // debug preferences; -1 if not set
        bool free;
    };
    for (const Case& each : {Case{true, -1, -1, true},
                             {false, -1, -1, false},
                             {true, 0, -1, false},
                             {false, 1, -1, true},
                             {false, 0, 1, false},
                             {false, -1, 1, true},
                             {true, -1, 0, false}}) {
        const TemporaryFolder folder;
        Preferences preferences(folder.path() + "/preferences.json");
        if (each.remove >= 0) preferences.setInt("DebugAdRemoveKey", each.remove);
        if (each.watch >= 0) preferences.setInt("DebugWatchAdKey", each.watch);
        AccountData account;
        account.HasRemovedAds = each.removed;
        EXPECT_EQ(account.AdFreeState(preferences), each.free) << each.removed << each.remove << each.watch;
    }
}

TEST(AccountData, TheDebugPasswordOpensOnlyWhatItNames) {
    const Game game;
    AccountData account;
    EXPECT_FALSE(account.DebugPassword->DebugEnabled(true));
    DebugPassword::Wanted = "Sesame";
    EXPECT_TRUE(DebugPassword::IsWanted());
    EXPECT_FALSE(account.DebugPassword->DebugEnabled(true));
    *account.DebugPassword = *DebugPassword::Wanted;
    EXPECT_TRUE(account.DebugPassword->DebugEnabled(true));
    EXPECT_TRUE(account.DebugPassword->DebugEnabled(false));
    DebugPassword::TempDisableDebugCheck = true;
    EXPECT_TRUE(account.DebugPassword->DebugEnabled(true));
    EXPECT_FALSE(account.DebugPassword->DebugEnabled(false));
    DebugPassword::Wanted = "sesame";
    EXPECT_FALSE(account.DebugPassword->DebugEnabled(true));
}

TEST(AccountData, AFileHoldsNoPassword) {
    const Game game;
    DebugPassword::Wanted = "Sesame";
    AccountData older;
    EXPECT_TRUE(fromJson(older, R"({"Z": "Sesame"})", file));
    EXPECT_TRUE(older.DebugPassword->DebugEnabled(true));
    const std::string text = toJson(older).write();
    EXPECT_EQ(text.find("Sesame"), text.npos);
    AccountData again;
    EXPECT_TRUE(fromJson(again, text, file));
    EXPECT_TRUE(again.DebugPassword->DebugEnabled(true));
}

TEST(AccountData, EachLoadBeginsToCountAnew) {
    SaveVersion version{.SaveCount = 3, .PlayfabUpdatedCount = 2, .suspendedCount = 1, .LoadedGameCount = 7};
    version.IncrementGameLoaded();
    EXPECT_EQ(toJson(version)["LoadedGameCount"], Json(8));
    EXPECT_EQ(version.SaveCount + version.PlayfabUpdatedCount + version.suspendedCount, 0u);
}

TEST(AnalyticsSaveData, CountsWhatIsNew) {
    AnalyticsSaveDataStruct analytics;
    WorkerProgressionAnalyticsTracking& workers = analytics.WorkerProgression;
    workers.TrySetMaxLevel(WorkerTypes::Normal, 5);
    workers.TrySetMaxLevel(WorkerTypes::PetWumble, 9);
    workers.TrySetMaxLevel(WorkerTypes::Normal, 4);
    EXPECT_EQ(workers.maxLevel, 5);

    RollingStartAnalyticsTrackingStruct& start = analytics.RollingStartAnalyticsTracking;
    start.TryUpdate("Lagoon", 10);
    start.TryUpdate("Lagoon", 20);
    EXPECT_EQ(start.entryDateTime, 10);
    start.TryUpdate("Cave", 30);
    EXPECT_EQ(start.entryDateTime, 30);

    LTEAnalyticsTrackingStruct& events = analytics.lteAnalyticsTracking;
    for (int day : {5, 5, 6}) events.UpdateLastEventSeen(DateTime::Of(2021, 7, day));
    events.UpdateLastEventEntered(DateTime::Of(2021, 7, 6));
    EXPECT_EQ(events.totalEventsSeen, 2);
    EXPECT_EQ(events.totalEventsEntered, 1);
}
