#include <gtest/gtest.h>

#include "debug/tester.h"
#include "engine/storage/preferences.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"

TEST(EventPages, ACalendarOfMinutesOutlastsARestartUnlessItCannotBeRead) {
    Tester game(eventPlayer());
    game.press("LTE Calendar Controls", "NextStartingLTE");
    game.write("LTE Calendar Controls", "LTEDurationInMins", "90");
    game.press("LTE Calendar Controls", "GenerateToDebugCalendar");
    const std::string calendar = game.printed("LTE Options", "PrintLTECalendarToConsole");
    EXPECT_NE(calendar.find("Seconds: 5400\nDuration In Mins: 90\nDuration In Hours: 1.5\nDuration In Days: 0.06"),
              calendar.npos);

    for (const char* id : {"Sorbet", "Carousel"}) {
        game.restart(TimeSpan::FromMinutes(60));
        ASSERT_TRUE(game.service<LTEService>().CurrentLTESettings());
        EXPECT_EQ(game.service<LTEService>().GetActiveLTECalendar().LTEID, id);
        EXPECT_EQ(game.service<LTEService>().GetLTEDurationInSeconds(), 5400);
    }
    game.service<Preferences>().setText(DebugCalendarData::PreferenceKey, "{\"LTECycles\": ");
    game.expectError("Debug_Calendar_");
    game.restart();
    EXPECT_EQ(game.service<LTEService>().GetLTEDurationInSeconds(), 72 * 3600);
}

TEST(EventPages, ACalendarOfMinutesEndsTheEventThatIsPlayed) {
    Tester game(eventPlayer());
    enterEvent(game);
    leaveEvent(game);
    game.press("LTE Calendar Controls", "GenerateToDebugCalendar");
    game.wait(1);
    EXPECT_EQ(game.service<LTEService>().GetLTEDurationInSeconds(), 15 * 60);
}

TEST(EventPages, PrintRewardsAndMoveThePlayerToAPlace) {
    Tester game(eventPlayer(carouselOpens, 60));
    game.wait(1);
    EXPECT_EQ(game.read("LTE Reminder", "StartLTEReminder"), "Now");
    EXPECT_EQ(game.read("LTE Reminder", "ClaimLTEReminder"), "Never");
    publish(DebugLTEReminderEvent{LTEReminderType::WumblesIdle, 3930});
    EXPECT_EQ(game.read("LTE Reminder", "WumbleIdleLTEReminder"), "01h 05m");
    const std::string rewards = game.printed("LTE Options", "PrintAllLTERewardsToConsole");
    for (const char* part : {"Sorbet Rewards - Flag 21 - 24:", "Profile 3: KeenOpponents", "Bracket Position: Last"})
        EXPECT_NE(rewards.find(part), rewards.npos) << part;

    enterEvent(game);
    game.press("LTE Leaderboard", "PreviousItem");
    game.press("LTE Leaderboard", "AssignProfile");
    EXPECT_EQ(game.read("LTE Leaderboard", "SelectedItem"), "3 / 3__KeenOpponents");
    EXPECT_EQ(game.read("LTE Leaderboard", "ActiveLeaderboardProfileName"), "KeenOpponents");
    game.expectError("Invalid Leaderboard Position");
    for (const auto& [wanted, reached] : {std::pair{"2", 2}, {"17", 17}, {"751", 17}}) {
        game.write("LTE Leaderboard", "LeaderboardPosition", wanted);
        game.press("LTE Leaderboard", "SetLeaderboardPosition");
        EXPECT_EQ(game.service<LocalLeaderboardService>().MostRecentBracketPlayerPosition()->position, reached);
    }
}
