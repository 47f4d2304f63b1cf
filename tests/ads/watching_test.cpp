// Tests rewarded ads in the running game, with the popup that doubles the income.
#include <gtest/gtest.h>

#include <cmath>

#include "ads/api/AdMessages.h"
#include "ads/api/AdsPanelIds.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/watching/TollmarkAdsService.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/application/IApplicationService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "hud/api/HudPanelIds.h"
#include "outside/ads/AdScreen.h"
#include "outside/ads/LocalAdMediation.h"
#include "support/ads.h"
#include "support/gallery.h"
#include "ui/widgets/AdButtonUI.h"

namespace watching_test {
using namespace TollmarkPanelIds;
constexpr PanelID BOOST = POPUP_ADWATCH_INCOMEBOOST;

struct Watcher : Driver {
    Watcher() : Driver({.level = 4}) {
        service<IApplicationService>().OnApplicationCatchUp.add({Life::always(), [this] { ++soundReturns; }});
        backToLevel();
        tap(HUD, "IncomeBoost");
    }
    LocalAdMediation& sdk() { return service<LocalAdMediation>(); }
    void press() { tap(BOOST, "Video/Ready"); }
    int hoursPaid() { return int(std::lround(service<IncomeBoostsService>().TimeRemaining().TotalSeconds() / 3600)); }
    int soundReturns = 0;
};

TEST(Watching, PaysOnceForWhatWasEarnedAndAlwaysComesBack) {
    const struct {
        const char* name;
        void (*play)(Watcher& game);
        int paid;
        std::vector<const char*> errors;
    } cases[] = {
        {"to its end", [](Watcher& game) { game.press(), watchAd(game); }, 1, {}},
        {"closed in the frame in which it is earned",
         [](Watcher& game) {
             game.press();
             for (const auto kind : {AdEvent::Kinds::ReceivedReward, AdEvent::Kinds::Hidden})
                 game.sdk().OnAdEvent(AdEvent{.Kind = kind, .Format = AdType::RewardedVideo});
             closeAdEarly(game);
         },
         1,
         {}},
        {"closed early",
         [](Watcher& game) {
             game.press(), game.wait(4), closeAdEarly(game), game.wait(0.2);
             EXPECT_EQ(game.text(BOOST, "Video/Note"), "Watch to the end for your reward!");
             game.picture("closed early");
         },
         0,
         {}},
        {"Escape", [](Watcher& game) { game.press(), game.wait(1), game.back(); }, 0, {}},
        {"minimised",
         [](Watcher& game) { game.press(), game.pause(TimeSpan::FromMinutes(1)), closeAdEarly(game); },
         0,
         {}},
        {"touches on the film",
         [](Watcher& game) {
             game.press();
             EXPECT_FALSE(game.canTap(BOOST, "Close"));
             game.tapScreen({540, 900});
             watchAd(game);
         },
         1,
         {}},
        {"pressed twice",
         [](Watcher& game) {
             game.waitFor(BOOST);
             game.wait(1);
             for (int i = 0; i < 2; ++i) game.find(BOOST, "Video").get<AdButtonUI>()->UI_OnAdButtonPressed();
             watchAd(game);
         },
         1,
         {}},
        {"refused", [](Watcher& game) { game.sdk().Refusals = 1, game.press(); }, 0, {"Failed to show RewardedVideo"}},
        {"not displayed",
         [](Watcher& game) { game.sdk().FailedDisplays = 1, game.press(); },
         1,
         {"encountered an error", "Ad Error"}},
        {"another kind fails to load meanwhile",
         [](Watcher& game) {
             game.press();
             game.sdk().OnAdEvent(AdEvent{.Kind = AdEvent::Kinds::LoadFailed, .Format = AdType::Interstitial});
             game.wait(1), closeAdEarly(game);
         },
         0,
         {"encountered an error", "Ad Error"}},
        {"no fill",
         [](Watcher& game) {
             game.sdk().NoFills = 2;
             game.press(), closeAdEarly(game), game.wait(3);
             game.tap(BOOST, "Video/Loading");
         },
         0,
         {"encountered an error", "Ad Error - Type: RewardedVideo, Code: 204"}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Watcher game;
        const auto& finished = game.record<OnAdFinishedEvent>();
        for (const char* error : each.errors) game.expectError(error);
        each.play(game);
        game.wait(0.3);
        EXPECT_TRUE(game.sees(BOOST, "Video/Loading")) << "for a moment after each";
        game.waitUntil("the next one is ready", [&] { return game.canTap(BOOST, "Video/Ready"); });
        EXPECT_EQ(game.hoursPaid(), each.paid);
        EXPECT_EQ(int(finished.size()), each.paid);
        EXPECT_EQ(game.soundReturns, 1);
    }
}

TEST(Watching, ReportsEachStepWithTheTapAndTheLoadThatLedToIt) {
    Watcher game;
    game.press();
    closeAdEarly(game);
    game.wait(2);
    const auto& reports = game.record<AdAnalyticEvent>();
    const auto& earnings = game.record<FirebaseAdEvent>();
    const auto& claims = game.record<ClaimAnalyticEvent>();
    game.press();
    watchAd(game);
    std::string steps;
    for (const AdAnalyticEvent& report : reports) {
        steps += format("{}{} ", enumName(report.AdServeStatus), report.AdParameters.loadTime > 0 ? "*" : "");
        EXPECT_EQ(report.AdParameters.adSourceName, "globalFactoryIncomeBoost");
    }
    EXPECT_EQ(steps, "Opened Loaded* Tapped Started Finished Ended Ended ");
    ASSERT_EQ(earnings.size(), 2u);
    EXPECT_EQ(earnings[0].EventName + earnings[1].EventName, "ad_impressionad_reward");
    ASSERT_EQ(claims.size(), 1u);
    EXPECT_EQ(claims[0].ClaimSourceParameters["adSourceID"].asText(), "tollmark_rewarded");
}

TEST(Watching, OutlastsTheLevelAndItsScreen) {
    Watcher game;
    game.press();
    publish(LoadMiningGameEvent());
    watchAd(game);
    game.backToLevel();
    EXPECT_EQ(game.soundReturns, 1);
}

TEST(Watching, NeedsNoFilmOnceTheyAreRemovedAndAgainWhenTheyAreBack) {
    Watcher game;
    removeAds(game);
    game.kill();
    game.start();
    auto& ads = game.service<TollmarkAdsService>();
    EXPECT_TRUE(ads.PlayAd("anywhere").result().rewarded);
    EXPECT_FALSE(game.sdk().Screen());
    publish(SetRemoveAdsStateEvent{false});
    EXPECT_FALSE(ads.CheckHasRemovedAds());
    EXPECT_NEAR((game.now() - game.account().IAPData->LastSubscribedPoint).TotalSeconds(), 1, 1.5);
}

TEST(Watching, ShowsThreeFilmsInTurn) {
    Watcher game;
    for (const char* film : {"Cube", "Tower", "Bear1"}) {
        game.press();
        game.wait(2.05);
        EXPECT_TRUE(game.sdk().Screen()->object().child(format("Stage/Film/Set/{}", film))) << film;
        game.picture(film);
        closeAdEarly(game);
    }
}
}  // namespace watching_test
