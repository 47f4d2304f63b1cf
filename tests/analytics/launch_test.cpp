#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <utility>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/IAdsService.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "analytics/launch/LaunchAllExternalTools.h"
#include "analytics/launch/TollmarkLaunchAllExternalTools.h"
#include "analytics/launch/TrackingConsent.h"
#include "app/api/AppPanelIds.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "outside/AdMediation.h"
#include "outside/DeviceId.h"
#include "outside/SimulatedFaults.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "outside/outside_game.h"
#include "outside/partners/LocalPartners.h"
#include "outside/partners/PartnerMessageLog.h"
#include "shop/store_dialog.h"
#include "support/ads.h"
#include "support/driver.h"
#include "support/log_recorder.h"

namespace launch {
using enum LaunchStep;
using Faults = SimulatedFaults;

LaunchSettings& settings() { return *Asset<LaunchSettings>(LaunchSettings::Address); }

void waitForAVideo(Driver& game) {
    game.waitUntil("a video is ready", [&] { return game.service<IAdsService>().HasAdLoaded(); });
}

TEST(Launch, StartsThePartnersInOrderTiesTheirIdsAndEndsWithTheAdvertisements) {
    Driver game({.startsByHand = true});
    const auto& starts = game.record<SDKInitialisationAnalyticEvent>();
    const auto& details = game.record<UpdateAdjustDetailsEvent>();
    game.start();
    waitForAVideo(game);

    std::string order;
    for (const auto& each : starts) {
        const bool isOurs = each.SDKVersion != "n/a" || each.SDKName == "Adjust" || each.SDKName == "AppLovin";
        if (isOurs && each.Status == SDKInitialisationAnalyticEvent::StatusTypes::Completed)
            order += each.SDKName + " ";
    }
    EXPECT_EQ(order, "Adjust Firebase Qonversion AppLovin ");
    std::map<int, std::string> numbers;
    for (const auto& each : starts)
        EXPECT_EQ(numbers.try_emplace(each.SequenceNum, each.SDKName).first->second, each.SDKName);
    ASSERT_EQ(details.size(), 2u);
    EXPECT_EQ(details[0].AdjustID, "adjustIdUnset");
    EXPECT_EQ(details[1].AdjustID.size(), 32u);
    EXPECT_EQ(details[1].Attribution->Campaign, "word_of_mouth");
    auto& purchases = game.service<LocalPurchaseAnalytics>();
    EXPECT_EQ(purchases.UserProperties["AdjustAdId"], details[1].AdjustID);
    EXPECT_EQ(purchases.UserProperties["DeltaDNA"], game.service<ITrackingIds>().AnalyticsUserId());
    EXPECT_FALSE(purchases.Config->IsSandbox);
    EXPECT_TRUE(game.service<LocalAttribution>().GlobalParameters.contains("PlayfabID"));
}

TEST(Launch, TheLevelStartsAndAVideoLoadsWhateverAPartnerDoes) {
    const struct {
        const char* operation;
        Faults::Kind fault;
        const char* error;
    } cases[] = {{"GetDebugIds", Faults::Fails, "[Debug Lookup] failed"},
                 {"UpdateConsent", Faults::Fails, "OnConsentInfoUpdated: [2]"},
                 {"UpdateConsent", Faults::Throws, "UpdateConsent broke off"},
                 {"UpdateConsent", Faults::Silent, "no answer"},
                 {"StartAttribution", Faults::Throws, "steps experienced errors: Adjust"},
                 {"RequestDeviceId", Faults::Silent, "Adjust ID update has timed out"},
                 {"CheckAndFixDependencies", Faults::Fails, "Could not resolve all Firebase dependencies"},
                 {"CheckAndFixDependencies", Faults::Silent, "Firebase step experienced an error"},
                 {"StartPurchaseAnalytics", Faults::Throws, "Error initializing Qonversion"},
                 {"Initialise", Faults::Fails, "The online services did not start"},
                 {"Initialise", Faults::Silent, "The online services did not start"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.operation);
        Driver game({.prepare = [&](Scope& program) { program.get<Faults>().Of[each.operation] = each.fault; },
                     .startsByHand = true});
        game.expectError(each.error);
        game.expectError("");
        game.frameSeconds = 0.2;
        game.start();
        waitForAVideo(game);
        if (each.fault == Faults::Fails)
            EXPECT_LT(game.time(), settings().secondsBeforeIdUpdatesTimeout) << "who has failed is not waited for";
    }
}

TEST(Launch, AVideoPlaysWhenAllPartnersMisbehaveAtOnce) {
    for (const Faults::Kind fault : {Faults::Fails, Faults::Throws, Faults::Silent}) {
        SCOPED_TRACE(fault);
        const auto spoil = [=](Scope& program) {
            settings()._cmpDebugSettings.DebugGeography = CmpDebugGeography::EEA;
            for (const char* operation :
                 {"CheckAndFixDependencies", "GetDebugIds", "Initialise", "LoadConsentForm", "LogBreadCrumb",
                  "LogEvent", "LogException", "RecordEvent", "RequestDeviceId", "SetConsent", "SetGlobalParameter",
                  "SetUserProperty", "StartAttribution", "StartDataCollection", "StartPurchaseAnalytics",
                  "SyncPurchases", "TrackAdRevenue", "TrackEvent"})
                program.get<Faults>().Of[operation] = fault;
        };
        Driver game({.level = 4, .prepare = spoil, .startsByHand = true});
        game.expectError("");
        game.frameSeconds = 0.2;
        game.launch();
        game.waitFor(TollmarkPanelIds::HUD, 60);
        game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
        waitForAVideo(game);
        game.backToLevel();
        game.tap(TollmarkPanelIds::HUD, "IncomeBoost");
        game.tap(TollmarkPanelIds::POPUP_ADWATCH_INCOMEBOOST, "Video/Ready");
        watchAd(game);
        EXPECT_GT(game.service<IncomeBoostsService>().TimeRemaining().TotalSeconds(), 0);
    }
}

TEST(Launch, TheConsentFormComesOnceAndMayTakeItsTime) {
    Driver game({.prepare = [](Scope&) { settings()._cmpDebugSettings.DebugGeography = CmpDebugGeography::EEA; },
                 .startsByHand = true});
    game.launch();
    game.frameSeconds = 1;
    game.wait(300);
    game.frameSeconds = 0.05;
    game.picture("consent_form");
    EXPECT_EQ(game.topPanel(), TollmarkPanelIds::SPLASH_SCREEN);
    pressOnDialog(game, 0);
    game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
    game.restart();
    waitForAVideo(game);
}

TEST(Launch, AMistakeInItsSettingsStopsItButNotTheGame) {
    const std::pair<void (*)(Scope&), const char*> cases[] = {
        {[](Scope&) { settings().stepOrder = {Cmp, Analytics, Firebase}; }, "Analytics is a disallowed LaunchStep."},
        {[](Scope&) { settings().adjustConfig->AutoStart = true; }, "should not be configured to auto-start"}};
    for (const auto& [spoil, error] : cases) {
        Driver game({.prepare = spoil, .startsByHand = true});
        game.expectError(error);
        game.start();
        EXPECT_EQ(game.service<TollmarkLaunchAllExternalTools>().StageOf(Firebase), LaunchStepStages::NotStarted);
        EXPECT_FALSE(game.service<IAttribution>().ArePartnersLaunched);
    }
}

// Tests the launcher without the game, including options that the game does not use.
struct LaunchSteps : testing::Test {
    TemporaryFolder data;
    LogRecorder log;
    OutsideGame game{data};
    LaunchAllExternalTools& tools = make<LaunchAllExternalTools>();

    template <class T>
    T& make() {
        game.scope.service<T>();
        return game.scope.get<T>();
    }
};

TEST_F(LaunchSteps, TheQueueAddsWhatAStepNeedsAndDropsDoubles) {
    const struct {
        std::vector<LaunchStep> order, queue;
        const char* complaint;
    } cases[] = {
        {{Att, Firebase, Firebase}, {Att, Firebase}, "Step Firebase exists in launch order more than once!"},
        {{DebugUser, Cmp, Firebase}, {DebugUser, Att, Cmp, Firebase}, "required for the current step Cmp."},
        {{Att, MaxSdk, UpdateIds}, {Att, UpdateIds, MaxSdk}, "Step UpdateIds exists"},
        {{Att, Adjust, Firebase, Analytics, UpdateIds}, {Att, Firebase, Analytics, UpdateIds}, "depends on Adjust"}};
    settings().adjustConfig->AutoStart = true;
    for (const auto& each : cases) {
        settings().stepOrder = each.order;
        EXPECT_EQ(tools.GenerateSteps(), each.queue) << each.complaint;
        EXPECT_TRUE(log.has(each.complaint)) << each.complaint;
    }
}

TEST_F(LaunchSteps, TheSlowLaunchRunsAllAndHandsItsValuesOn) {
    settings().stepOrder = {Analytics};
    settings().qonversionConfig->KidsModeDefault = true;
    settings().sendMaxRevenueEventsToFirebaseAnalytics = true;
    game.preferences.setText("FirstLaunchTimeStamp", "1700000000123");
    game.preferences.setText("DDSDK_USER_ID", "old-friend");
    game.scope.get<IPartnerAnalytics>().SetConsent(true);
    game.wait(tools.SlowAutomaticLaunch({.launchEnvironment = LaunchEnvironment::Development,
                                         .kidModeOverride = false,
                                         .reportUncaughtExceptionsAsFatal = false}));
    game.game.run(2);
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(tools.AnalyticsId, "old-friend");
    EXPECT_TRUE(tools.IsMaxSdkInitialized);
    auto& partner = game.scope.get<LocalPartnerAnalytics>();
    EXPECT_EQ(partner.UserProperties["custom_random_number"], "23");
    EXPECT_FALSE(partner.ReportsAsFatal);
    const auto& purchases = *game.scope.get<LocalPurchaseAnalytics>().Config;
    EXPECT_TRUE(purchases.IsSandbox && !purchases.IsKidsMode);

    game.scope.get<IAdMediation>().OnAdEvent({.Kind = AdEvent::Kinds::RevenuePaid});
    EXPECT_NE(readFile(data.path() + PartnerMessageLog::File)->find(R"("name":"ad_impression")"), std::string::npos);
}

TEST_F(LaunchSteps, TheAutomaticOneReplacesAFirstLaunchTimeThatIsNoNumber) {
    settings().launchOnStart = true;
    game.preferences.setText("FirstLaunchTimeStamp", "yesterday");
    tools.Start();
    game.game.run(2);
    const std::string time = game.preferences.getText("FirstLaunchTimeStamp");
    EXPECT_EQ(time.size(), 13u);
    EXPECT_EQ(game.scope.get<LocalPartnerAnalytics>().UserProperties["custom_first_open_b"], time);
    EXPECT_TRUE(game.scope.get<LocalPurchaseAnalytics>().Config);
}

TEST_F(LaunchSteps, PartnersKeepNothingWithoutConsent) {
    auto& partner = game.scope.get<IPartnerAnalytics>();
    const auto lines = [&] {
        partner.LogEvent("LTE_Started");
        game.scope.get<IAttribution>().TrackEvent("abc123");
        const Result<std::string> text = readFile(data.path() + PartnerMessageLog::File);
        return text ? std::ranges::count(*text, '\n') : 0;
    };
    EXPECT_EQ(lines(), 0);
    partner.SetConsent(true);
    EXPECT_EQ(lines(), 2);
    partner.SetConsent(false);
    EXPECT_EQ(lines(), 2);
    partner.ResetAnalyticsData();
    EXPECT_EQ(lines(), 0);
}

TEST_F(LaunchSteps, OnlyALookupOfTestersThatFailedIsRepeated) {
    const std::string list = data.path() + "/list.json";
    ContentFiles::addDownloaded("backend/DebugIds.json", list);
    DebugAdID& lookup = make<DebugAdID>();
    const auto search = [&](const std::string& text) {
        EXPECT_TRUE(writeFile(list, text));
        return game.wait(lookup.SearchDebugUser(settings().debugIdConfigLocation));
    };
    EXPECT_FALSE(search("{"));
    EXPECT_TRUE(log.has("[Debug Lookup] failed"));
    EXPECT_TRUE(search(R"({"identifiers": ["other", ")" + game.scope.get<DeviceId>().Text() + R"("]})"));
    EXPECT_TRUE(search("{}"));
}

TEST_F(LaunchSteps, TrackingConsentAsksOnlyWhileItIsUnknown) {
    struct Player : LivingObject, IConfirmationDialog {
        Callback<> Confirm;
        std::string Heard;
        bool ShowDialog(Callback<> confirm, Callback<>) override { return bool(Confirm = confirm); }
        Callback<TrackingConsentState> Ear() {
            return callback([this](TrackingConsentState state) { Heard += enumName(state) + " "; });
        }
    } player;
    const std::string file = data.path() + "/Tracking.json";
    ASSERT_TRUE(writeFile(file, R"({"components": {"TrackingConsent": {}}})"));
    ContentFiles::addDownloaded("Tracking.json", file);
    TrackingConsent& consent = *spawn("Tracking", game.scope).get<TrackingConsent>();
    const auto askAnew = [&] {
        game.preferences.setInt(TrackingConsent::RESULT_PREF_KEY, 0);
        consent.PollTrackingConsent(player.Ear());
        game.game.run(0.2);
    };
    consent.PollTrackingConsent(player.Ear());
    askAnew();
    EXPECT_TRUE(log.has("Assuming denied"));
    EXPECT_EQ(std::exchange(player.Heard, ""), "Denied Denied ");

    consent.inGamePrompt = &player;
    consent.object().setActive(false);
    askAnew();
    consent.object().setActive(true);
    consent.PollTrackingConsent(player.Ear());
    game.game.run(0.2);
    EXPECT_EQ(player.Heard, "");
    player.Confirm();
    game.game.run(0.2);
    EXPECT_EQ(player.Heard, "Authorized Authorized ");
}

}  // namespace launch
