#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "account/api/AccountPanelIds.h"
#include "account/reminders/NotificationQueue.h"
#include "account/reminders/NotificationSettings.h"
#include "account/reminders/PushNotificationService.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/ITimeService.h"
#include "debug/tester.h"
#include "engine/platform/events.h"
#include "engine/storage/files.h"
#include "events/api/LTESettings.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/workers/WorkerFactory.h"
#include "localisation/LocManager.h"
#include "outside/billing/LocalBilling.h"
#include "outside/notifications/LocalNotificationScheduler.h"
#include "rewards/refills/FreeChestSettings.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/store_dialog.h"
#include "support/log_recorder.h"

using namespace TollmarkPanelIds;

namespace {

RecordingNotificationDisplay& desktopOf(Driver& game) {
    return static_cast<RecordingNotificationDisplay&>(*game.service<LocalNotificationScheduler>().Display);
}

// Returns the number of minutes until each notification with this ID is due.
std::vector<int> minutesTo(Driver& game, std::string_view id) {
    std::vector<int> minutes;
    for (const LocalNotification& each : game.service<LocalNotificationScheduler>().Scheduled()) {
        if (each.IntentData == id)
            minutes.push_back(int(std::lround((DateTime(each.FireUtcTicks) - game.now()).TotalMinutes())));
    }
    return minutes;
}

void lookAway(Driver& game, TimeSpan length) {
    publish(ProgramFocused{false});
    game.pause(length);
}

}  // namespace

TEST(Reminders, FullChestsAreToldOnceAndAClickCountsOnce) {
    Driver game({.level = 3, .language = "German"});
    game.wait(2);
    auto& settings = *game.service<ConfigService>().GetDynamicConfig<FreeChestSettings>();
    settings.MaxStorableChests = 3;
    settings.MinutesToRefreshChests = 60;
    FreeChestSaveData& chests = *game.account().MainCampaignData->FreeChestData;
    chests.StoredFreeChests = 1;
    chests.LastFreeChestTimeStamp = (game.service<ITimeService>().Now() - TimeSpan::FromMinutes(20)).Ticks();
    const auto& openings = game.record<PushNotificationOpenedEvent>();

    publish(ProgramFocused{false});
    publish(ProgramPaused{true});  // reschedules all notifications before another frame runs
    EXPECT_EQ(minutesTo(game, "chestTimer"), std::vector{100});
    EXPECT_EQ(minutesTo(game, "returnSevenDays"), std::vector{7 * 24 * 60});
    game.pause(TimeSpan::FromMinutes(101));
    ASSERT_EQ(desktopOf(game).Shown.size(), 1u);
    const auto [number, shown] = *desktopOf(game).Shown.begin();
    EXPECT_NE(shown.Title.find("Truhen"), std::string::npos) << shown.Title;
    EXPECT_TRUE(shown.LargeIcon.ends_with("largeicon_chest.png") && fileExists(shown.LargeIcon) &&
                fileExists(shown.SmallIcon));
    for (const char* picture : {"And-gem.png", "And-sorbet_preview.png"})
        EXPECT_TRUE(fileExists(game.dataFolder() + "/Attachments/" + picture)) << picture;

    desktopOf(game).Clicks = {number + 7, number};
    for (const bool focused : {true, false, true}) publish(ProgramFocused{focused});
    ASSERT_EQ(openings.size(), 1u);
    EXPECT_EQ(openings[0].PushNotificationId, "chestTimer");
    EXPECT_EQ(game.account().AnalyticsSaveData->PushNotificationsTracking.NotificationToClickThroughCount["chestTimer"],
              1);

    ASSERT_TRUE(removeFile(game.dataFolder() + "/Attachments/And-gem.png"));
    game.restart();
    game.wait(2);
    EXPECT_FALSE(fileExists(game.dataFolder() + "/Attachments/And-gem.png")) << "once for each version";
}

TEST(Reminders, TheOneAboutABrokenObstacleComesOnceAndNotToSomebodyWhoLooks) {
    Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......", ".......", ".......")")});
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {2, 0}, -1, true);
    game.wait(1);
    game.drag({2, 0}, {2, 3});
    game.wait(1);
    publish(ProgramFocused{false});
    ASSERT_EQ(minutesTo(game, "ftueInactive"), std::vector{10});
    for (const bool looks : {true, false}) {
        publish(ProgramFocused{looks});
        game.service<LocalNotificationScheduler>().Send(
            {.IntentData = "ftueInactive", .FireUtcTicks = game.now().Ticks() + 1});
        game.wait(0.2);
        EXPECT_EQ(desktopOf(game).Count, looks ? 0u : 1u);
        publish(ProgramFocused{false});
        EXPECT_EQ(minutesTo(game, "ftueInactive").size(), looks ? 1u : 0u) << "it comes until it was seen";
    }
}

TEST(Reminders, ThoseThatFellDueWhileTheComputerSleptStayAway) {
    Driver game(eventPlayer());
    game.wait(2);
    lookAway(game, TimeSpan::FromDays(7) + TimeSpan::FromMinutes(5));
    std::vector<std::string> shown;
    for (const auto& [number, each] : desktopOf(game).Shown) shown.push_back(each.IntentData);
    EXPECT_EQ(shown, std::vector<std::string>{"returnSevenDays"}) << "the only one of the last minutes";
}

TEST(Reminders, TheSwitchTakesThemBackAndKeepsThemAway) {
    Driver game;
    lookAway(game, {});
    EXPECT_FALSE(game.service<LocalNotificationScheduler>().Scheduled().empty());
    game.tap(HUD, "Settings");
    game.tap(POPUP_SETTINGS, "Notifications/Toggle");
    EXPECT_TRUE(game.service<LocalNotificationScheduler>().Scheduled().empty());
    game.restart();
    lookAway(game, TimeSpan::FromDays(7));  // when returnSevenDays would be due
    EXPECT_EQ(desktopOf(game).Count, 0u);
}

TEST(Reminders, ATestersOneComesAfterTenSecondsAlsoWhenMinimised) {
    Tester game;
    for (const char* id : {"returnSevenDays", "debug_local_notification"}) {
        game.service<PushNotificationService>().ScheduledDebugNotification = id;
        lookAway(game, TimeSpan::FromSeconds(11));
        ASSERT_EQ(desktopOf(game).Shown.size(), 1u);
        EXPECT_EQ(desktopOf(game).Shown.begin()->second.IntentData, id);
        publish(ProgramFocused{true});
        game.frame();
    }
    game.press("Push Notification Options", "PreviousNotification");
    game.press("Push Notification Options", "TriggerDebugPushNotification");
    EXPECT_EQ(game.service<PushNotificationService>().ScheduledDebugNotification, "vizeDozidFactoryUpgradable");
}

TEST(Reminders, EventsAreAnnouncedByName) {
    Driver game(eventPlayer(carouselOpens, 20));
    enterEvent(game);
    game.backToLevel();
    game.grant(CurrencyTypes::Flag, 1);
    game.backToLevel();
    game.account().ActiveLTEData->LTECampaignData->FreeChestData->StoredFreeChests = 0;
    // The player entered the event 25 hours ago, and is still in it.
    game.account().ActiveLTEData->LastEnteredDateTime = game.now() - TimeSpan::FromHours(25);
    publish(ProgramFocused{false});
    EXPECT_EQ(minutesTo(game, "chestTimer").size(), 1u);
    const auto hoursTo = [&](std::string_view id) {
        std::vector<int> hours = minutesTo(game, id);
        for (int& each : hours) each = (each + 30) / 60;
        hours.resize(std::min<size_t>(hours.size(), 2));
        return hours;
    };
    // A new event opens every 96 hours. This player entered after the 18 hours of early entry, so the event's 72 hours
    // count from the end of early entry.
    EXPECT_EQ(hoursTo("lteeventended"), std::vector{70});
    EXPECT_EQ(hoursTo("lteendingsoon"), (std::vector{40, 40 + 96}));
    EXPECT_EQ(hoursTo("ltestarted"), (std::vector{76, 76 + 96}));
    EXPECT_EQ(hoursTo("ltestartingsoon"), (std::vector{52, 52 + 96}));
    EXPECT_EQ(hoursTo("lteinprogress"), (std::vector{22, 76 + 22}));
    EXPECT_EQ(minutesTo(game, "ltestartingsoon").size(), 5u);
    EXPECT_TRUE(minutesTo(game, "offerstarted").empty()) << "this player is not far enough to get them";

    const std::string name =
        LocManager::GetTextViaLocHashID(game.service<ILTEService>().GetLTESettings("Carousel")->DisplayName);
    for (const LocalNotification& each : game.service<LocalNotificationScheduler>().Scheduled()) {
        EXPECT_FALSE(each.Title.empty() || each.Text == "Debug Notification") << each.IntentData;
        if (each.IntentData.starts_with("lte")) EXPECT_TRUE(fileExists(each.LargeIcon)) << each.IntentData;
        if (each.IntentData == "chestTimer") EXPECT_FALSE(each.LargeIcon.ends_with("largeicon_chest.png"));
        if (each.IntentData == "lteeventended") EXPECT_EQ(each.Title, name + " is over!");
    }
}

TEST(Reminders, NobodyIsInvitedToWhatHeDoesNotHaveYet) {
    const struct {
        int level;
        size_t afterOneDay, afterThreeDays;  // number of candidate messages for the reminders after one and three days
        bool events;
    } cases[] = {{1, 2, 1, false}, {2, 2, 2, false}, {5, 2, 2, false}, {6, 2, 2, true}, {7, 3, 2, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.level);
        Driver game({.level = each.level});
        const std::vector<NotificationInfo> queue =
            BuildNotificationQueue(game.service<ConfigService>().GetGlobalConfig<NotificationSettings>(), game.now());
        const auto reminder = [&](const char* id) { return std::ranges::find(queue, id, &NotificationInfo::NotifId); };
        EXPECT_EQ(reminder("returnOneDay")->SelectableContents.size(), each.afterOneDay);
        EXPECT_EQ(reminder("returnThreeDays")->SelectableContents.size(), each.afterThreeDays);
        EXPECT_EQ(reminder("ltestarted") != queue.end(), each.events);
    }
}

TEST(Reminders, TheNextOfferOfTheWeekAnnouncesItself) {
    for (const int daysAhead : {0, 7}) {  // how many days the clock is ahead during one of the starts
        SCOPED_TRACE(daysAhead);
        Driver game(
            {.level = 7, .save = [](AccountData& account) { account.ScheduledOfferSaveData->WeeklyOfferIndex = 1; }});
        game.backToLevel();
        for (const int days : {daysAhead, -daysAhead}) {
            game.restart(TimeSpan::FromDays(days));
            game.backToLevel();
        }
        publish(ProgramFocused{false});
        std::vector<std::string> titles;
        for (const LocalNotification& each : game.service<LocalNotificationScheduler>().Scheduled()) {
            if (each.IntentData == "offerstarted") titles.push_back(each.Title);
        }
        // PrizeBooth is already running, and ParcelPost is not available at this level yet.
        const std::string next = LocManager::GetTextViaLocHashID(LocID("Offer_MidnightFeast"));
        EXPECT_EQ(std::ranges::count(titles, next), 1) << testing::PrintToString(titles);
        std::set<OfferTypes> types;
        const auto& calendar = game.service<OfferCalendar>();
        for (const OfferCalendarInfo& slot : calendar.Slots()) {
            const OfferData* offer = calendar.OfferIn(slot);
            if (offer && offer->TriggerOnOfferStartPushNotification) types.insert(offer->OfferType);
        }
        EXPECT_EQ(titles.size(), types.size()) << "one for each type of scheduled offer";
    }
}

TEST(Reminders, AWaitForGoldThatNeverComesLosesNoOtherReminder) {
    Driver game({.level = 10});
    buyProduct(game, "VizeDozidDay");
    game.backToLevel();
    auto& buildings = game.service<IncomeGeneratorFactory>();
    auto& settings = const_cast<IncomeGeneratorSettings&>(buildings.StarterBuilding()->Settings);
    const double secondsPerCost =
        buildings.MostExpensiveCostToNextMilestone() / buildings.CurrentTotalIncomePerSecond() / settings.StartingCost;
    for (const auto& [seconds, minutes] :
         {std::pair<double, std::vector<int>>{1760, {}}, {3 * 86'400 - 30, {3 * 24 * 60}}, {1e300, {}}}) {
        settings.StartingCost = seconds / secondsPerCost;
        publish(ProgramFocused{false});
        EXPECT_EQ(minutesTo(game, "vizeDozidFactoryUpgradable"), minutes) << seconds;
        EXPECT_EQ(minutesTo(game, "returnSevenDays").size(), 1u);
    }
}

TEST(Reminders, ThePetsTimeIsToldTwelveAndThreeHoursBeforeItsEnd) {
    Driver game({.level = 3});
    const struct {
        bool isOut, isPaused;
        int hoursLeft;
        std::vector<int> early, late;
    } cases[] = {{false, false, 20, {}, {}},
                 {true, false, 20, {8 * 60}, {17 * 60}},
                 {true, false, 5, {}, {2 * 60}},
                 {true, false, 2, {}, {}},
                 {true, true, 20, {}, {}}};
    for (const auto& each : cases) {
        savedBoneRace(game).PetActive = each.isOut;
        savedBoneRace(game).PetExpireDateTime = game.now() + TimeSpan::FromHours(each.hoursLeft);
        if (each.isPaused) savedBoneRace(game).Pause(game.now());
        publish(ProgramFocused{false});
        EXPECT_EQ(minutesTo(game, "jubbleBoneRaceEnding12H"), each.early) << each.hoursLeft;
        EXPECT_EQ(minutesTo(game, "jubbleBoneRaceEnding3H"), each.late) << each.hoursLeft;
    }
}

TEST(Reminders, ATrialsEndIsToldADayBefore) {
    // During a free trial, stores report the first paid week as the current period.
    struct TrialStore : LocalBilling {
        int TrialDays = 3;
        StoreSubscription SubscriptionOf(std::string_view productId) const override {
            const StoreSubscription paid = LocalBilling::SubscriptionOf(productId);
            if (paid.State != SubscriptionState::Subscribed || TrialDays == 0) return paid;
            return {SubscriptionState::FreeTrial, paid.PeriodEnd + TimeSpan::FromDays(TrialDays).Ticks};
        }
    };
    Driver game({.level = 5, .prepare = [](Scope& program) { program.service<TrialStore, LocalBilling, IBilling>(); }});
    buyProduct(game, "RemoveAdsWeekly");
    game.backToLevel();
    for (const auto& [days, minutes] : {std::pair<int, std::vector<int>>{3, {2 * 24 * 60}}, {1, {}}, {0, {}}}) {
        game.service<TrialStore>().TrialDays = days;
        publish(ProgramFocused{false});
        EXPECT_EQ(minutesTo(game, "subscriptionTrialEnding1D"), minutes) << days;
    }
}

TEST(Reminders, AFullBaseIsToldWhenThatTakesOverAnHour) {
    Driver game({.level = 8});
    auto& cycle =
        game.service<ConfigService>().GetDynamicConfig<SpawnerSettings>()->FreeTimerReward.TimedSecondsPerCycle;
    cycle = 60;
    publish(ProgramFocused{false});
    EXPECT_TRUE(minutesTo(game, "maxWumbles").empty());
    cycle = 1800;
    publish(ProgramFocused{false});
    const float seconds = game.service<SpawnerController>().GetSecondsTillSpawnAreaCompletelyFull();
    EXPECT_EQ(minutesTo(game, "maxWumbles"), std::vector{int(std::lround(seconds / 60))});
}

TEST(Reminders, Limits) {
    const Game game;
    const NotificationSettings& settings = *Asset<NotificationSettings>("settings/account/Notifications");
    const DateTime now = DateTime::Of(2026, 3, 4);
    const struct {
        std::vector<std::pair<const char*, int>> queue;  // notification IDs, and the minutes until each is due
        const char* passed;
    } cases[] = {
        {{{"maxWumbles", 100}, {"chestTimer", 100}}, "maxWumbles "},
        {{{"maxWumbles", 120}, {"chestTimer", 119}}, "chestTimer maxWumbles "},
        {{{"chestTimer", 200}, {"maxWumbles", 300}, {"returnOneDay", 1380}, {"returnThreeDays", 4320}},
         "chestTimer maxWumbles returnThreeDays "},
        {{{"chestTimer", 10}, {"maxWumbles", 20}, {"returnOneDay", 1380}}, "chestTimer returnOneDay "},
        {{{"ftueInactive", 10}, {"chestTimer", 20}}, "chestTimer "},  // the player has already seen ftueInactive
        {{{"lteendingsoon", 5}, {"chestTimer", 10}, {"ltestarted", 15}, {"subscriptionTrialEnding1D", 99}},
         "subscriptionTrialEnding1D lteendingsoon chestTimer ltestarted "},
    };
    for (const auto& each : cases) {
        std::vector<NotificationInfo> queue;
        for (const auto& [id, minutes] : each.queue)
            queue.emplace_back(*settings.Find(id)).Time = now + TimeSpan::FromMinutes(minutes);
        std::string passed;
        for (const NotificationInfo& reminder : WithinLimits(queue, settings, {{"ftueInactive", 1}}, now))
            passed += reminder.NotifId + " ";
        EXPECT_EQ(passed, each.passed);
    }
}

TEST(Reminders, ATimeOfDayAndATextByItsPrefix) {
    const Game game;
    const auto at = [](int day, int hour, int minute = 0) { return DateTime::Of(2026, 3, day, hour, minute); };
    EXPECT_EQ(GetTimeOfTargetTime(at(4, 10), 18, 0, 8), at(4, 18));
    EXPECT_EQ(GetTimeOfTargetTime(at(4, 10), 18, 0, 9), at(5, 18));
    EXPECT_EQ(GetTimeOfTargetTime(at(4, 10), 18, 30, 99), at(4, 18, 30));
    EXPECT_EQ(GetTimeOfTargetTime(at(4, 20), 18, 0, 23), at(6, 18));
    const LogRecorder log;
    EXPECT_EQ(GetTimeOfTargetTime(at(4, 10), 24, 60, 0), at(5, 0));
    EXPECT_FALSE(TrySelectRandomLocId("NoSuchText_"));
}
