#include <gtest/gtest.h>

#include <map>
#include <set>

#include "app/start/GameSettings.h"
#include "core/config/CampaignSettings.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/LTECalendar.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "support/log_recorder.h"

namespace {
struct EventCalendar : testing::Test {
    Game game;
    LogRecorder log;
    LTESettings fair, frost;
    LTECalendar::Events events{&fair, &frost};
    AccountData account;
    const DateTime opening = DateTime::Of(2026, 3, 1, 12);

    EventCalendar() {
        fair.LTEID = "Fair", frost.LTEID = "Frost";
        fair.RollingStartInHours = frost.RollingStartInHours = 24;
        fair.DurationInHours = frost.DurationInHours = 72;
    }
    DateTime at(double hours, int ticks = 0) const { return opening + TimeSpan::FromHours(hours) + TimeSpan{ticks}; }
    LTECalendar twoEvents() { return {{{"01/03/26 12:00", "Fair"}, {"06/03/26 12:00", "Frost"}}, events, opening}; }
    void enterEarly(double hours) {
        account.ActiveLTEData = Record<ActiveLTEData>();
        account.ActiveLTEData->LTEID = "Fair";
        account.ActiveLTEData->StartDate = at(hours);
        account.ActiveLTEData->EndDate = at(hours + 72);
        account.RollingStartData =
            Record(RollingLTEStartData{.HardStartDate = at(24), .RollingStartDate = at(hours), .LTEID = "Fair"});
    }
};
}  // namespace

TEST_F(EventCalendar, StatesChangeAtTheirBoundaries) {
    using enum LTEStates;
    const LTECalendar calendar = twoEvents();
    const std::tuple<DateTime, LTEStates, const char*> cases[] = {
        {at(0, -1), Preview, "Fair"},       {at(0), Active, "Fair"},       {at(0, 1), RollingStart, "Fair"},
        {at(24, -1), RollingStart, "Fair"}, {at(24), Active, "Fair"},      {at(24, 1), CanStart, "Fair"},
        {at(96, -1), CanStart, "Fair"},     {at(96), Preview, "Frost"},    {at(121), RollingStart, "Frost"},
        {at(216, -1), CanStart, "Frost"},   {at(216, 1), NoMoreEvents, ""}};
    for (const auto& [now, state, id] : cases) {
        EXPECT_EQ(calendar.StateOf(account, now), state) << now.ToIsoText();
        EXPECT_EQ(calendar.CurrentEntry(account, now).LTEID, id) << now.ToIsoText();
    }
}

TEST_F(EventCalendar, WhoEntersEarlyHasTheirOwnWindowAndNoSecondTurn) {
    const LTECalendar calendar = twoEvents();
    enterEarly(1);
    EXPECT_EQ(calendar.CurrentEntry(account, at(100)).Times.RollingEntryEndTime, at(73));

    EXPECT_EQ(calendar.CurrentEntry(account, at(5000)).LTEID, "Fair");
    account.ActiveLTEData.reset();
    EXPECT_EQ(calendar.CurrentEntry(account, at(80)).LTEID, "Frost");
    EXPECT_EQ(calendar.StateOf(account, at(80)), LTEStates::Preview);
    fair.RollingStartInHours = 12;
    EXPECT_EQ(twoEvents().CurrentEntry(account, at(80)).LTEID, "Frost") << "also when its early hours have changed";
}

TEST_F(EventCalendar, WhatWasBegunWhileTheClockWasAheadHasBegunAtNoDate) {
    for (const auto& [begun, now, isRunning] :
         {std::tuple(1., 72.9, true), {1, 73, false}, {20, 2, true}, {500, 2, false}}) {
        enterEarly(begun);
        EXPECT_EQ(twoEvents().IsRunning(*account.ActiveLTEData, at(now)), isRunning) << begun << " " << now;
    }
}

TEST_F(EventCalendar, AnEarlyEntryWhileTheClockWasAheadTakesNoEventAway) {
    account.RollingStartData =
        Record(RollingLTEStartData{.HardStartDate = at(24 * 400), .RollingStartDate = at(24 * 399), .LTEID = "Fair"});
    EXPECT_EQ(twoEvents().CurrentEntry(account, at(1)).LTEID, "Fair");
}

TEST_F(EventCalendar, LinesThatMakeNoSenseAreLoggedAndSkipped) {
    const LTECalendar calendar({{"01/03/26 12:00", "Circus"}, {"soon", "Fair"}, {"06/03/26 12:00", "Frost"}}, events,
                               opening);
    EXPECT_EQ(calendar.Entries().size(), 1u);
    EXPECT_TRUE(log.has("Failed to find LTE in lte list Circus\nList LTEs:Fair,Frost")) << log.text();
    EXPECT_TRUE(log.has("Failed to parse date and time."));
}

TEST_F(EventCalendar, ATestersCalendarGoesRoundAllEvents) {
    const LTECalendar calendar({.StartDate = opening,
                                .RollingEntryInMins = 5,
                                .initialStartDelayInMins = 10,
                                .lteDurationInMins = 15,
                                .lteIntervalInMins = 30,
                                .LTECycles = 2,
                                .StartingLTE = "Frost"},
                               events);
    std::string slots;
    for (const auto& [id, times] : calendar.Entries())
        slots += format("{} {}-{} ", id, (times.HardStart - opening).TotalMinutes(),
                        (times.HardEnd - opening).TotalMinutes());
    EXPECT_EQ(slots, "Frost 15-30 Fair 65-80 Frost 115-130 Fair 165-180 Frost 215-230 ");
    EXPECT_EQ(LTECalendar({.LTECycles = 1'000'000}, events).Entries().size(), 2000u);
}

struct EventContent : EventCalendar {};

TEST_F(EventContent, EachHasItsTurn) {
    LTECalendar::Events shipped;
    std::map<std::string, int> turns;
    for (const auto& campaign : Asset<GameSettings>("settings/app/GameSettings")->AllLteCampaignSettings) {
        shipped.push_back(campaign->LTESettings.get());
        turns[campaign->LTESettings->LTEID] = 0;
    }
    const auto lines = Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->Calendar();
    for (DateTime now = DateTime::Of(2026, 1, 1); now.Year() < 2027; now = now + TimeSpan::FromHours(24))
        ++turns[LTECalendar(lines, shipped, now).CurrentEntry(account, now).LTEID];
    for (const auto& [id, days] : turns) EXPECT_GT(days, 0) << id << " never comes";
}

TEST_F(EventContent, EachGreetsWhoEnters) {
    std::set<std::string> greeted;
    for (const std::string& address : ContentFiles::addresses("tutorial/sections/greetings/")) {
        Json section;
        ASSERT_TRUE(ContentFiles::readJson(address, section));
        greeted.insert(section["eventId"].asText());
    }
    for (const auto& campaign : Asset<GameSettings>("settings/app/GameSettings")->AllLteCampaignSettings) {
        const std::string& id = campaign->LTESettings->LTEID;
        EXPECT_TRUE(greeted.contains(id)) << "no file in tutorial/sections/greetings has the eventId " << id;
    }
}

TEST_F(EventContent, EachHasMusic) {
    Json sounds;
    ASSERT_TRUE(ContentFiles::readJson("sounds/common", sounds));
    std::set<std::string> known;
    for (const Json& label : sounds["parameters"]["GlobalLTEState"].items()) known.insert(label.asText());
    for (const auto& campaign : Asset<GameSettings>("settings/app/GameSettings")->AllLteCampaignSettings) {
        const auto& audio = campaign->CampaignAudioSettings;
        const std::string borrowed = audio ? audio->AudioLTEID : "";
        const std::string id = borrowed.empty() ? campaign->LTESettings->LTEID : borrowed;
        EXPECT_TRUE(known.contains(id)) << campaign.name() << ": no event has the \"Sound\" " << id;
    }
}

TEST_F(EventContent, ItsCalendarNeverRunsOut) {
    LTECalendar::Events shipped;
    for (const auto& campaign : Asset<GameSettings>("settings/app/GameSettings")->AllLteCampaignSettings)
        shipped.push_back(campaign->LTESettings.get());
    const auto lines = Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->Calendar();
    for (DateTime now = DateTime::Of(2025, 1, 1); now.Year() <= 2060; now = now + TimeSpan::FromHours(24 * 30 + 1.3)) {
        const LTECalendarEntry entry = LTECalendar(lines, shipped, now).CurrentEntry(account, now);
        ASSERT_NE(entry.LTEID, "") << now.ToIsoText();
        ASSERT_LE((entry.Times.RollingEntryBeginTime - now).TotalHours(), 6) << now.ToIsoText();
    }
}
