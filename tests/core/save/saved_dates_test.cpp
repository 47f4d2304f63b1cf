// Tests how the dates in a save are corrected when the device's clock was wrong.
#include "core/save/SavedDates.h"

#include <gtest/gtest.h>

#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/ClockRollbackSaveData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/save/data/full_save.h"
#include "core/time/ITimeService.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"

// A date or int64_t field that is missing from the table in SavedDates.cpp is logged as an error, which fails the test.
TEST(SavedDates, SayWhatTheyAreAndLieWithinTheirLength) {
    const Driver game;
    SaveData save;
    ASSERT_TRUE(fromJson(save, fullJson(typeOf<SaveData>(), 2), {"full", false}));
    auto& staged = save.PlayerAccountData->IAPData->StagedOfferData->InProgress.begin()->second;
    staged.StageStartUtc = DateTime::Of(2030, 1, 1);
    const DateTime now = DateTime::Of(2001, 1, 1);  // earlier than most dates in the save
    save.PlayerAccountData->ClockRollbackSaveData.reset();
    save.PlayerAccountData->SaveVersion->LastSaved = now;  // as if the game was last played at `now`
    for (CampaignData* campaign :
         {save.PlayerAccountData->MainCampaignData.get(), save.PlayerAccountData->ActiveLTEData->LTECampaignData.get()})
        campaign->LastSavedTime = now;
    const auto brought = [&] {
        FitToClock(save, now);
        return toJson(save);
    };
    EXPECT_EQ(brought().write(1), brought().write(1)) << "once is enough";

    const AccountData& account = *save.PlayerAccountData;
    const CampaignData& campaign = *account.MainCampaignData;
    const LevelState& level = *campaign.CurrentLevelState;
    const struct {
        const char* name;
        DateTime date;
        double hours;  // the corrected date, in hours after `now`
    } cases[] = {
        {"backup", account.SaveVersion->LastBackUpSaved, 0},
        {"offer", campaign.CampaignOffersData->AllActiveCampaignOffers[1]->OfferStartDate, 0},
        {"offer to come again", campaign.CampaignOffersData->AllOffersToReset.begin()->second, 168},
        {"gem bridge", campaign.CampaignOffersData->GemBridgingCooldown.begin()->second, 72},
        {"staged offer", staged.StageStartUtc, 0},
        {"Vize Dozid", campaign.VizeDozidSaveData->LastGranted, 0},
        {"ability", level.AbilitySaveData->AbilitySaveData.begin()->second->LastActivatedTime, 0},
        {"reminder", DateTime(*campaign.FTUESoftReminderSaveData->TooltipShowTimes.begin()->second), 0},
        {"bone race", campaign.JubbleBonesSaveData->RaceExpireDateTime, 48},
        {"boxes", DateTime(*level.SpawnerData->SpawnLimitResetTimeTicks), 4},
        {"buyers", DateTime(*level.SpawnerData->SegmentResetTime), 24},
        {"blossoms", level.DerizurodoruLevelData->SpawnCooldown, 24},
    };
    for (const auto& each : cases) EXPECT_EQ((each.date - now).TotalHours(), each.hours) << each.name;

    EXPECT_FALSE(account.ActiveLTEData) << "it has not begun yet";

    const IncomeGeneratorData& building = *level.AllIncomeGeneratorData->IncomeGeneratorDataList[0];
    EXPECT_EQ(building.LastPayoutTicks, now.Ticks());
    const ObstacleData& obstacle = *level.ObstacleSetData->ObstacleDataList[0];
    EXPECT_EQ(obstacle.TimeOfAttackStartTicks, now.Ticks());
    EXPECT_EQ(obstacle.TimeOfDestroyTicks, now.Ticks() + 1) << "an attack keeps its length";
}

TEST(SavedDates, OfThePastAndNoneStayAsTheyAre) {
    const Driver game;
    SaveData save, fresh{.PlayerAccountData = Record<AccountData>()};
    ASSERT_TRUE(fromJson(save, fullJson(typeOf<SaveData>(), 2), {"full", false}));
    for (SaveData* each : {&save, &fresh}) {
        const std::string before = toJson(*each).write(1);
        FitToClock(*each, DateTime::Of(2040, 1, 1));
        EXPECT_EQ(toJson(*each).write(1), before);
    }
}

// Gifts can add up to more time with Vize Dozid (the king) than any single purchase grants. Neither a restart nor a
// pause may shorten it.
TEST(SavedDates, LeaveVizeDozidWhatGiftsHaveAdded) {
    Driver game({.level = 12});
    const auto days = [&] { return game.service<VizeDozidService>().GetRemainingTime() / 86'400; };
    for (int gift = 0; gift < 5; ++gift) publish(GrantVizeDozidEvent{.MinsToGrant = 24 * 60});
    game.restart();
    EXPECT_NEAR(days(), 5, 0.01);
    game.pause(TimeSpan::FromMinutes(3));
    EXPECT_NEAR(days(), 5, 0.01);
}

// A boost must neither lose nor gain time when the clock is set back, whether for one start or for good.
TEST(SavedDates, GoBackAndForthWithTheClock) {
    const Game game;
    const DateTime lastPlay = DateTime::Of(2026, 3, 4);
    const struct {
        double begun, hours;  // how many hours before the last play the boost started, and how many hours it lasts
        std::vector<double> clock;  // the clock at each start, in hours after the last play
        std::vector<double> left;   // hours left at each start; each time, the player then plays for an hour
    } cases[] = {
        {2, 5, {-8, 1}, {3, 2}},                  // the clock is behind for one start
        {10, 13, {-8, 1}, {3, 2}},                // the same, but the wrong time is later than the boost's start
        {2, 7, {-8, -8, -300, 4}, {5, 4, 3, 1}},  // set back again before each of three starts
        {2, 7, {-48, -46, 4}, {5, 3, 1}},         // behind for two starts, with an hour between them
        {2, 5, {-0.05, 1}, {3, 2}},               // a small correction
        {2, 100, {-300, -270, -283, -268}, {98, 68, 67, 66}},  // corrected for good, and later behind for one start
    };
    for (const auto& each : cases) {
        SaveData save{.PlayerAccountData = Record<AccountData>()};
        CampaignData& campaign = *save.PlayerAccountData->MainCampaignData;
        const DateTime begun = lastPlay - TimeSpan::FromHours(each.begun);
        campaign.IncomeBoosts.emplace_back(IncomeBoost{.Time = {begun.Ticks(), TimeSpan::FromHours(each.hours).Ticks}});
        campaign.LastSavedTime = lastPlay;
        for (size_t i = 0; i < each.clock.size(); ++i) {
            const DateTime now = lastPlay + TimeSpan::FromHours(each.clock[i]);
            FitToClock(save, now);
            EXPECT_NEAR(TimeSpan{campaign.IncomeBoosts[0]->Time.End() - now.Ticks()}.TotalHours(), each.left[i], 0.1)
                << each.clock[0] << " hours, start " << i;
            campaign.LastSavedTime = now + TimeSpan::FromHours(1);
        }
    }
}

// Saves from earlier versions do not record when the time with Vize Dozid (the king) was granted.
TEST(SavedDates, OfEarlierVersionsKeepVizeDozidToo) {
    const Game game;
    const DateTime lastPlay = DateTime::Of(2026, 3, 4);
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    CampaignData& campaign = *save.PlayerAccountData->MainCampaignData;
    VizeDozidSaveData& king = *campaign.VizeDozidSaveData;
    king.KingActive = true;
    king.KingExpireTime = lastPlay + TimeSpan::FromHours(3);
    campaign.LastSavedTime = lastPlay;
    for (const double hours : {-8.0, 1.0}) {
        const DateTime now = lastPlay + TimeSpan::FromHours(hours);
        FitToClock(save, now);
        campaign.LastSavedTime = now;
    }
    EXPECT_EQ(king.KingExpireTime, lastPlay + TimeSpan::FromHours(3));
}

// The clock is set back between two runs, or while the game is minimised.
TEST(ClockSetBack, TakesAndGivesNothingOfWhatWasPaid) {
    for (const bool restarts : {true, false}) {
        SCOPED_TRACE(restarts);
        Driver game({.level = 12});
        publish(GrantVizeDozidEvent{.MinsToGrant = 60});
        game.service<IncomeBoostsService>().AddBoost();
        const DateTime before = game.service<ITimeService>().Now();
        restarts ? game.restart(TimeSpan::FromDays(-30)) : game.pause(TimeSpan::FromDays(-30));
        game.waitUntil("the new time", [&] { return game.service<ITimeService>().Now() < before; });
        game.backToLevel();
        EXPECT_NEAR(game.service<VizeDozidService>().GetRemainingTime() / 60, 60, 1);
        EXPECT_NEAR(game.service<IncomeBoostsService>().TimeRemaining().TotalSeconds() / 60, 60, 1);
    }
}

TEST(ClockSetBack, FreesThePlayerFromAnEventThatHasNotBegun) {
    for (const auto& [restarts, isHome] : {std::pair(true, true), {false, true}, {true, false}, {false, false}}) {
        SCOPED_TRACE(format("{} {}", restarts, isHome));
        Driver game(eventPlayer(liquoriceOpens));
        enterEvent(game);
        if (isHome) leaveEvent(game);
        const TimeSpan back = carouselOpens - game.now() + TimeSpan::FromHours(2);
        restarts ? game.restart(back) : game.pause(back);
        // the level may reload twice: for the new time, and to leave the event
        for (int level = 0; level < 3; ++level) {
            game.backToLevel();
            game.wait(1);
        }
        EXPECT_EQ(game.service<LTEService>().LTEState(), LTEStates::RollingStart);
        ASSERT_TRUE(game.account().ClockRollbackSaveData && game.account().ClockRollbackSaveData->Event)
            << "it comes back when it begins";
        enterEvent(game);
        EXPECT_EQ(game.account().ActiveLTEData->LTEID, "Carousel") << restarts;
    }
}

// On a dual-boot computer, the clock may go back by hours, because each operating system sets it differently.
TEST(ClockSetBack, ByHoursLeavesThePlayerInTheEvent) {
    for (const double hoursAfterOpening : {0.5, 18.5}) {  // the event was entered early, or during its regular time
        for (const bool restarts : {true, false}) {
            for (const bool isHome : {true, false}) {
                SCOPED_TRACE(format("{} {} {}", hoursAfterOpening, restarts, isHome));
                Driver game(eventPlayer(carouselOpens, hoursAfterOpening));
                enterEvent(game);
                game.grant(CurrencyTypes::Trophy, 1);
                if (isHome) leaveEvent(game);
                const TimeSpan back = TimeSpan::FromHours(-13);
                restarts ? game.restart(back) : game.pause(back);
                game.backToLevel();
                game.wait(1);
                game.backToLevel();  // the level reloads for the new time
                EXPECT_EQ(game.service<LTEService>().LTEState(), LTEStates::Active);
                EXPECT_EQ(game.service<LTEService>().Trophies(), 1);
                EXPECT_EQ(game.service<ActiveCampaign>().IsEvent(), !isHome);
            }
        }
    }
}

TEST(ClockSetBack, BringsNoEventThatWasCollected) {
    for (const double hoursAfterOpening : {1.0, 20.0}) {  // the event was entered early, or during its regular time
        SCOPED_TRACE(hoursAfterOpening);
        Driver game(eventPlayer(carouselOpens, hoursAfterOpening));
        const DateTime begin = game.now();
        finishEvent(game, 2, 10);
        openEventTab(game);
        game.tap(TollmarkPanelIds::HUD, "Claim/Finish");
        game.backToLevel();
        game.restart(begin + TimeSpan::FromHours(1) - game.now());
        game.backToLevel();
        EXPECT_EQ(game.service<LTEService>().GetActiveLTECalendar().LTEID, "Sorbet");
    }
}

// The event ends while the clock is ahead. The player has won nothing in it yet, so it can be entered again.
TEST(ClockAhead, ForOneStartLeavesTheEventOpen) {
    for (const double hoursAfterOpening : {1.0, 20.0}) {
        SCOPED_TRACE(hoursAfterOpening);
        Driver game(eventPlayer(carouselOpens, hoursAfterOpening));
        enterEvent(game);
        leaveEvent(game);
        for (const double days : {9.0, -9.0}) {
            game.restart(TimeSpan::FromDays(days));
            game.backToLevel();
        }
        enterEvent(game);
        EXPECT_EQ(game.account().ActiveLTEData->LTEID, "Carousel");
    }
}

namespace {
constexpr auto boostType = IncomeBoostTypes::WatchAd_FactoryIncomeBoost;

// A player with an unfinished event, and with three hours left of both Vize Dozid (the king) and a boost.
struct BusyPlayer {
    Driver game{eventPlayer(liquoriceOpens)};
    DateTime eventEnd;
    BusyPlayer() {
        enterEvent(game);
        game.grant(CurrencyTypes::Flag, 2);
        leaveEvent(game);
        publish(GrantVizeDozidEvent{.MinsToGrant = 180});
        game.service<IncomeBoostsService>().AddBoost(boostType, 2, 180, 600, false);
        eventEnd = game.account().ActiveLTEData->EndDate;
    }
    double vizeDozid() { return game.service<VizeDozidService>().GetRemainingTime() / 3600; }
    double boost() {
        return TicksToSeconds(game.service<IncomeBoostsService>().GetLatestBoost(boostType).Time.End() -
                              game.service<ITimeService>().NowTicks()) /
               3600;
    }
};
}  // namespace

// The clock is behind for one start, then correct again, as with a flat CMOS battery.
TEST(ClockBehind, ForOneStartTakesNothingThatWasLeft) {
    for (const double hours : {8.0, 14 * 24.0, 9000.0}) {
        SCOPED_TRACE(hours);
        BusyPlayer player;
        Driver& game = player.game;
        game.restart(TimeSpan::FromHours(-hours));
        game.wait(5);
        EXPECT_NEAR(player.vizeDozid(), 3, 0.1) << "while the clock is wrong";
        EXPECT_NEAR(player.boost(), 3, 0.1);
        publish(GrantVizeDozidEvent{.MinsToGrant = 60});

        game.restart(TimeSpan::FromHours(hours + 0.5));
        game.wait(5);
        EXPECT_NEAR(player.vizeDozid(), 3.5, 0.1) << "three hours, and one more, and half an hour has passed";
        EXPECT_NEAR(player.boost(), 2.5, 0.1);
        ASSERT_TRUE(game.account().ActiveLTEData);
        EXPECT_EQ(game.account().ActiveLTEData->EndDate, player.eventEnd);
        EXPECT_EQ(game.service<LTEService>().LTEState(), LTEStates::Active);
        EXPECT_EQ(game.service<LTEService>().Flags(), 2);
        const TimeSpan away = game.now() - game.account().ActiveLTEData->LTECampaignData->LastSavedTime;
        EXPECT_NEAR(away.TotalHours(), 0.5, 0.1) << "for which the event's quarry will pay";
        EXPECT_FALSE(game.account().ClockRollbackSaveData);
    }
}

// The clock is ahead for one start, then correct again.
TEST(ClockAhead, ForOneStartTakesNothingThatWasLeft) {
    BusyPlayer player;
    Driver& game = player.game;
    game.restart(TimeSpan::FromDays(30));
    game.backToLevel();
    publish(GrantVizeDozidEvent{.MinsToGrant = 120});
    game.restart(TimeSpan::FromDays(-30));
    game.wait(5);
    EXPECT_NEAR(player.vizeDozid(), 2, 0.1);
}
