#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "app/start/GameSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/unlocks/unlock_level.h"
#include "debug/tester.h"
#include "engine/base/log.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "rewards/ui/screen/reward_screen.h"

using namespace TollmarkPanelIds;

TEST(PassRules, PointsReachTiersAndThenBonusStages) {
    Game game;
    const auto& theme = *Asset<BattlePassThemeSettings>("GameData/events/battlepass/HoneyHarvest");
    const struct {
        double points;
        UnlockedTiers reach;
    } cases[] = {{0, {1, 0, 0, 100}},
                 {99, {1, 0, 0, 100}},
                 {100, {2, 0, 100, 220}},
                 {11699, {30, 0, 11020, 11700}},
                 {11700, {31, 0, 11700, 12300}},
                 {12900, {31, 2, 12900, 13500}},
                 {1e300, {31, 1000, 611700, 612300}}};
    for (const auto& [points, reach] : cases) EXPECT_EQ(theme.GetUnlockedTiers(points), reach) << points;
    EXPECT_EQ(theme.PlaceOf(160), 1.5f);
    EXPECT_ANY_THROW(theme.Tier(31));
}

TEST(PassRules, TheContentCheckRefusesASeasonThatCouldNotBePlayed) {
    const std::pair<const char*, const char*> cases[] = {
        {R"("BonusRequiredPoints": 0)", "BonusRequiredPoints"},
        {R"("BonusRewards": [{"RewardType": "TimeSkip"}])", "BonusRewards"},
        {R"("Tiers": [{"RequiredPointsCumulative": 0}])", "more points"},
        {R"("FreeTier": {"PremiumRewards": [{"RewardType": "VizeDozid"}]})", "BeforeVizeDozid"},
        {R"("PremiumIAPData": "GameData/shop/products/GemsPinch")", "products"}};
    for (const auto& [field, complaint] : cases) {
        const std::string file = format(
            R"({{"type": "BattlePassThemeSettings", "like": "GameData/events/battlepass/HoneyHarvest", {}}})", field);
        Driver game({.content = {{"settings/BadSeason.json", file}}});
        game.expectError(complaint);
        if (std::string_view(field).starts_with("\"Tiers")) game.expectError("one free");
        Asset<BattlePassThemeSettings>("settings/BadSeason").get();
    }
}

TEST(PassContent, EachSeasonHasItsTurn) {
    const Game game;
    std::set<std::string> themes, seen;
    for (const auto& theme : Asset<GameSettings>("settings/app/GameSettings")->AllBattlePassThemeSettings)
        themes.insert(theme->BattlePassThemeId);
    const auto& seasons = Asset<BattlePassSettings>("settings/events/battlepass/Seasons")->ScheduleItems;
    const auto runsAt = [](DateTime now, const BattlePassScheduleItem& season) {
        int64_t since = (now - season.StartTime).Ticks;
        if (season.repeatEveryHours > 0 && since > 0) since %= HoursToTicks(season.repeatEveryHours);
        return 0 <= since && since <= (season.EndTime - season.StartTime).Ticks;
    };
    const DateTime first = std::ranges::min(seasons, {}, &BattlePassScheduleItem::StartTime).StartTime,
                   last = std::ranges::max(seasons, {}, &BattlePassScheduleItem::EndTime).EndTime;
    for (DateTime now = first; now < last + TimeSpan::FromDays(365); now = now + TimeSpan::FromHours(1)) {
        const auto running = std::ranges::find_if(seasons, std::bind_front(runsAt, now));
        ASSERT_NE(running, seasons.end()) << "no season runs at " << now.ToIsoText();
        seen.insert(running->EventThemeID);
    }
    for (const BattlePassScheduleItem& season : seasons) {
        EXPECT_TRUE(themes.contains(season.EventThemeID)) << "no theme in GameSettings.json is " << season.EventThemeID;
        EXPECT_TRUE(seen.contains(season.EventThemeID))
            << season.EventThemeID << " never comes: earlier ones in the list run then";
    }
}

TEST(PassRules, ThereIsAlwaysASeasonAndEachEndsATickBeforeTheNext) {
    Driver game(
        {.level = levelWith(SystemUnlockingTypes::BattlePass), .date = DateTime::Of(2025, 1, 1), .save = meetsThePass});
    game.backToLevel();
    for (const DateTime date : {DateTime::Of(2026, 1, 5, 1), DateTime::Of(2027, 1, 31, 23), DateTime::Of(2060, 7, 7)}) {
        game.restart(date - game.now());
        const auto season = passOf(game).GetActiveSchedule();
        ASSERT_TRUE(season);
        const int64_t length = 28 * TicksPerDay, since = (date - DateTime::Of(2026, 1, 5)).Ticks;
        EXPECT_EQ(season->StartTime.Ticks(), date.Ticks() - since % length);
        EXPECT_EQ((season->EndTime - season->StartTime).Ticks, length - 1);
        EXPECT_EQ(season->EventThemeID, since / length % 2 ? "BerryComet" : "HoneyHarvest");
        EXPECT_TRUE(game.service<ConfigService>().GetDynamicConfig<BattlePassThemeSettings>(season->EventThemeID));
    }
}

TEST(PassRules, ASeasonOfAnUnknownThemeIsDroppedAndItsPremiumIsForTheNextOne) {
    Player player = PassPlayer{
        .points = 500, .isPremium = true, .change = [](BattlePassSaveData& pass) { pass.BattlePassTheme = "Gone"; }};
    player.startsByHand = true;
    Driver game(player);
    game.expectError("Invalid battle pass theme detected: Gone");
    game.start();
    EXPECT_EQ(passOf(game).Theme().BattlePassThemeId, "HoneyHarvest");
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 0);
    EXPECT_TRUE(passOf(game).IsActivePremium());
}

TEST(PassRules, AScheduledSeasonWithoutAThemeIsLoggedOnceAndNeverBegins) {
    Driver game({.level = levelWith(SystemUnlockingTypes::BattlePass),
                 .save = knowsThePass,
                 .content = {{"settings/events/battlepass/Seasons.json", R"({"type": "BattlePassSettings",
                     "ScheduleItems": [{"EventThemeID": "Gone", "StartTime": "2026-01-01T00:00:00Z",
                                        "EndTime": "2027-01-01T00:00:00Z"}]})"}},
                 .startsByHand = true});
    int complaints = 0;
    const LogListener listener{[&](const LogEntry& entry) { complaints += entry.text.ends_with("detected: Gone"); }};
    game.expectError("Invalid battle pass theme detected: Gone");
    game.start();
    game.wait(3);
    EXPECT_EQ(complaints, 1);
    EXPECT_FALSE(passOf(game).SaveData().BattlePassStarted);
    EXPECT_FALSE(game.sees(HUD, "BattlePass"));
}

TEST(PassRules, EachThresholdThatAHitCrossesPaysAndEventsPayHalfRoundedUp) {
    Driver game({.level = 11, .content = pointsAtEachThreshold});
    const auto& drops = game.record<SpawnLevelCurrencyEvent>();
    const auto paidFor = [&](double before, double after) {
        const size_t had = drops.size();
        publish(ObstacleDamagedEvent{.idPos = {3, 3}, .HealthStart = before, .HealthEnd = after, .MaxHealth = 100});
        return drops.size() == had ? 0 : drops.back().Amount;
    };
    const double cases[][3] = {{100, 51, 0}, {51, 50, 5}, {50, 1, 0}, {1, 0, 10}, {100, -20, 15}, {0, -5, 0}};
    for (const auto& [before, after, points] : cases)
        EXPECT_EQ(paidFor(before, after), points) << before << " " << after;
    enterEvent(game);
    EXPECT_EQ(paidFor(51, 50), 5);
    EXPECT_EQ(paidFor(100, 0), 10);
}

TEST(PassRules, WhatIsLeftToClaim) {
    Driver game(PassPlayer{.points = 220});
    const struct {
        const char *free, *premium;
        bool isPremium, calls, callsIgnoringPremium;
        size_t entries;
    } cases[] = {{"101", "", false, true, true, 1},
                 {"111", "", false, false, true, 0},
                 {"111", "01", true, true, true, 2},
                 {"111", "111", true, false, false, 0}};
    BattlePassService& pass = passOf(game);
    for (const auto& row : cases) {
        SCOPED_TRACE(format("{} {}", row.free, row.premium));
        pass.SaveData().ClaimedRewardsStr = row.free;
        pass.SaveData().ClaimedPremiumRewardsStr = row.premium;
        pass.SaveData().IsPremium = row.isPremium;
        EXPECT_EQ(pass.RewardStatus().HasUnclaimedRewards(false), row.calls);
        EXPECT_EQ(pass.RewardStatus().HasUnclaimedRewards(true), row.callsIgnoringPremium);
        EXPECT_EQ(pass.RewardStatus().GetAllUnclaimedTiersAndRewards().size(), row.entries);
    }
    auto& payout = game.service<BattlePassRewardPayout>();
    EXPECT_FALSE(payout.ClaimTier(2, false));  // already claimed
    EXPECT_FALSE(payout.ClaimTier(3, false));  // not reached yet
    pass.SaveData().IsPremium = false;
    pass.SaveData().ClaimedPremiumRewardsStr = "";
    EXPECT_FALSE(payout.ClaimTier(0, true));  // the player has no premium pass
    game.grant(CurrencyTypes::BattlePassPoints, 13000);
    EXPECT_FALSE(payout.ClaimBonus());
}

TEST(PassRules, TestersStartASeasonAndPassEveryTier) {
    Tester game({.level = 2, .save = meetsThePass});
    game.press("BattlePass", "NextTheme");
    game.write("BattlePass", "BattlePassTheme", "Nonsense");
    EXPECT_EQ(game.read("BattlePass", "BattlePassTheme"), "BerryComet");
    game.write("BattlePass", "DebugEventDurationMinutes", "15");
    game.press("BattlePass", "StartEvent");
    EXPECT_NEAR(passOf(game).GetSecondsRemaining(), 900, 1);
    game.press("BattlePass", "UnlockAllRewards");
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 12301);
    game.grant(CurrencyTypes::BattlePassPoints, 50);
    game.press("BattlePass", "UnlockAllRewards");
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 12351);
    game.press("BattlePass", "EndEvent");
    tapThroughRewards(game);
    game.waitFor(POPUP_BATTLEPASS_END);
}
