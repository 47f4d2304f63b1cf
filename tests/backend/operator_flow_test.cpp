#include <gtest/gtest.h>

#include <filesystem>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdMessages.h"
#include "app/api/GameModeMessages.h"
#include "backend/api/BackendLostEvent.h"
#include "backend/client/ServerService.h"
#include "backend/cohorting/CohortingService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/InventorySaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "debug/tester.h"
#include "engine/canvas/label.h"
#include "engine/scene/scene.h"
#include "engine/storage/preferences.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/workers/WorkerSettings.h"
#include "minigames/mini_game_player.h"
#include "outside/LocalBackend.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "presentation/input/GameStateService.h"
#include "rewards/refills/StoreSettings.h"
#include "rewards/wheel/ui/RewardWheelHUDButton.h"
#include "shop/api/ShopMessages.h"
#include "support/driver.h"
#include "support/orders.h"
#include "ui/api/SystemPopupMessages.h"

using namespace TollmarkPanelIds;

// Tests what reaches a player when operators change the backend's data, such as the remote config, title data and
// gifts.
namespace {
using Names = std::vector<std::string>;

std::string costChange(int cost) {
    return format(R"({{"level/Workers": [{{"Key": "StartingCost", "Value": {}}}]}})", cost);
}
double workerCost() { return Asset<WorkerSettings>("settings/level/Workers")->StartingCost; }
void serveConfig(Driver& game, const std::string& values) {
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {)" + values + "}}");
}
// Serves a remote config in which workers cost as much as its version number.
void serveCost(Driver& game, int version, const char* more = "") {
    giveOrders(game.dataFolder(),
               format(R"({{{} "RemoteConfig": {{"RemoteVersion": {}, "RemoteConfigData_Cost": {}}}}})", more, version,
                      costChange(version)));
}
void serveTitleData(Driver& game, const std::string& values) {
    giveOrders(game.dataFolder(), R"({"TitleData": {)" + values + "}}");
}
void sendGems(Driver& game, int amount) {
    giveOrders(game.dataFolder(), format(R"({{"PlayerData": {{"Gift": {{"ShowPopup": false, "RemoteRewardData":
        [{{"RewardType": "DirectCurrency", "RewardData": {{"CurrencyType": "Gem", "Amount": {}}}}}]}}}}}})",
                                         amount));
}
void demandVersion(Driver& game, const char* version) {
    serveTitleData(game, format(R"("RemoteUpdateSettings": {{"MinClientVersion": "{}"}})", version));
}
}  // namespace

TEST(OperatorFlow, ABuildThatIsTooOldNeverStarts) {
    struct Case {
        const char *oldest, *ranLast;
        bool starts;
    };
    for (const Case& each : {Case{"1.7", "1.6.0", true},
                             {"1.7.0.0", "1.7.0", false},
                             {"1.10.0", "1.7.0", false},
                             {"1.0", "1.8.0", false},
                             {"soon", "1.7.0", true}}) {
        Driver game({.startsByHand = true});
        const auto& popups = game.record<UIShowForceUpdatePopupEvent>();
        giveOrders(game.dataFolder(), format(R"({{"TitleData": {{"RemoteUpdateSettings": {{"MinClientVersion": "{}"}}}},
            "PlayerData": {{"LocalDeviceData": {{"VersionUsed": "{}"}}}}}})",
                                             each.oldest, each.ranLast));
        if (*each.oldest == 's') game.expectError("'soon' is no version");
        game.launch();
        game.wait(3);
        EXPECT_EQ(game.service<IPlayerDataService>().GetSaveData() != nullptr, each.starts) << each.oldest;
        EXPECT_EQ(popups.size(), each.starts ? 0u : 1u) << each.oldest;
        game.close();
    }
}

TEST(OperatorFlow, ABuildThatIsFoundTooOldByALateLoginStaysShutAfterAPause) {
    Driver game({.prepare =
                     [](Scope& program) {
                         for (int i = 0; i < 6; ++i) program.get<LocalBackend>().FailNext("Login", {});
                     },
                 .startsByHand = true});
    for (const char* refusal : {"login", "No user logged in"}) game.expectError(refusal);
    demandVersion(game, "2.0");
    game.frameSeconds = 0.5;
    game.start();
    game.waitFor(POPUP_FORCE_UPDATE);
    game.pause(TimeSpan::FromMinutes(20));  // long enough for the level to be reloaded
    game.wait(30);
    EXPECT_TRUE(game.shows(POPUP_FORCE_UPDATE));
    game.close();
}

TEST(OperatorFlow, AMiniGameThatIsJustBeginningDoesNotHideThatTheBuildIsTooOld) {
    Driver game({.level = 3});
    enterMiniGame(game, "minigames/boards/Board2");
    publish(UIShowForceUpdatePopupEvent());  // as after a late login
    game.wait(15);
    EXPECT_EQ(game.topPanel(), POPUP_FORCE_UPDATE);
    game.close();
}

TEST(OperatorFlow, ARunningGameIsToldOnlyWhenThePlayerIsIdle) {
    for (const bool isTooOld : {true, false}) {
        Driver game;
        game.frameSeconds = 0.5;
        const auto& updates = game.record<UIShowForceUpdatePopupEvent>();
        const auto& reopens = game.record<UIShowForceReopenAppPopupEvent>();
        auto busy = game.service<GameStateService>().GetInteractionStateHolder();
        if (isTooOld)
            demandVersion(game, "2.0");
        else
            serveTitleData(game, R"("RemoteUpdateSettings": {"RemoteConfigForceVersion": 2})");
        game.wait(35);
        EXPECT_EQ(updates.size() + reopens.size(), 0u);
        busy = {};
        game.wait(4);
        EXPECT_EQ(updates.size(), isTooOld ? 1u : 0u);
        EXPECT_EQ(reopens.size(), isTooOld ? 0u : 1u);
        game.close();
    }
}

TEST(OperatorFlow, WhoHasTheDemandedConfigurationIsLeftAlone) {
    Driver game({.startsByHand = true});
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteVersion": 3},
        "TitleData": {"RemoteUpdateSettings": {"RemoteConfigForceVersion": 3}}})");
    game.start();
    game.frameSeconds = 0.5;
    const auto& reopens = game.record<UIShowForceReopenAppPopupEvent>();
    game.wait(110);
    EXPECT_TRUE(reopens.empty());
}

// The popup that demands a restart only has a "Quit" button. If it appeared before the required config is available,
// the player would be locked out. At the last start, the backend connects late.
TEST(OperatorFlow, ADemandedConfigurationThatIsNotServedYetKeepsNobodyOut) {
    int failingLogins = 0;
    Driver game({.prepare = [&](Scope& program) {
        for (int i = 0; i < failingLogins; ++i) program.get<LocalBackend>().FailNext("Login", {});
    }});
    for (const char* error : {"RemoteConfigForceVersion demands", "login", "No user logged in"})
        game.expectError(error);
    const auto& reopens = game.record<UIShowForceReopenAppPopupEvent>();
    const auto demand = [&](int version) {
        serveTitleData(game, format(R"("RemoteUpdateSettings": {{"RemoteConfigForceVersion": {}}})", version));
    };
    game.frameSeconds = 0.5;
    demand(2);
    game.restart();
    game.wait(70);
    EXPECT_TRUE(reopens.empty());
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteVersion": 2},
        "TitleData": {"RemoteUpdateSettings": {"RemoteConfigForceVersion": 2}}})");
    game.wait(35);
    EXPECT_EQ(reopens.size(), 1u) << "it is served by now";
    game.restart();
    game.wait(70);
    EXPECT_EQ(reopens.size(), 1u);
    demand(3);
    game.wait(35);
    EXPECT_EQ(reopens.size(), 2u);
    game.close();
    failingLogins = 6;
    game.start();
    EXPECT_FALSE(game.service<TollmarkPlayfabService>().IsInitialized);
    game.wait(70);
    EXPECT_TRUE(game.service<TollmarkPlayfabService>().IsInitialized);
    EXPECT_EQ(reopens.size(), 2u);
}

TEST(OperatorFlow, LocksRebuildTheLevelWhenTheyChange) {
    Driver game({.content = {{"backend/TitleData.json",
                              R"({"FeatureLocks": [1], "RemoteUpdateSettings": {"RUSRefreshSeconds": "-5"}})"}},
                 .startsByHand = true});
    for (const char* error : {"FeatureLocks", "orders.json"}) game.expectError(error);
    const auto& reloads = game.record<LoadMiningGameEvent>();
    game.start();
    game.frameSeconds = 0.5;
    const auto& locked = game.service<IRemoteFeatureLocks>().RemoteLockedFeatures;
    serveTitleData(
        game,
        R"("FeatureLocks": {"Store": true, "CardsScreen": false, "Nothing": true}, "RemoteUpdateSettings": {"RUSRefreshSeconds": 5})");
    game.wait(90);
    EXPECT_TRUE(locked.empty()) << "without a period it looks every 100 seconds";
    auto busy = game.service<GameStateService>().GetInteractionStateHolder();
    game.wait(25);
    EXPECT_EQ(locked, std::vector{SystemUnlockingTypes::Store});
    EXPECT_TRUE(reloads.empty()) << "a video would be lost, and what it pays";
    busy = {};
    game.wait(3);
    EXPECT_EQ(reloads.size(), 1u);
    serveTitleData(game, R"("FeatureLocks": {"Store": "perhaps"})");
    game.wait(8);
    EXPECT_EQ(locked, std::vector{SystemUnlockingTypes::Store});
    EXPECT_EQ(reloads.size(), 1u);
}

TEST(OperatorFlow, LocksThatComeWithALateLoginHoldToo) {
    Driver game({.prepare = [](Scope& program) {
        for (int i = 0; i < 6; ++i) program.get<LocalBackend>().FailNext("Login", {});
    }});
    for (const char* error : {"login", "No user logged in"}) game.expectError(error);
    const auto& reloads = game.record<LoadMiningGameEvent>();
    EXPECT_FALSE(game.service<TollmarkPlayfabService>().IsInitialized);
    serveTitleData(game, R"("FeatureLocks": {"LTE": true})");
    game.frameSeconds = 0.5;
    game.wait(70);
    EXPECT_EQ(reloads.size(), 1u);
    EXPECT_TRUE(game.service<SystemUnlockingService>().CheckIsForceLocked(SystemUnlockingTypes::LTE));
}

// The remote config service does not respond at all.
TEST(OperatorFlow, LocksArriveWhileAConfigurationIsDemandedInVain) {
    Driver game({.startsByHand = true});
    game.expectError("RemoteConfigForceVersion demands");
    constexpr const char* demand = R"("RemoteUpdateSettings": {"RemoteConfigForceVersion": 2})";
    serveTitleData(game, demand);
    game.start();
    game.service<LocalBackend>().Unanswered = "GetRemoteConfig";
    game.frameSeconds = 0.5;
    for (const auto& [feature, system] : {std::pair("Store", SystemUnlockingTypes::Store),
                                          std::pair("CardsScreen", SystemUnlockingTypes::CardsScreen)}) {
        serveTitleData(game, format(R"({}, "FeatureLocks": {{"{}": true}})", demand, feature));
        game.wait(45);
        EXPECT_EQ(game.service<IRemoteFeatureLocks>().RemoteLockedFeatures, std::vector{system});
    }
}

TEST(OperatorFlow, AFeatureThatIsShutNamesNoQuarryThatOpensIt) {
    Driver game({.level = 12, .startsByHand = true});
    serveTitleData(game, R"("FeatureLocks": {"RewardWheel": true})");
    game.start();
    game.backToLevel();
    game.picture("shut");
    const auto* wheel = game.find(TollmarkPanelIds::HUD).getBelow<RewardWheelHUDButton>();
    EXPECT_EQ(wheel->object().child("Locked/Chip/Label")->get<Label>()->text(), "Soon");
}

// The delivered purchases are appended to those in the save, so a second delivery would duplicate them.
TEST(OperatorFlow, AHistoryArrivesOnceWhereverTheGameIsKilled) {
    for (int frames = 4; frames <= 28; frames += 2) {
        Driver game({.startsByHand = true});
        giveOrders(
            game.dataFolder(),
            R"({"PlayerData": {"BackFill": {"ALLPURCHASES": "[{\"A\": \"\\\"2026-03-01T00:00:00Z\\\"\", \"B\": \"1\", \"C\": \"5\"}]"}}})");
        game.launch();
        for (int i = 0; i < frames; ++i) game.frame();
        game.kill();
        game.start();
        game.wait(1);
        EXPECT_EQ(game.account().CohortingTrackingSaveData->AllPurchases.size(), 1u) << "killed after frame " << frames;
        EXPECT_EQ(game.account().AppliedBackFill, "");
    }
}

TEST(OperatorFlow, AGiftStaysUntilItIsSavedAndNeverComesTwice) {
    Driver game({.startsByHand = true});
    sendGems(game, 50);
    // Launches the game, and waits until it has chosen a save. Removes the pending gift, if any, before the game can
    // grant it, and returns that gift.
    const auto launch = [&] {
        game.launch();
        game.waitUntil("the save", [] {
            return ServiceUtilities::TryGetServiceItem<IPlayerDataService>() &&
                   ServiceUtilities::GetServiceItem<IPlayerDataService>().GetSaveData();
        });
        return std::exchange(game.service<TollmarkPlayfabService>().GiftedRewardData, std::nullopt);
    };
    EXPECT_EQ(launch().value().RemoteRewardData.at(0).RewardData.at("Amount"), "50");
    game.wait(3);
    game.close();

    EXPECT_TRUE(launch());
    game.wait(3);
    game.expectError("PlayFab");
    for (int i = 0; i < 2; ++i)
        // Fail the upload of the save, and the deletion of the gift.
        game.service<LocalBackend>().FailNext("UpdateUserData", {});
    game.service<TollmarkPlayfabService>().NoteGiftGranted();
    game.wait(1);
    game.kill();

    EXPECT_FALSE(launch());
    EXPECT_NE(ServerService::User().DownloadedUserData.at("Gift"), "{}");
    game.wait(3);
    EXPECT_EQ(game.account().GrantedGift, "");
    game.restart();
    EXPECT_EQ(ServerService::User().DownloadedUserData.at("Gift"), "{}");
}

// The gift could not be deleted from the backend, so the next login delivers it again.
TEST(OperatorFlow, AGiftWhoseReceiptWasLostWithTheLoginComesOnce) {
    bool losesReceipts = false;
    Driver game({.level = 3, .prepare = [&](Scope& program) {
                     for (int i = 0; losesReceipts && i < 20; ++i)
                         program.get<LocalBackend>().FailNext("UpdateUserData", {});
                 }});
    for (const char* error : {"PlayFab", "the connection broke off", "automatically login", "Relogin failed"})
        game.expectError(error);
    const double gems = game.wallet(CurrencyTypes::Gem);
    sendGems(game, 50);
    losesReceipts = true;
    game.restart();
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
    const auto& losses = game.record<BackendLostEvent>();
    game.frameSeconds = 60;
    game.wait(23.9 * 3600);
    game.service<LocalBackend>().DropNext("Login");
    game.waitUntil("the login's end", [&] { return !losses.empty(); }, 3600);
    game.frameSeconds = 0.05;
    game.waitUntil("the next one", [&] { return game.service<TollmarkPlayfabService>().IsInitialized; });
    game.wait(2);
    publish(LoadMiningGameEvent());
    game.wait(3);
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
}

// Gifts wait while the player is in an event. After a day, the login is renewed and downloads the newer gift.
TEST(OperatorFlow, AGiftThatArrivesWhileAnotherWaitsComesAtTheNextStart) {
    Driver game(eventPlayer());
    enterEvent(game);
    const double gems = game.wallet(CurrencyTypes::Gem);
    sendGems(game, 50);
    game.restart();
    sendGems(game, 70);
    game.pause(TimeSpan::FromHours(25));
    game.backToLevel();
    leaveEvent(game);
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
    for (int start = 1; start <= 2; ++start) {
        game.restart();
        game.backToLevel();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50 + 70);
    }
}

TEST(OperatorFlow, WhatCouldNotBeSavedStaysOnTheBackend) {
    Tester game;  // a tester, because the game re-enables saving at startup for all other players
    game.service<Preferences>().setInt("Debug_BlockSaving", 1);
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteDebugPassword": "Toffee"},
        "PlayerData": {"BackFill": {"LIFETIMEPURCHASECOUNT": "4"}}})");
    game.restart();
    game.wait(1);
    game.service<Preferences>().remove("Debug_BlockSaving");
    ASSERT_TRUE(game.service<Preferences>().save());
    game.kill();
    game.start();
    EXPECT_EQ(game.account().CohortingTrackingSaveData->LifetimePurchaseCount, 4);
}

TEST(OperatorFlow, ErrorReportsCanBeSwitchedOnFromAfar) {
    Driver game({.startsByHand = true});
    serveConfig(game, R"("RemoteConfigData_Reports": {"TollmarkPlayfabSettings": [{"Key": "ClientSettings",
        "NestedChanges": [{"Key": "LoggingSettings", "NestedChanges": [{"Key": "LogErrors", "Value": true}]}]}]})");
    game.start();
    game.expectError("a sticky floor");
    logError("a sticky floor");
    game.wait(1);
    Task<Answer<std::vector<TelemetryEvent>>> events = game.service<LocalBackend>().GetTelemetryEvents();
    game.waitUntil("the events", [&] { return events.done(); });
    EXPECT_EQ(events.result().Result.back().Payload["LogMessage"].asText(), "a sticky floor");
}

TEST(OperatorFlow, AMistakeInTheOrdersNeitherLiftsNorRepeatsThem) {
    const std::string orders = R"({"TitleData": {"FeatureLocks": {"Store": true}},
        "Inventory": [{"ItemId": "GenericXsollaPurchase"}]})";
    Driver game({.startsByHand = true});
    giveOrders(game.dataFolder(), orders);
    game.start();
    EXPECT_EQ(game.service<IRemoteFeatureLocks>().RemoteLockedFeatures.size(), 1u) << "before any refresh";
    game.frameSeconds = 0.5;
    game.expectError("orders.json");
    game.expectError("No Xsolla Purchase Data");  // so the item stays in the inventory, and can be counted
    giveOrders(game.dataFolder(), orders.substr(0, orders.size() - 1));
    game.wait(35);
    EXPECT_EQ(game.service<IRemoteFeatureLocks>().RemoteLockedFeatures.size(), 1u);
    game.restart();
    giveOrders(game.dataFolder(), orders);
    game.restart();
    EXPECT_EQ(ServerService::User().Inventory->Items.size(), 1u);
}

TEST(OperatorFlow, TheExampleOfOrdersWorks) {
    Driver game({.startsByHand = true});
    giveOrders(game.dataFolder(), *readFile(ContentFiles::folder() + "/backend/orders.example.json"));
    game.start();
    EXPECT_EQ(workerCost(), 5);
    EXPECT_EQ(RemoteConfigService::AllSplitTestsActive->size(), 2u);
    const bool isQuick = RemoteConfigService::AllSplitTestsActive->back() == "SpawnerQuick";
    EXPECT_EQ(Asset<WorkerSettings>("settings/level/Workers")->SpawnsPerSpawnerLevel, isQuick ? 6 : 10);
    EXPECT_EQ(*CohortingService::CohortingProfiles, (Names{"Everyone", "NewPlayer", "Buyers", "BigSpender"}));
}

TEST(OperatorFlow, NewNumbersComeAfterTwelveHoursOrByForce) {
    Driver game({.startsByHand = true});
    const auto costAfter = [&](int served, double hours, const char* more = "") {
        serveCost(game, served, more);
        if (game.isRunning()) game.close();
        game.start(TimeSpan::FromHours(hours));
        return workerCost();
    };
    EXPECT_EQ(costAfter(1, 0), 1);
    EXPECT_EQ(costAfter(2, 11), 1);
    EXPECT_EQ(costAfter(2, 1.1), 2);
    EXPECT_EQ(costAfter(3, 0, R"("TitleData": {"RemoteUpdateSettings": {"RemoteConfigForceVersion": 3}},)"), 3);
    game.service<Preferences>().setInt("RemoteConfigForceUpdate", 1);
    EXPECT_EQ(costAfter(4, 0), 4);
    EXPECT_EQ(costAfter(5, 0), 4);
    game.service<Preferences>().setText("firebase:remote_config:values", "damaged");
    game.expectError("firebase:remote_config:values");
    EXPECT_EQ(costAfter(6, 0), 6);
    game.service<Preferences>().setText("LocalRemoteConfigKey",
                                        format(R"([{{"Active": true, "Value": {}}}, {{"Value": {}}}])",
                                               Json(costChange(20)).write(), Json(costChange(30)).write()));
    EXPECT_EQ(costAfter(6, 0), 20);
    game.service<Preferences>().remove("LocalRemoteConfigKey");
}

// After an update, the game fetches the remote config again, however fresh the cached values are. If the first start is
// killed during the fetch, or has no backend, the next start fetches it.
TEST(OperatorFlow, ANewBuildFetchesNewNumbersOnce) {
    for (const std::string silent : {"", "GetRemoteConfig", "Login"}) {
        SCOPED_TRACE(silent);
        LocalBackend* backend = nullptr;
        Driver game({.prepare = [&](Scope& program) { backend = &program.get<LocalBackend>(); }, .startsByHand = true});
        if (silent == "Login") {
            for (const char* error : {"there was no answer", "automatically login", "No user logged in"})
                game.expectError(error);
        }
        serveCost(game, 1);
        game.start();
        game.close();

        serveCost(game, 2, R"("PlayerData": {"LocalDeviceData": {"VersionUsed": "0.1"}},)");
        game.launch();
        backend->Unanswered = silent;
        game.wait(silent == "GetRemoteConfig" ? 3 : 15);
        backend->Unanswered = "";
        game.waitUntil("the login", [&] { return game.service<TollmarkPlayfabService>().IsInitialized; });
        game.wait(1);
        game.kill();

        serveCost(game, 3);
        game.start();
        EXPECT_EQ(workerCost(), silent.empty() ? 2 : 3);
    }
}

TEST(OperatorFlow, AMistypedVersionKeepsNobodyOut) {
    Driver game({.startsByHand = true});
    game.expectError("orders.json:1: the RemoteVersion is no number");
    serveConfig(game, R"("RemoteVersion": "two")");
    game.start();

    // The cached values may contain the same error.
    game.service<Preferences>().setText("firebase:remote_config:values", R"({"RemoteVersion": "two"})");
    serveConfig(game, R"("RemoteVersion": "2")");
    game.restart();
    EXPECT_EQ(game.service<Preferences>().getText("firebase:remote_config:values").find("two"), std::string::npos);
}

TEST(OperatorFlow, AFailedFetchStopsOnlyTheFirstStart) {
    bool fails = true;
    Driver game({.prepare =
                     [&](Scope& program) {
                         for (int i = 0; fails && i < 9; ++i) {
                             for (const char* operation : {"InitializeRemoteConfig", "GetRemoteConfig"})
                                 program.get<LocalBackend>().FailNext(operation, {});
                         }
                     },
                 .startsByHand = true});
    for (const char* error :
         {"Second Catch", "Failed to find remote config version 0", "Could Not Fetch Firebase Changes"})
        game.expectError(error);
    const auto& errors = game.record<UIShowErrorPopupEvent>();
    game.launch();
    game.wait(3);
    EXPECT_EQ(errors.size(), 1u);
    fails = false;
    game.restart();
    fails = true;
    for (int start = 1; start <= 2; ++start) game.restart(TimeSpan::FromDays(1));
}

TEST(OperatorFlow, ThePasswordOpensChangesForTestersAndIsNotKept) {
    Driver game({.startsByHand = true});
    serveConfig(game, R"("RemoteDebugPassword": "OPENSESAME", "RemoteConfigDebugData_Cost": )" + costChange(1));
    std::string all;
    const LogListener listener([&](const LogEntry& entry) { all += entry.text; });
    game.start();
    EXPECT_NE(workerCost(), 1);
    *game.account().DebugPassword = DebugPassword("OPENSESAME");
    game.restart();
    EXPECT_EQ(workerCost(), 1);
    all += *readFile(game.dataFolder() + "/preferences.json");
    EXPECT_EQ(all.find("OPENSESAME"), all.npos);
}

TEST(OperatorFlow, APlayerKeepsTheFirstVariant) {
    const std::string settings = format(
        R"({{"type": "GlobalABTestFallbackRemoteConfigSettings", "GroupedFallbackData": [{{"LinkedFallBackData": [
        {{"VarientKey": "A", "VarientJson": {}}}, {{"VarientKey": "B", "VarientJson": {}}}]}}]}})",
        costChange(11), costChange(12));
    Driver game({.content = {{"settings/backend/GlobalABTestFallbackRemoteConfigSettings.json", settings}},
                 .startsByHand = true});
    const auto costWith = [&](const char* variant, int cost) {
        serveConfig(
            game,
            format(R"("SplitTestName_Cost": "{}", "RemoteConfigData_ABTest_Cost": {}, "RemoteConfigData_Plain": {})",
                   variant, costChange(cost), costChange(9)));
        if (game.isRunning()) game.close();
        game.start(TimeSpan::FromHours(13));
        return workerCost();
    };
    EXPECT_EQ(costWith("A", 1), 1);
    EXPECT_EQ(costWith("B", 2), 11);
    EXPECT_EQ(*RemoteConfigService::AllSplitTestsActive, (Names{"RemoteConfigData_Plain", "A"}));
    EXPECT_EQ(costWith("Ungrouped", 3), 3);
    EXPECT_TRUE(game.account().AllRecordedABTests.empty());
    game.service<Preferences>().setInt("RemoteConfigBlockABTests", 1);
    EXPECT_EQ(costWith("B", 2), 9);
    game.close();
}

TEST(OperatorFlow, WhatOneDocumentTakesOffAShelfMovesNothingUnderTheNext) {
    const auto change = [](int place, const char* field, const char* value) {
        return format(R"({{"rewards/Store": [{{"Key": "AllElixirStoreItems", "NestedChanges": [
            {{"Key": "{}", "NestedChanges": [{{"Key": "{}", "Value": "{}"}}]}}]}}]}})",
                      place, field, value);
    };
    Driver game({.startsByHand = true});
    serveConfig(game, format(R"("RemoteConfigData_A": {}, "RemoteConfigData_B": {})", change(0, "Reward", "null"),
                             change(1, "GemCost", "777")));
    game.expectError("an item needs its Reward");
    game.start();
    const auto& shelf = Asset<StoreSettings>("settings/rewards/Store")->AllElixirStoreItems;
    ASSERT_EQ(shelf.size(), 2u);
    EXPECT_EQ(shelf[0].GemCost, 777);
}

TEST(OperatorFlow, CohortsFollowWhatThePlayerDoes) {
    Driver game;
    EXPECT_EQ(*CohortingService::CohortingProfiles, (Names{"Everyone", "NewPlayer", "NonBuyers"}));
    for (const float cost : {40.f, 9.5f}) publish(IAPPurchasedEvent{cost});
    for (int i = 0; i < 10; ++i) publish(OnAdFinishedEvent());
    publish(LTERewardsClaimedEvent{"Winter", 12, 3});
    game.restart(TimeSpan::FromDays(3));
    CohortingService::AddStaticCohort("Boxes");
    CohortingService& cohorts = game.service<CohortingService>();
    cohorts.UpdatePlayerCohort();
    EXPECT_EQ(*CohortingService::CohortingProfiles, (Names{"Everyone", "Buyers", "BigSpender", "AdWatcher", "Boxes"}));
    EXPECT_EQ(game.service<Preferences>().getText("PreviousCohorts"), "Everyone,Buyers,BigSpender,AdWatcher,");

    using enum CohortingTrackedParamaterTypes;
    using enum ConditionalTypes;
    for (const CohortConditionalCheck& exact : {CohortConditionalCheck{DaysSinceInstall, Equals, 3},
                                                {CurrentStage, Equals, 1},
                                                {LifetimeSpend, Equals, 50},
                                                {DaysSinceLastPurchase, Equals, 3},
                                                {LifetimeAmountOfPurcahses, Equals, 2},
                                                {AverageMonthlySpend, Equals, 25},
                                                {WeeklyAdsWatched, Equals, 10},
                                                {LastLTEFlagCount, Equals, 12, "Winter"},
                                                {LastLTEFlagCount, Equals, 0, "Summer"},
                                                {LastLTELeaderboardPosition, Equals, 3, "Winter"},
                                                {LastSeenInDays, Equals, 3}}) {
        std::string met;  // whether each comparison holds for a limit one below, at and one above the actual value
        for (const ConditionalTypes type : {Equals, EqualToOrGreaterThan, EqualToOrLessThan, GreaterThan, LessThan}) {
            for (const int off : {-1, 0, 1})
                met +=
                    cohorts.IsConditionMet({exact.TrackingParamater, type, exact.Value + off, exact.LTEID}) ? 'x' : '.';
        }
        EXPECT_EQ(met,
                  ".x."
                  "xx."
                  ".xx"
                  "x.."
                  "..x")
            << enumName(exact.TrackingParamater);
    }
    EXPECT_FALSE(cohorts.IsConditionMet({LastLTELeaderboardPosition, LessThan, 1000, "Summer"}));
    EXPECT_TRUE(cohorts.IsConditionMet({.TrackingParamater = OwnsADFree, .Enabled = false}));

    game.close();
    game.launch(TimeSpan::FromDays(40));
    game.waitUntil("the services", [] { return ServiceUtilities::TryGetServiceItem<CohortingService>(); });
    CohortingService& later = game.service<CohortingService>();
    EXPECT_EQ(later.CurrentCohortProfile.size(), 4u) << "those of the last run";
    game.wait(3);
    EXPECT_EQ(*CohortingService::CohortingProfiles, (Names{"Everyone", "Buyers", "BigSpender", "Returning"}));
    EXPECT_EQ(later.GetTotalAverageMonthlySpend() + later.GetTotalAdWatches(), 0);
    EXPECT_EQ(later.CohortingTrackingSaveData().AllPurchases.size(), 1u);
    game.close();
}

TEST(SignInDialog, AsksThePlayerOverTheGame) {
    Driver game;
    MockPlatformDialog& dialog = game.service<MockPlatformDialog>();
    EXPECT_FALSE(dialog.Shown()) << "no start asks";
    for (const char* button : {"1", "0"}) {
        Task<std::string> token =
            ServerService::ServerInterpreter().Account(LoginKinds::GooglePlay).SignIn(LoginFlags::AllMethods);
        game.waitUntil("the dialog", [&] { return dialog.Shown(); });
        game.wait(1);
        EXPECT_EQ(game.pressables().size(), 2u);
        game.picture("SignInDialog");
        game.tap(*dialog.Shown()->child(std::string("Page/Buttons/") + button));
        game.waitUntil("the token", [&] { return token.done(); });
        EXPECT_EQ(token.result().empty(), *button == '1');
        EXPECT_FALSE(dialog.Shown());
    }
}
