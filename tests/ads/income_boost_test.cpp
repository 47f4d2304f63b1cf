#include <gtest/gtest.h>

#include <cmath>

#include "ads/api/AdMessages.h"
#include "ads/api/AdsPanelIds.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/ui/TimeLeftCaption.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeService.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "support/ads.h"
#include "support/allocations.h"
#include "support/gallery.h"
#include "ui/widgets/buttons/SideButton.h"

namespace income_boost_test {
using namespace TollmarkPanelIds;
constexpr PanelID BOOST = POPUP_ADWATCH_INCOMEBOOST;
constexpr IncomeBoostTypes Video = IncomeBoostTypes::WatchAd_FactoryIncomeBoost;

struct Booster : Driver {
    Booster() : Driver({.level = 4}) { backToLevel(); }
    IncomeBoostsService& boosts() { return service<IncomeBoostsService>(); }
    double factor() { return service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond() / plainIncome; }
    int minutes() { return int(std::lround(boosts().TimeRemaining().TotalSeconds() / 60)); }
    const double plainIncome = service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
};

TEST(IncomeBoosts, AVideoDoublesTheIncomeForAnHour) {
    Booster game;
    const auto& ends = game.record<IncomeBoostDeactivatedEvent>();
    const auto& flashes = game.record<BoosterAllowEffectsEvent>();
    EXPECT_EQ(game.text(HUD, "IncomeBoost"), "x2");
    game.picture("hud_before");
    game.tap(HUD, "IncomeBoost");
    game.tap(BOOST, "Video/Ready");
    closeAdEarly(game);
    EXPECT_EQ(game.factor(), 1);
    game.tap(BOOST, "Video/Ready");
    watchAd(game);
    EXPECT_EQ(game.factor(), 2);
    EXPECT_TRUE(game.text(BOOST, "Time/Amount").starts_with("59m"));
    game.tap(BOOST, "Close");
    game.wait(0.5);
    EXPECT_EQ(flashes.size(), 1u);
    game.picture("hud_boosted");

    game.kill();
    game.start(TimeSpan::FromMinutes(30));
    game.backToLevel();
    EXPECT_EQ(game.factor(), 2);
    EXPECT_TRUE(game.text(HUD, "IncomeBoost").starts_with("29m"));
    game.pause(TimeSpan::FromMinutes(30));
    game.backToLevel();
    game.wait(1);
    EXPECT_EQ(game.factor(), 1);
    EXPECT_EQ(ends.size(), 1u);
    EXPECT_EQ(game.text(HUD, "IncomeBoost"), "x2");
}

TEST(IncomeBoosts, EndWithTheTickAndNotWhenSomebodyAsks) {
    Booster game;
    const auto& ends = game.record<IncomeBoostDeactivatedEvent>();
    game.boosts().AddBoost();
    game.service<TimeService>().SkipActualTime(3601);
    EXPECT_FALSE(game.boosts().IsBoostActive());
    EXPECT_EQ(game.boosts().GetWaitSeconds(), 0);
    EXPECT_TRUE(ends.empty());
    game.wait(1);
    EXPECT_EQ(ends.size(), 1u);
}

TEST(IncomeBoosts, EachVideoAddsAnHourToWhatIsLeft) {
    Booster game;
    game.tap(HUD, "IncomeBoost");
    for (const int minutes : {60, 120}) {
        game.tap(BOOST, "Video/Ready");
        watchAd(game);
        EXPECT_EQ(game.minutes(), minutes);
    }
}

TEST(IncomeBoosts, AddUpToTheirCapAndSurviveTheClock) {
    using enum BoostStatesTypes;
    const struct {
        const char* name;
        int startsIn, lasts;  // start (relative to now) and duration of the saved boost, in minutes
        int left, afterAVideo;
        BoostStatesTypes state;
    } cases[] = {{"running", -10, 40, 30, 90, Active},
                 {"nearly full", -10, 160, 150, 180, Active},
                 {"just not full", 0, 164, 164, 180, Active},
                 {"full", 0, 166, 166, 180, MaxedOut},
                 {"over", -120, 60, 0, 60, Inactive},
                 {"the clock was set back", 600, 60, 60, 120, Active},
                 {"once for good", -10, 360'000, 180, 180, MaxedOut}};
    Booster game;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        auto& records = game.account().MainCampaignData->IncomeBoosts;
        records.clear();
        const int64_t start = (game.service<TimeService>().Now() + TimeSpan::FromMinutes(each.startsIn)).Ticks();
        records.emplace_back(IncomeBoost{Video, 2, {start, TimeSpan::FromMinutes(each.lasts).Ticks}});
        game.restart();
        EXPECT_EQ(game.factor(), each.left ? 2 : 1);
        EXPECT_EQ(game.minutes(), each.left);
        EXPECT_EQ(game.boosts().CurrentBoostState(), each.state);
        game.boosts().AddBoost();
        EXPECT_EQ(game.minutes(), each.afterAVideo);
    }
}

TEST(IncomeBoosts, AVideoPaysItsWholeHourAlsoWhenTheLastOneRanOutMeanwhile) {
    Booster game;
    game.boosts().AddBoost();
    game.service<TimeService>().SkipActualTime(2 * 3600);
    game.boosts().AddBoost();
    EXPECT_EQ(game.minutes(), 60);
}

// The player is away while a boost is running. Some of the boosts end before the player returns.
TEST(IncomeBoosts, CountForExactlyTheTimeThatTheyRan) {
    enum Ways { Closed, Minimised, OneStep };  // OneStep: a single time step, as after a short absence
    const struct {
        const char* name;
        Ways way;
        int boostMinutes, minutesAway;
    } cases[] = {{"closed, and back in time", Closed, 120, 119},  {"closed, and back too late", Closed, 120, 121},
                 {"closed overnight", Closed, 120, 600},          {"minimised, and back in time", Minimised, 120, 119},
                 {"minimised for too long", Minimised, 120, 240}, {"made up for in one step", OneStep, 5, 14}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Driver game({.level = 6});
        game.backToLevel();
        double paid = 0;
        game.hear<GrantCurrencyEvent>([&paid](const GrantCurrencyEvent& grant) {
            if (grant.CollectionMethod == CollectionMethodTypes::FromBuilding_Automated) paid += grant.Amount;
        });
        const double perMinute = 60 * game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
        game.service<IncomeBoostsService>().AddBoost(Video, 2, each.boostMinutes, 180, true);
        const TimeSpan away = TimeSpan::FromMinutes(each.minutesAway);
        if (each.way == Closed) {
            game.close();
            game.start(away);
            game.waitUntil("the level has begun", [&] { return game.service<TimeService>().LevelClockRuns(); });
        } else if (each.way == Minimised) {
            game.pause(away);
            game.waitUntil("the level has begun anew", [&] { return game.service<TimeService>().LevelClockRuns(); });
        } else {
            auto& time = game.service<TimeService>();
            time.Update(away.Ticks, time.NowTicks() + away.Ticks, true);
        }
        const int plainMinutes = std::max(0, each.minutesAway - each.boostMinutes);
        const double expected = perMinute * (2 * each.minutesAway - plainMinutes);
        EXPECT_NEAR(paid, expected, perMinute / 10);  // tolerance for the few seconds that the game runs
        game.backToLevel();
        const double factor = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond() * 60 / perMinute;
        EXPECT_EQ(factor, plainMinutes ? 1 : 2);
    }
}

// The income for skipped time is paid at once, with the boosts that are active at that moment.
TEST(IncomeBoosts, CountForAllOfASkippedTimeOrForNone) {
    Booster game;
    const auto skip = [&game](double seconds) {
        publish(TriggerTimeSkipEvent{.SecondsToSkip = seconds, .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
        return game.service<IncomeGeneratorFactory>().TotalIncomeEarnedLastCycle() / game.plainIncome;
    };
    game.boosts().AddBoost(Video, 2, 60, 180, true);
    EXPECT_NEAR(skip(4 * 3600), 8 * 3600, 10);
    game.service<TimeService>().SkipActualTime(3601);
    game.wait(1);
    EXPECT_NEAR(skip(4 * 3600), 4 * 3600, 10);
}

TEST(IncomeBoosts, OfferNoVideoThatWouldAddTooLittle) {
    Booster game;
    game.boosts().AddBoost(Video, 2, 166, 180, true);
    game.tap(HUD, "IncomeBoost");
    game.waitFor(BOOST);
    EXPECT_TRUE(game.sees(BOOST, "Full"));
    EXPECT_EQ(game.text(BOOST, "Description"), "Business is booming: double income for all your buildings!");
    EXPECT_FALSE(game.sees(BOOST, "Video"));
    game.service<TimeService>().SkipActualTime(120);
    game.frame();
    EXPECT_FALSE(game.sees(BOOST, "Full"));
    EXPECT_TRUE(game.sees(BOOST, "Video"));
    EXPECT_EQ(game.factor(), 2);
    game.service<TimeService>().SkipActualTime(164 * 60);
    game.wait(1);
    EXPECT_EQ(game.factor(), 1);
}

TEST(IncomeBoosts, SayThatAnEventEndsTooSoonForAVideo) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    game.tap(HUD, "IncomeBoost");
    game.waitFor(BOOST);
    EXPECT_TRUE(game.sees(BOOST, "Video"));
    game.account().ActiveLTEData->EndDate = game.now() + TimeSpan::FromMinutes(10);
    game.frame();
    game.picture("event_ends");
    EXPECT_EQ(game.text(BOOST, "Full"), "Event ends soon");
    EXPECT_TRUE(game.text(BOOST, "Description").starts_with("Watch a short video")) << "nothing is doubled yet";
}

TEST(IncomeBoosts, LastForGoodWithoutAdsAndRunOutWhenThoseAreBack) {
    Booster game;
    removeAds(game);
    EXPECT_EQ(game.factor(), 2);
    EXPECT_FALSE(game.sees(HUD, "IncomeBoost"));
    game.restart(TimeSpan::FromHours(24 * 400));
    game.backToLevel();
    EXPECT_EQ(game.factor(), 2);
    EXPECT_FALSE(game.sees(HUD, "IncomeBoost"));
    publish(SetRemoveAdsStateEvent{false});
    EXPECT_TRUE(game.sees(HUD, "IncomeBoost"));
    game.restart(TimeSpan::FromMinutes(181));
    EXPECT_EQ(game.factor(), 1);
}

TEST(IncomeBoosts, CaptionAsksForNoMemoryWhileItsTextStays) {
    Booster game;
    SideButton& button = *game.find(HUD, "IncomeBoost").get<SideButton>();
    TimeLeftCaption caption;
    caption.Show(button, 9059);
    const long before = allocations();
    for (int seconds = 9058; seconds > 9000; --seconds) caption.Show(button, seconds);
    EXPECT_EQ(allocations(), before);
    EXPECT_EQ(game.text(HUD, "IncomeBoost"), "2h 30m");
    caption.Show(button, 47 * 3600 + 59 * 60);
    EXPECT_EQ(game.text(HUD, "IncomeBoost"), "1d 23h");
}

TEST(IncomeBoosts, AreLockedBeforeTheirLevel) {
    Driver game({.level = 3});
    game.backToLevel();
    EXPECT_FALSE(game.canTap(HUD, "IncomeBoost"));
    game.picture("hud_locked");
}

GallerySample sampleWith(const char* state, int minutes, bool isAdFree = false) {
    return GallerySample({.panel = BOOST, .state = state, .player = {.level = 4}, .show = [=](Driver& game) {
                              if (minutes) game.service<IncomeBoostsService>().AddBoost(Video, 2, minutes, 180, true);
                              game.backToLevel();
                              game.tap(HUD, "IncomeBoost");
                              if (isAdFree) removeAds(game);
                          }});
}
const GallerySample samples[] = {sampleWith("Idle", 0), sampleWith("Low", 20), sampleWith("Full", 175),
                                 sampleWith("ForGood", 0, true)};
}  // namespace income_boost_test
