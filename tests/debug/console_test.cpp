#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/SaveVersion.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/ConsoleView.h"
#include "debug/console/KeptLog.h"
#include "debug/tester.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/platform/clipboard.h"
#include "engine/storage/preferences.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/camera/CameraController.h"
#include "support/orders.h"

using namespace TollmarkPanelIds;

namespace {

SceneObject& row(const std::string& path) { return inConsole("Tray/Options/Page/Rows/Content/" + path); }
std::string shownAt(SceneObject& element) { return element.getBelow<Label>()->text(); }

void openCategory(Driver& game, const std::string& name) {
    if (!ConsoleView::Find()->IsOpen()) game.tap(inConsole("Open"));
    if (SceneObject& back = inConsole("Tray/Options/Page/Back"); back.activeInHierarchy()) game.tap(back);
    game.frame();
    game.tap(inConsole("Tray/Options/Categories/Content/" + name));
}

void untilItQuits(Driver& game) {
    for (int frames = 0; !game.wantsToQuit(); ++frames, game.frame()) ASSERT_LT(frames, 400);
    game.close();
}

}  // namespace

TEST(Console, OnlyTheRightPasswordOpensIt) {
    Driver game({.startsByHand = true});
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteDebugPassword": "Toffee"}})");
    game.start();
    for (const char* password : {"Fudge", "Toffee"}) {
        EXPECT_FALSE(ConsoleView::Find());
        EXPECT_TRUE(game.service<DebugOptionRegistry>().Categories().empty());
        EXPECT_EQ(game.service<KeptLog>().Count(), 0);
        *game.account().DebugPassword = DebugPassword(password);
        game.restart();
    }
    game.picture("closed");
    game.tap(inConsole("Open"));
    EXPECT_TRUE(ConsoleView::Find()->IsOpen());
    game.picture("categories");
    game.back();
}

TEST(Console, ItsRowsAnswerTouchesAlsoWhileTheGameIsPaused) {
    Tester game({.level = 3});
    openCategory(game, "Speed Scale Options");
    game.tap(row("Pause"));
    game.frame();
    EXPECT_EQ(shownAt(row("CurrentScaleSpeed/Value")), "0");

    openCategory(game, "Time Options");
    const DateTime before = game.service<ITimeService>().Now();
    game.tap(row("AmountOfTimeToSkip/Field"));
    game.type("2h 30m");
    game.picture("typing");
    game.tap(row("SkipActualTime"));  // without pressing Enter first
    EXPECT_EQ((game.service<ITimeService>().Now() - before).Ticks, TimeSpan::FromMinutes(150).Ticks);
    game.tap(row("ToggleUseLocalTime/Switch"));
    EXPECT_EQ(game.read("Time Options", "ToggleUseLocalTime"), "False") << "skipping had turned it on";

    openCategory(game, "Localisation Options");
    game.tap(row("CurrentLanguage/Previous"));
    game.frame();
    EXPECT_EQ(shownAt(row("CurrentLanguage/Value")), "Spanish");
    game.picture("stepper");

    openCategory(game, "Device Options");
    game.tap(inConsole("Tray/Height"));
    game.picture("tall");
    game.tap(row("ClearOnlyLocalSaveDataAndQuit"));
    untilItQuits(game);
}

TEST(Console, EscapeClosesItAndNothingElse) {
    Tester game;
    game.tap(HUD, "Settings");
    game.waitFor(POPUP_SETTINGS);
    game.tap(inConsole("Open"));
    game.back();
    game.wait(1);
    EXPECT_FALSE(ConsoleView::Find()->IsOpen());
    EXPECT_TRUE(game.shows(POPUP_SETTINGS));
}

TEST(Console, ItsListsScrollWithoutTheLevelBehind) {
    Tester game({.level = 5});
    const auto row = [&game] { return game.service<CameraController>().GetCameraPos(); };
    game.tap(inConsole("Open"));
    const Rectangle& list = *inConsole("Tray/Options/Categories").rectangle();
    const Vec2 middle = list.toScreen(list.rect().center());
    const float before = row();
    game.swipe(middle, middle - Vec2{0, 300}, 6);
    game.wait(1);
    EXPECT_EQ(row(), before);

    const Vec2 free{middle.x, Screen::current().size().y * 0.75f};
    game.swipe(free, free - Vec2{0, 300}, 6);
    game.wait(1);
    EXPECT_NE(row(), before) << "beside the tray it scrolls as ever";
    game.back();
}

TEST(Console, TheLogCountsRepeatsAndShowsAnEntryWhole) {
    Tester game;
    EXPECT_GT(game.service<KeptLog>().Count(), 0) << "it has heard the start";
    game.wait(2);  // wait until third-party services have finished logging their startup
    for (int i = 0; i < 2100; ++i) logInfo("Line {}", i);
    for (int i = 0; i < 3; ++i) logWarning("Fudge <b>is</b> low\nin the second bakery");
    game.tap(inConsole("Open"));
    game.tap(inConsole("Tray/LogTab"));
    game.wait(0.2);
    game.picture("log");
    EXPECT_EQ(shownAt(inConsole("Tray/Log/Entries/Content/1999/Count")), "×3");
    game.tap(inConsole("Tray/Log/Entries/Content/1999"));
    EXPECT_TRUE(shownAt(inConsole("Tray/Log/Entry/Whole")).starts_with("Fudge <b>is</b> low\nin the second bakery\n"));
    game.picture("entry");
    game.back();
}

TEST(Console, TheInterfaceCanBeHiddenButNotTheConsole) {
    Tester game;
    openCategory(game, "Performance Options");
    game.tap(row("ToggleUI"));
    game.picture("hidden");
    EXPECT_FALSE(game.canTap(HUD, "Settings"));
    game.tap(row("ToggleUI"));
    EXPECT_TRUE(game.canTap(HUD, "Settings"));
    game.back();
}

namespace {
struct SamplePage : BaseDebugOptions {
    SamplePage() {
        category("Sample");
        field("Level", level).range(1, 20);
        field("Count", count);
        field("Share", share);
        button("Throw", [] { throw Error("on purpose"); });
        button("Again", [this] { button("Again", [this] { level = 7; }); });
    }
    int level = 5, count = 5;
    float share = 5;
};
}  // namespace

TEST(Console, TypedNumbersAreCheckedAndAnOptionMayThrowOrReplaceItself) {
    Tester game;
    Scope pages("Sample", &game.service<Scope>());
    pages.eager<SamplePage>();
    pages.build();
    const struct {
        const char *option, *typed, *shown;
    } cases[] = {{"Level", "nan", "5"},           {"Level", "", "5"},    {"Level", "3 apples", "5"},
                 {"Level", " 12 ", "12"},         {"Level", "0", "1"},   {"Level", "99", "20"},
                 {"Count", "1e30", "2147483647"}, {"Count", "-1", "-1"}, {"Share", "inf", "5"},
                 {"Share", "0.1", "0.1"}};
    for (const auto& [option, typed, shown] : cases) {
        game.write("Sample", option, typed);
        EXPECT_EQ(game.read("Sample", option), shown) << option << " = " << typed;
    }
    game.expectError("on purpose");
    game.press("Sample", "Throw");
    game.press("Sample", "Again");
    game.press("Sample", "Again");
    EXPECT_EQ(game.read("Sample", "Level"), "7");
    EXPECT_EQ(game.registry().OptionsIn("Sample").size(), 5u);
}

TEST(DevicePage, ACopiedSaveIsAnotherAccountsNextStart) {
    std::string copied;
    {
        Tester first({.level = 4});
        first.expectError("Save data copied to clipboard!");
        const auto& copies = first.record<CopyToClipboard>();
        first.press("Device Options", "CopySaveDataToClipboard");
        copied = copies.at(0).text;
    }
    Tester game({.level = 2, .date = DateTime::Of(2026, 9, 1), .seed = 2});
    game.restart();  // uploads this game, so that the cloud has a newer save than the copied one
    game.expectError("could not load save game because");
    for (const std::string& text : {std::string(), std::string("{}"), copied.substr(0, copied.size() / 2)}) {
        game.write("Device Options", "SaveDataJson", text);
        game.press("Device Options", "LoadSaveData");
        game.wait(1);
        EXPECT_FALSE(game.wantsToQuit());
    }
    openCategory(game, "Device Options");
    game.tap(row("SaveDataJson/Field"));
    Pointer::current().press(Key::End);
    game.frame();
    game.type(copied.substr(copied.size() / 2));
    EXPECT_LT(shownAt(row("SaveDataJson/Field/Window/Text")).size(), 500u) << "only what is seen is laid out";
    game.tap(row("LoadSaveData"));
    untilItQuits(game);
    game.start();
    EXPECT_EQ(game.level(), 4);
}

TEST(DevicePage, WhoHasLostTheConsoleSavesAgain) {
    Tester game;
    game.write("Device Options", "BlockGameFromSaving", "True");
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteDebugPassword": "Fudge"}})");
    game.restart();
    ASSERT_FALSE(ConsoleView::Find());
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.grant(CurrencyTypes::Gem, 7);
    game.restart();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 7);
}

TEST(DevicePage, ClearingTheCloudKeepsTheDevicesSave) {
    Tester game({.level = 3});
    game.press("Speed Scale Options", "Pause");
    game.press("Device Options", "ClearOnlyPlayfabSaveDataAndQuit");
    untilItQuits(game);
    game.start();
    EXPECT_EQ(game.level(), 3);
    EXPECT_EQ(game.account().SaveVersion->SaveGameSource, "LocalSaveFile");
}

TEST(DevicePage, ClearingAllLeavesNothingHereOrInTheCloud) {
    Tester game({.level = 3});
    game.restart();  // uploads the save, so that it is in the cloud too
    game.write("Time Options", "ToggleUseLocalTime", "True");
    game.press("Device Options", "ClearAllSaveDataAndQuit");
    untilItQuits(game);
    game.start();
    EXPECT_EQ(game.level(), 1);
    EXPECT_FALSE(game.service<Preferences>().has("Debug_UseLocalTime"));
    game.close();
}

TEST(CohortPages, ACohortSetByHandStaysAndASystemCanBeLocked) {
    Tester game({.level = 5});
    const std::string page = "Cohorting Profiles Options";
    game.write(page, "BigSpender", "True");
    game.write("Cohorting Paramaters Options", "AddWatchDate", "03/03/2026 12:00:00");
    game.press("Cohorting Paramaters Options", "AddAdWatch");  // this normally recalculates the cohorts
    EXPECT_EQ(game.read(page, "ForceOverrideCohorting") + game.read(page, "BigSpender"), "TrueTrue");
    EXPECT_EQ(game.read("Cohorting Paramaters Options", "TotalAdsWatched"), "1");

    game.write("System Unlocks", "CardsScreen", "False");
    EXPECT_FALSE(game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::CardsScreen));

    game.write("System Unlocks", "BlockRemoteSystemLockingOfFeatures", "True");
    game.restart();
    EXPECT_TRUE(game.service<SystemUnlockingService>().BlockRemoteLockingFeatures);
}

TEST(SystemUnlocksPage, TheBlockOfRemoteLocksIsKept) {
    const std::string page = "System Unlocks", block = "BlockRemoteSystemLockingOfFeatures";
    Tester game({.level = 5, .prepare = [](Scope&) {
                     Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemsForcedLocked = {
                         SystemUnlockingTypes::Store};
                 }});
    EXPECT_EQ(game.read(page, "Store"), "False");
    game.write(page, block, "True");
    game.restart();
    EXPECT_EQ(game.read(page, block) + game.read(page, "Store"), "TrueTrue");
}

TEST(TimePage, TheClockStopsStartsAgainAndHasALimit) {
    Tester game;
    game.press("Time Options", "SpeedDown");
    EXPECT_EQ(game.read("Time Options", "CurrentSpeed"), "x0");
    game.press("Time Options", "SpeedUp");
    EXPECT_EQ(game.read("Time Options", "CurrentSpeed"), "x1");
    for (int i = 0; i < 20; ++i) game.registry().Press({"Time Options", "SpeedUp"});
    EXPECT_EQ(game.read("Time Options", "CurrentSpeed"), "x65536");
    game.press("Time Options", "SetNormalSpeed");
    game.write("Time Options", "AmountOfTimeToSkip", "3000000d");
    game.press("Time Options", "SkipActualTime");
    EXPECT_EQ(game.service<ITimeService>().Now().Year(), 2026);
}

TEST(TimePage, TheOfflinePopupShowsAnHourAndItsEarnings) {
    Tester game({.level = 5});
    const auto& greetings = game.record<SetOfflineEarningsPopupEvent>();
    game.press("Time Options", "TriggerOfflineEarningsPopup");
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    const auto& [seconds, earned] = greetings.at(0);
    EXPECT_NEAR(seconds, 3600, 10);
    EXPECT_GT(earned, 0);
}

TEST(RemoteConfigPage, OverridesAreKeptAndLeafedThrough) {
    Tester game;
    const std::string page = "Remote Config";
    for (const char* key : {"first", "second", "third"}) {
        game.write(page, "KeyToAdd", key);
        game.write(page, "ValueToAdd", "{}");
        game.press(page, "AddNewKey");
    }
    game.press(page, "NextConfigKey");
    game.press(page, "ToggleActiveConfigKey");
    game.press(page, "NextConfigKey");
    game.press(page, "RemoveConfigKey");
    EXPECT_EQ(game.read(page, "RemoteConfigKey"), "first");
    game.restart();
    game.press(page, "PreviousConfigKey");
    EXPECT_EQ(game.read(page, "RemoteConfigKey"), "second");
    EXPECT_EQ(game.read(page, "IsActive"), "False");
}
