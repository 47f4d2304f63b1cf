#include <gtest/gtest.h>

#include "ads/api/AdMessages.h"
#include "ads/api/AdsPanelIds.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SpawnerData.h"
#include "core/time/TimeService.h"
#include "events/api/EventsPanelIds.h"
#include "events/lte/event_player.h"
#include "hud/api/HudMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerController.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/small_quarry.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardResults.h"
#include "shop/api/NotEnoughMessages.h"
#include "support/ads.h"
#include "support/gallery.h"

namespace bonus_box_offer_test {
using enum BonusBoxRewardTypes;
constexpr PanelID OFFER = TollmarkPanelIds::POPUP_BONUSBOX_ADWATCH;

void openBox(Driver& game, BonusBoxRewardTypes pool, const char* reward) {
    game.backToLevel();
    publish(DebugBonusBoxChangedEvent{{pool, reward}, true});
    const GridVector cell = *game.service<SpawnerController>().CanSpawnBox(true);
    publish(SpawnBoxEvent{0, cell, RewardTypes::Bonus, RewardBoxTypes::BonusBox});
    game.wait(1.5);
    game.tap(cell);
    game.waitFor(OFFER);
}

struct Finder : SmallQuarry {
    explicit Finder(ContentTexts content = {}) : SmallQuarry({.level = 3, .content = std::move(content)}) {}
    WorkerFactory& workers() { return service<WorkerFactory>(); }
    bool workerIsSeen() { return workers()[0].Model()->object().active(); }
    bool isSettled() { return !shows(OFFER) && service<BonusBoxController>().CanSpawnBonusBox(false); }
};

TEST(BonusBoxOffer, GivesItsWorkerForAVideoHoweverThePopupGoes) {
    for (const std::string_view way : {"Claim", "back key", "kill"}) {
        SCOPED_TRACE(way);
        Finder game;
        const auto& claims = game.record<ClaimAnalyticEvent>();
        openBox(game, AdWatch, "VideoWorker");
        EXPECT_FALSE(game.sees(OFFER, "Gems") || game.sees(OFFER, "Claim"));
        game.tap(OFFER, "Video/Ready");
        watchAd(game);
        ASSERT_EQ(game.workers().TotalActiveWorkers(), 1);
        EXPECT_FALSE(game.workerIsSeen());
        EXPECT_FALSE(game.sees(OFFER, "Pass") || game.sees(OFFER, "Close") || game.sees(OFFER, "Video"));
        EXPECT_EQ(claims.back().ClaimSourceParameters["adSourceName"].asText(), "Bonus_Box");
        const SpawnerData& limits = *game.account().MainCampaignData->CurrentLevelState->SpawnerData;
        EXPECT_EQ(limits.LimitedSpawnedQuantity.at("VideoWorker"), 1) << "a video gives only so many";
        if (way == "Claim") game.tap(OFFER, "Claim");
        if (way == "back key") game.back();
        if (way == "kill") game.kill(), game.start();
        ASSERT_EQ(game.workers().TotalActiveWorkers(), 1);
        EXPECT_TRUE(game.workerIsSeen());
        EXPECT_TRUE(game.isSettled());
    }
}

TEST(BonusBoxOffer, GivesNothingToWhoPasses) {
    Finder game;
    openBox(game, AdWatch, "VideoWorker");
    game.tap(OFFER, "Video/Ready");
    closeAdEarly(game);
    game.tap(OFFER, "Pass");
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 0);
    EXPECT_TRUE(game.isSettled());
}

TEST(BonusBoxOffer, GivesOnceAndWithoutAFilmWhenAdsAreRemoved) {
    for (const bool beforehand : {true, false}) {
        Finder game;
        if (beforehand) removeAds(game);
        const auto& held = game.record<SetUICurrencyReserveEvent>();
        const auto& released = game.record<ReleaseReserveHudCurrencyEvent>();
        openBox(game, AdWatch, "VideoGold");
        for (int i = 0; i < 2; ++i) removeAds(game);
        EXPECT_FALSE(game.sees(OFFER, "Pass") || game.sees(OFFER, "Close") || game.sees(OFFER, "VideoHint"));
        ASSERT_EQ(held.size(), 1u);
        EXPECT_TRUE(released.empty());
        game.tap(OFFER, "Video/AdFree");
        EXPECT_EQ(held.size(), 1u);
        ASSERT_EQ(released.size(), 1u);
        EXPECT_EQ(released[0].Amount, held[0].CurrencyAmount);
        EXPECT_TRUE(game.isSettled());
    }
}

TEST(BonusBoxOffer, SellsItsWorkerForExactlyItsGems) {
    Finder game;
    const auto& offers = game.record<UIShowAdWatchBonusBoxPopupEvent>();
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    removeAds(game);  // must make no difference to an offer for gems
    openBox(game, GemPurchase, "GemWorker");
    EXPECT_FALSE(game.sees(OFFER, "Video"));
    game.grant(CurrencyTypes::Gem, offers[0].GemCostAmount - 1 - game.wallet(CurrencyTypes::Gem));
    game.tap(OFFER, "Gems");
    ASSERT_EQ(shortfalls.size(), 1u);
    EXPECT_EQ(shortfalls[0].GemsNeeded, 1);
    game.wait(0.5);
    if (game.topPanel() != OFFER) game.back();
    game.grant(CurrencyTypes::Gem, 1);
    game.tap(OFFER, "Gems");
    EXPECT_TRUE(game.isSettled());
    game.wait(0.1);
    game.kill();
    game.start();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 0);
    const SpawnerData& limits = *game.account().MainCampaignData->CurrentLevelState->SpawnerData;
    EXPECT_EQ(limits.TotalGemBoxBoughtPerCheckpoint, 1);
    EXPECT_EQ(limits.LimitedSpawnedQuantity.at("GemWorker"), 1) << "gems buy only so many";
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 1);
}

TEST(BonusBoxOffer, SellsNothingInAnEventWhoseTimeIsAlmostUp) {
    for (const double secondsLeft : {14 * 60., -1.}) {
        SCOPED_TRACE(secondsLeft);
        Driver game(eventPlayer());
        enterEvent(game);
        openBox(game, GemPurchase, "GemWorker");
        EXPECT_TRUE(game.service<BonusBoxRewardLimits>().MayOfferForGems());
        game.grant(CurrencyTypes::Gem, 500);
        const double gems = game.wallet(CurrencyTypes::Gem);
        const TimeSpan left = DateTime(game.account().ActiveLTEData->EndDate) - game.service<TimeService>().Now();
        game.service<TimeService>().SkipClockOnly(left.TotalSeconds() - secondsLeft);
        game.wait(1);
        ASSERT_TRUE(game.shows(OFFER));
        game.tap(OFFER, "Gems");
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
        game.waitUntilGone(OFFER);
        EXPECT_FALSE(game.service<BonusBoxRewardLimits>().MayOfferForGems()) << "and offers nothing";
        if (secondsLeft < 0) game.waitFor(TollmarkPanelIds::POPUP_LTE_FORCEEXIT);
    }
}

TEST(BonusBoxOffer, NamesTheAmountOfAnyCurrency) {
    const std::pair<const char*, const char*> cases[] = {
        {"DirectCurrency", R"("Amount": 7)"},
        {"CurrencyRewardWithStageScaling",
         R"("MinRewardStageScaling": {"Base": 7}, "MaxRewardStageScaling": {"Base": 7})"}};
    for (const auto& [kind, amount] : cases) {
        SCOPED_TRACE(kind);
        Finder game({{"settings/Prize.json", format(R"({{"type": "Reward", "RewardHolder": {{"RewardType": "{}",
                          "RewardData": {{"CurrencyType": "Elixir", {}}}}}}})",
                                                    kind, amount)}});
        game.service<BonusBoxController>().TriggerAdWatchReward(AdWatch, {.Reward = Asset<Reward>("settings/Prize")},
                                                                {3, 1});
        game.waitFor(OFFER);
        EXPECT_EQ(game.text(OFFER, "Currency/Amount"), "7");
        game.backToLevel();
    }
}

TEST(BonusBoxOffer, ThatCannotBeShownLetsTheNextBoxFall) {
    Finder game;
    game.expectError("A bonus box cannot offer a DareDiri");
    game.service<BonusBoxController>().TriggerAdWatchReward(
        AdWatch, {.Reward = Asset<Reward>("GameData/level/launcher/BonusDareDiri")}, {3, 1});
    EXPECT_TRUE(game.isSettled());
}

GallerySample sampleOf(BonusBoxRewardTypes pool, const char* reward) {
    return GallerySample({.panel = OFFER, .state = reward, .player = {.level = 5}, .show = [=](Driver& game) {
                              openBox(game, pool, reward);
                          }});
}
const GallerySample samples[] = {sampleOf(AdWatch, "VideoGold"), sampleOf(AdWatch, "VideoWorker"),
                                 sampleOf(GemPurchase, "GemWorker")};
}  // namespace bonus_box_offer_test
