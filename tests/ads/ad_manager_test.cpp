// Tests AdManager with the local stand-in for the ad mediation SDK, independently of the game's own ad service.
#include <gtest/gtest.h>

#include "ads/watching/package/AdManager.h"
#include "ads/watching/package/AdsConfiguration.h"
#include "ads/watching/package/MaxAdsService.h"
#include "outside/DeviceClock.h"
#include "outside/ads/AdScreen.h"
#include "outside/ads/LocalAdMediation.h"
#include "support/driver.h"

namespace ad_manager_test {
using enum AdType;

struct Advertiser : Driver {
    Advertiser() {
        configuration.MaxSdkSettings = {.AppOpenAdUnitID = "open",
                                        .RewardedAdUnitID = "rewarded",
                                        .InterstitialAdUnitID = "between",
                                        .BannerAdUnitID = "banner"};
        scope.service<LocalAdMediation>();
        scope.service<AdManager>();
        const auto note = [this](Event<AdType, const AdInfo&>& event, const char* name) {
            event.add({Life::always(), [this, name] { heard += name; }});
        };
        note(ads().OnAdOpened, "opened ");
        note(ads().OnAdStarted, "started ");
        note(ads().OnAdRevenuePaid, "revenue ");
        note(ads().OnAdClicked, "clicked ");
        note(ads().OnAdClosed, "closed ");
        note(ads().OnAdEnded, "ended ");
        ads().OnAdReward.add({Life::always(), [this] { heard += "reward "; }});
        ads().OnAdError.add({Life::always(), [this] { heard += "error "; }});
    }
    AdManager& ads() { return scope.get<AdManager>(); }
    LocalAdMediation& sdk() { return scope.get<LocalAdMediation>(); }
    void initialise(const char* user = "") {
        ads().Initialise({user}, &configuration, std::make_unique<MaxAdsService>(configuration.MaxSdkSettings, sdk()));
        wait(1);
    }

    AdsConfiguration configuration;
    Scope scope{"Advertiser", service<Scope>().parent()};
    std::string heard;
};

TEST(AdManager, TellsOfEachFormatInOrderAndLoadsTheNext) {
    Advertiser game;
    game.initialise("player");
    EXPECT_EQ(game.sdk().UserId(), "player");
    for (const AdType format : {AppOpen, Interstitial, RewardedVideo}) {
        SCOPED_TRACE(enumName(format));
        game.heard.clear();
        ASSERT_TRUE(game.ads().ShowAd(format, "here"));
        EXPECT_TRUE(game.ads().IsAdPlaying(format | Banner));
        game.wait(1);
        game.tapScreen({540, 900});
        game.waitUntil("it ends", [&] { return !game.ads().AreAdsPlaying(); });
        EXPECT_EQ(game.heard,
                  ::format("opened started revenue clicked {}closed ended ", format == RewardedVideo ? "reward " : ""));
        EXPECT_FALSE(game.ads().IsAdAvailable(format));
        game.wait(1);
        EXPECT_TRUE(game.ads().IsAdAvailable(format));
    }
}

TEST(AdManager, CoolsDownAfterItsOwnAndAfterOthersButShowsAllTheSame) {
    Advertiser game;
    game.configuration.RewardedAdsSettings.AdTypeCooldownResets = {AppOpen};
    game.initialise();
    for (const auto [shown, cooling] : {std::pair(Interstitial, Interstitial), {RewardedVideo, AppOpen}}) {
        EXPECT_FALSE(game.ads().IsAdOnCooldown(cooling));
        for (int i = 0; i < 2; ++i) {
            ASSERT_TRUE(game.ads().ShowAd(shown, ""));
            game.wait(0.2);
            game.back();
            game.wait(1);
        }
        game.service<DeviceClock>().Pass(88);
        EXPECT_TRUE(game.ads().IsAdOnCooldown(cooling));
        game.service<DeviceClock>().Pass(2);
        EXPECT_FALSE(game.ads().IsAdOnCooldown(cooling));
    }
}

TEST(AdManager, ShowsTheBannerOnceAndTakesItAwayAtItsEnd) {
    Advertiser game;
    game.initialise(" ");
    EXPECT_EQ(game.sdk().UserId(), "");
    EXPECT_TRUE(game.ads().ShowAd(Banner, ""));
    EXPECT_FALSE(game.ads().ShowAd(Banner, ""));
    EXPECT_TRUE(game.sdk().Banner()->IsOpen());
    game.ads().HideBanner();
    EXPECT_FALSE(game.sdk().Banner()->IsOpen() || game.ads().AreAdsPlaying());
    game.ads().Shutdown();
    EXPECT_FALSE(game.sdk().Banner());
    EXPECT_FALSE(game.ads().ShowAd(RewardedVideo, ""));
}

TEST(AdManager, RefusesWhatNamesNoFormatOrHasNoUnit) {
    Advertiser game;
    for (const char* error : {"The given AdService cannot be null.", "Cannot load AppOpen when its ad unit is empty.",
                              "with a mask of Ad Type values: 6", "Failed to play"})
        game.expectError(error);
    game.ads().Initialise({}, &game.configuration, nullptr);
    EXPECT_FALSE(game.ads().Initialised());
    game.configuration.MaxSdkSettings.AppOpenAdUnitID = "";
    game.initialise();
    for (const AdType format : {AppOpen, Banner | Interstitial}) {
        EXPECT_FALSE(game.ads().LoadAd(format));
        EXPECT_FALSE(game.ads().ShowAd(format, ""));
    }
    EXPECT_EQ(game.heard, "");
}

TEST(LocalAdMediation, WaitsTwiceAsLongAfterEachFailureUpToAMinute) {
    Advertiser game;
    game.expectError("encountered an error");
    game.frameSeconds = 0.25;
    game.initialise();
    game.sdk().FailedDisplays = 1;
    game.sdk().NoFills = 6;
    game.ads().ShowAd(RewardedVideo, "");
    const double began = game.time();
    game.waitUntil("one is ready", [&] { return game.ads().IsAdAvailable(RewardedVideo); }, 300);
    EXPECT_NEAR(game.time() - began, 2 + 4 + 8 + 16 + 32 + 64 + 64 + 7 * 0.5, 3);
    EXPECT_FALSE(game.ads().AreAdsPlaying());
}
}  // namespace ad_manager_test
