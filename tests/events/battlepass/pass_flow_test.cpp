#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/WorkforceData.h"
#include "core/time/TimeService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/unlocks/unlock_level.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/ui/battlepass/BattlePassPopup.h"
#include "hud/FlyOutUI.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerFactory.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "player/greedy_player.h"
#include "player/monkey.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "support/whole_saves.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/lessons.h"
#include "tutorial/pupil.h"
#include "ui/widgets/tiles/RewardTile.h"

using namespace TollmarkPanelIds;

namespace {
constexpr PanelID PassScreen = POPUP_BATTLEPASS_MAIN, Upsell = POPUP_BATTLEPASS_UPSELL,
                  LastChance = POPUP_BATTLEPASS_END;

std::vector<const LevelCurrencyInstance*> pointPickups(Driver& game) {
    std::vector<const LevelCurrencyInstance*> pickups;
    for (const auto& pickup : game.service<LevelCurrencyFactory>().Instances()) {
        if (pickup->CurrencyType() == CurrencyTypes::BattlePassPoints) pickups.push_back(pickup.get());
    }
    return pickups;
}

double pointsOnTheGround(Driver& game) {
    double points = 0;
    for (const auto* pickup : pointPickups(game)) points += pickup->Amount();
    return points;
}

// Damages the nearest obstacle that can be dug, by this fraction of its maximum health.
void takeHealth(Driver& game, double share) {
    ObstacleInstance* nearest = nullptr;
    for (ObstacleInstance* each : game.service<ObstacleFactory>().RemainingObstaclesByList()) {
        if (each->IsTargetable() && (!nearest || each->IdPos().z < nearest->IdPos().z)) nearest = each;
    }
    nearest->ForceApplyDamage(nearest->MaxHealth * share);
}

void waitForSequence(Driver& game) {
    game.waitFor(PassScreen);
    game.waitUntil("the screen takes touches", [&] { return !game.sees(PassScreen, "Shield"); });
}

void claimAndWatch(Driver& game, const std::string& button) {
    game.tap(PassScreen, button);
    game.waitFor(POPUP_MULTIREWARDS);
    tapThroughRewards(game);
}

void buyPremium(Driver& game) {
    game.tap(Upsell, "Buy");
    payAtStore(game);
    waitForSequence(game);
}

void payAndBeKilled(Driver& game) {
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    game.tap(PassScreen, "Offer/Buy");
    game.tap(Upsell, "Buy");
    payAtStore(game);
    ASSERT_FALSE(passOf(game).SaveData().IsPremium);
    game.kill();
}

std::vector<std::string> passClaims(const std::vector<ClaimAnalyticEvent>& claims) {
    std::vector<std::string> sources;
    for (const ClaimAnalyticEvent& claim : claims) {
        if (claim.ClaimSource.starts_with("BattlePass|"))
            sources.push_back(claim.ClaimSource + claim.ClaimSourceParameters["popUpEngagement"].asText());
    }
    return sources;
}
}  // namespace

TEST(PassFlow, FromTheFirstLookToTheFirstTier) {
    Driver game({.level = levelWith(SystemUnlockingTypes::BattlePass), .save = knowsThePass});
    auto& screen = dynamic_cast<BattlePassPopup&>(game.waitFor(PassScreen));
    EXPECT_TRUE(screen.IsPlayingScrollAnim());
    EXPECT_FALSE(screen.FreeTierFTUEObject());
    game.wait(0.5);
    EXPECT_FALSE(game.canTap(PassScreen, "Info"));
    EXPECT_TRUE(game.canTap(PassScreen, "Close")) << "it came unasked";
    waitForSequence(game);
    ASSERT_TRUE(screen.FreeTierFTUEObject());
    game.picture("first");

    const double elixir = game.wallet(CurrencyTypes::Elixir);
    game.tap(PassScreen, "0/Free/Claim");
    game.waitFor(POPUP_MULTIREWARDS);
    game.wait(1);
    game.picture("reward");
    game.kill();
    game.start();
    game.waitFor(POPUP_MULTIREWARDS);
    tapThroughRewards(game);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir + 200);
    EXPECT_TRUE(passOf(game).RewardStatus().IsRewardClaimed(0, false));
    EXPECT_FALSE(game.sees(HUD, "BattlePass/Unlocked/Badge/Call"));

    takeHealth(game, 0.6);
    game.restart();
    takeHealth(game, 1);
    game.wait(2);
    EXPECT_EQ(pointsOnTheGround(game), 5);
    game.picture("points");
    game.restart();
    while (!pointPickups(game).empty()) game.tap(pointPickups(game)[0]->Pos());
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 5);

    // Reaching a new tier opens the battle pass screen, but not if the player has seen it recently.
    game.grant(CurrencyTypes::BattlePassPoints, 105);
    game.wait(5);
    EXPECT_FALSE(game.shows(PassScreen));
    EXPECT_TRUE(game.sees(HUD, "BattlePass/Unlocked/Badge/Call"));
    passOf(game).SaveData().LastAutoShowTimestamp -= 600 * TicksPerSecond;
    game.grant(CurrencyTypes::BattlePassPoints, 10);
    game.wait(5);
    EXPECT_FALSE(game.shows(PassScreen));

    const auto& hits = game.record<BattlePassMeteorHit>();
    const auto& claims = game.record<ClaimAnalyticEvent>();
    game.grant(CurrencyTypes::BattlePassPoints, 170);
    game.waitFor(PassScreen);
    EXPECT_FALSE(game.sees(PassScreen, "2/Free/Claim"));
    game.wait(4);
    EXPECT_EQ(hits.size(), 2u);
    EXPECT_EQ(std::ranges::count(claims, "UnlockBattlePassTier", &ClaimAnalyticEvent::ClaimSource), 2);
    EXPECT_EQ(game.text(PassScreen, "Progress/Amount"), "70 / 140");
    EXPECT_TRUE(game.sees(PassScreen, "2/Free/Claim"));
    EXPECT_FALSE(game.sees(PassScreen, "3/Free/Claim"));

    game.tap(PassScreen, "2/Free/Frame/Reward/Info");
    game.waitFor(POPUP_CHEST_INFO);
    game.back();
    game.tap(PassScreen, "Head/Info");
    game.waitFor(POPUP_LTE_INFO);
    game.picture("info");
}

TEST(PassFlow, ClosingTheScreenInTheMiddleOfASequenceLeavesNothingBehind) {
    Driver game(PassPlayer{.points = 900, .isPremium = true, .change = [](BattlePassSaveData& pass) {
                               pass.BattlePassSeenPremiumUnlock = false;
                           }});
    openPass(game);
    game.wait(1);
    EXPECT_TRUE(game.sees(PassScreen, "Meteor"));
    game.waitFor(PassScreen).UI_ClosePopup_Cancel();
    openPass(game);
    EXPECT_FALSE(game.sees(PassScreen, "Meteor"));
    EXPECT_FALSE(game.sees(PassScreen, "6/Premium/Lock"));
    EXPECT_TRUE(game.canTap(PassScreen, "6/Premium/Claim"));
}

TEST(PassFlow, PremiumThatIsDeliveredWhileARewardIsShownUnlocksBeforeThePlayersEyes) {
    Driver game(PassPlayer{.points = 520});
    openPass(game);
    game.tap(PassScreen, "3/Free/Claim");
    game.waitFor(POPUP_MULTIREWARDS);
    publish(GrantPremiumBattlePassEvent());
    tapThroughRewards(game);
    const auto& hits = game.record<BattlePassMeteorHit>();
    game.waitFor(PassScreen);
    game.wait(1);
    EXPECT_TRUE(game.sees(PassScreen, "Meteor"));
    waitForSequence(game);
    EXPECT_EQ(int(hits.size()), passOf(game).Theme().LastTier() + 2) << "each tier, from the free one to the bonus";
}

TEST(PassFlow, OnlyTestersReplayItsSequencesWithKeys) {
    Driver game(PassPlayer{.points = 900, .isPremium = true});
    openPass(game);
    for (const bool isTester : {false, true}) {
        if (isTester) *game.account().DebugPassword = *(DebugPassword::Wanted = "Sesame");
        game.type("p");
        game.wait(1);
        EXPECT_EQ(game.sees(PassScreen, "Meteor"), isTester);
    }
}

TEST(PassFlow, PremiumIsOfferedAfterTheFifthTierAndBoughtInTwoSeasonsRunning) {
    Driver game(PassPlayer{.points = 520});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    openPass(game);
    claimAndWatch(game, "3/Free/Claim");
    game.waitFor(PassScreen);
    claimAndWatch(game, "4/Free/Claim");
    game.tap(Upsell, "Buy");
    failAtStore(game);
    EXPECT_FALSE(passOf(game).SaveData().IsPremium);
    buyPremium(game);
    EXPECT_EQ(passClaims(claims),
              (std::vector<std::string>{"BattlePass|HoneyHarvest|Free|3", "BattlePass|HoneyHarvest|Free|4",
                                        "BattlePass|HoneyHarvest|BattlePass_Level_4PURCHASED"}));
    claimAndWatch(game, "4/Premium/Claim");
    game.waitFor(PassScreen);
    EXPECT_EQ(passOf(game).SaveData().ClaimedPremiumRewardsStr, "00001");

    game.restart(berryBegins - game.now() + TimeSpan::FromHours(58));
    game.waitFor(PassScreen);
    EXPECT_FALSE(game.sees(PassScreen, "Close"));
    claimAndWatch(game, "ClaimAll");
    game.getTo(PassScreen);
    waitForSequence(game);
    EXPECT_EQ(game.text(PassScreen, "Head/Title"), "Berry Comet");
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 0);
    EXPECT_TRUE(game.sees(PassScreen, "0/Premium/Lock"));
    game.tap(PassScreen, "Offer/Buy");
    buyPremium(game);
    EXPECT_TRUE(game.canTap(PassScreen, "0/Premium/Claim"));
}

TEST(PassFlow, TheDiscountComesOnceInMidSeasonAndOnlyToAFreePass) {
    for (const bool isPremium : {false, true}) {
        Driver game(PassPlayer{.isPremium = isPremium,
                               .change = [](BattlePassSaveData& pass) { pass.PremiumOfferEndTimeStamp = 0; }});
        const auto& offers = game.record<UIShowBattlePassPremiumUpsellPopupEvent>();
        game.restart(honeyBegins + TimeSpan::FromDays(14) - TimeSpan::FromMinutes(5) - game.now());
        game.backToLevel();
        game.wait(2);
        EXPECT_TRUE(offers.empty());
        game.backToLevel();
        game.pause(TimeSpan::FromMinutes(6));
        if (isPremium) {
            game.backToLevel();
            game.wait(2);
            EXPECT_TRUE(offers.empty());
            continue;
        }
        game.waitFor(Upsell);
        EXPECT_EQ(game.text(Upsell, "Buy/Label"), "<s><sprite name=banknote> 9.99</s> <sprite name=banknote> 6.99");
        EXPECT_NEAR(passOf(game).OfferTimeRemaining().TotalSeconds(), 86400, 5);
        game.restart(TimeSpan::FromHours(24) - TimeSpan::FromSeconds(30));
        game.backToLevel();
        openPass(game);
        game.tap(PassScreen, "Offer/Buy");
        game.waitFor(Upsell);
        EXPECT_TRUE(game.sees(Upsell, "Sale"));
        game.wait(30);
        EXPECT_EQ(game.text(Upsell, "Buy/Label"), "<sprite name=banknote> 9.99");
        EXPECT_EQ(game.text(PassScreen, "Offer/Buy"), "<sprite name=banknote> 9.99") << "the screen below follows";
        game.restart();
        game.wait(2);
        EXPECT_EQ(offers.size(), 2u);
    }
}

TEST(PassFlow, WhoComesBackInMidSeasonMeetsOnePrice) {
    Driver game({.level = 6, .date = honeyBegins + TimeSpan::FromDays(3), .save = knowsThePass});
    game.backToLevel();
    game.restart(berryBegins + TimeSpan::FromDays(20) - game.now());
    game.getTo(PassScreen);
    EXPECT_EQ(game.text(PassScreen, "Offer/Buy"), "<sprite name=banknote> 6.99");
    game.back();
    game.getTo(Upsell);
    EXPECT_EQ(game.text(Upsell, "Buy/Label"), "<s><sprite name=banknote> 9.99</s> <sprite name=banknote> 6.99");
    game.backToLevel();
}

TEST(PassFlow, ADiscountThatIsOverIsNoNews) {
    Driver game({.level = 6, .date = berryBegins + TimeSpan::FromDays(20), .save = knowsThePass});
    game.getTo(PassScreen);
    EXPECT_GT(passOf(game).OfferTimeRemaining().Ticks, 0);
    const auto& offers = game.record<UIShowBattlePassPremiumUpsellPopupEvent>();
    game.restart(TimeSpan::FromHours(25));
    for (int i = 0; i < 3; ++i) {
        game.backToLevel();
        game.forgetNews();
        game.wait(5);
    }
    EXPECT_TRUE(offers.empty());
}

TEST(PassFlow, ADiscountIsShownHoweverLateItsPricesCome) {
    Driver game(
        {.level = 6, .date = berryBegins + TimeSpan::FromDays(20), .save = knowsThePass, .prepare = [](Scope& program) {
             program.get<LocalBilling>().Faults.Delay = 60;
         }});
    publish(UIShowBattlePassPremiumUpsellPopupEvent());
    game.waitFor(Upsell);
    EXPECT_EQ(game.text(Upsell, "Buy/Label"), IAPService::NO_PRICE);
    game.wait(60);
    EXPECT_EQ(game.text(Upsell, "Buy/Label"), "<s><sprite name=banknote> 9.99</s> <sprite name=banknote> 6.99");
}

TEST(PassFlow, InASeasonsLastMinutesPremiumIsOnlySoldToWhoHasReachedSomethingOfIt) {
    for (const double points : {0.0, 100.0}) {
        Driver game(PassPlayer{.points = points});
        // Keeps the calendar from resetting the end date.
        passOf(game).SaveData().BattlePassScheduleStartTimeStamp = 0;
        int64_t& end = passOf(game).SaveData().BattlePassEndDateTimestamp;
        for (const int minutes : {16, 14}) {
            SCOPED_TRACE(format("{} points, {} minutes", points, minutes));
            end = (game.now() + TimeSpan::FromMinutes(minutes)).Ticks();
            openPass(game);
            const bool isSold = minutes > 15 || points > 0;
            EXPECT_EQ(game.text(PassScreen, "Offer/Buy") != IAPService::NO_PRICE, isSold);
            publish(UIShowBattlePassPremiumUpsellPopupEvent());
            game.wait(1);
            EXPECT_EQ(game.shows(Upsell), isSold);
            if (minutes > 15) {  // the last 15 minutes begin while the popup is open
                end = (game.now() + TimeSpan::FromMinutes(14)).Ticks();
                game.tap(Upsell, "Buy");
                game.wait(1);
                const bool isAtTheTill = game.service<MockPlatformDialog>().Shown();
                EXPECT_EQ(isAtTheTill, points > 0);
                if (isAtTheTill) cancelAtStore(game);
            }
            game.backToLevel();
        }
    }
}

TEST(PassFlow, AFreePassThatHasCollectedEverythingStaysClosedAtFurtherStages) {
    Driver game({.level = 6, .date = honeyBegins + TimeSpan::FromDays(3), .save = knowsThePass});
    game.getTo(PassScreen);
    game.wait(1);
    game.backToLevel();
    BattlePassSaveData& pass = passOf(game).SaveData();
    pass.ClaimedRewardsStr.assign(size_t(passOf(game).Theme().LastTier()) + 1, '1');
    pass.LastAutoShowTimestamp = 0;
    game.grant(CurrencyTypes::BattlePassPoints, 100'000);
    game.wait(5);
    EXPECT_FALSE(game.shows(PassScreen));
}

TEST(PassFlow, ASeasonsScreenThatWasKeptFromItsTurnComesAtTheNextStart) {
    Driver game({.level = 6, .date = honeyBegins + TimeSpan::FromDays(3), .save = knowsThePass});
    ASSERT_TRUE(passOf(game).SaveData().BattlePassStarted);
    game.restart();
    game.getTo(PassScreen);
    game.wait(1);
    game.restart();
    game.backToLevel();
    Driver::playOn();
    game.wait(6);
    EXPECT_FALSE(game.shows(PassScreen)) << "once is enough";
}

TEST(PassFlow, WhoMeetsThePassLateIsFirstToldWhatItIs) {
    Driver game({.level = 6, .date = honeyBegins + TimeSpan::FromDays(27.5), .save = meetsThePass});
    game.wait(3);
    EXPECT_TRUE(passOf(game).SaveData().BattlePassStarted);
    EXPECT_EQ(passOf(game).SaveData().PremiumOfferEndTimeStamp, 0);
    publish(SetFTUECompletionStateEvent{FTUESectionId::OnBattlePassFirstTime, true});
    game.restart();
    game.getTo(Upsell);
    const BattlePassSaveData& pass = passOf(game).SaveData();
    EXPECT_EQ(pass.PremiumOfferEndTimeStamp, pass.BattlePassEndDateTimestamp) << "no discount outlasts its season";
    game.backToLevel();
}

TEST(PassFlow, TheDiscountIsWhatIsChargedAndADareDiriIsReadyAtOnce) {
    Player german = PassPlayer{};
    german.language = "German";
    Driver game(std::move(german));
    const auto& purchases = game.record<IAPPurchasedEvent>();
    passOf(game).SaveData().PremiumOfferEndTimeStamp = (game.now() + TimeSpan::FromHours(1)).Ticks();
    passOf(game).SaveData().DareDiriLastSpawnTimestamp = game.now().Ticks();
    openPass(game);
    game.tap(PassScreen, "Offer/Buy");
    const std::string price = game.find(Upsell, "Buy").getBelow<Label>()->text();
    EXPECT_NE(price.find("6,99"), price.npos) << price;
    buyPremium(game);
    EXPECT_FLOAT_EQ(purchases.at(0).Cost, 6.99f);
    EXPECT_EQ(game.service<GoldenDareDiriSpawner>().DareDiriProgress(), 1);
}

TEST(PassFlow, PremiumWithNothingLeftGoesOnIntoAFreshSeason) {
    Driver game(PassPlayer{.points = 12300, .isPremium = true, .change = [](BattlePassSaveData& pass) {
                               pass.ClaimedRewardsStr = pass.ClaimedPremiumRewardsStr = std::string(31, '1');
                               pass.ClaimedBonusRewards = 1;
                           }});
    game.restart(TimeSpan::FromDays(28));
    game.wait(2);
    BattlePassSaveData& pass = passOf(game).SaveData();
    EXPECT_EQ(pass.BattlePassTheme, "BerryComet");
    EXPECT_EQ(pass.ClaimedBonusRewards, 0);
    EXPECT_EQ(pass.PremiumOfferEndTimeStamp, 0);

    // Offline progress advances the clock in long steps. Even a step as long as a season must start the next season.
    pass.IsPremium = true;
    pass.ClaimedRewardsStr = pass.ClaimedPremiumRewardsStr = "1";
    game.service<TimeService>().Update(0, (game.now() + TimeSpan::FromDays(28)).Ticks(), true);
    EXPECT_EQ(pass.BattlePassTheme, "HoneyHarvest");
}

TEST(PassFlow, PointsThatFindNoRoomGoToTheWallet) {
    Player player = PassPlayer{};
    player.content = pointsAtEachThreshold;
    Driver game(player);
    auto& grid = game.service<IGridStateInfoProvider>();
    for (int i = 0; i < 200; ++i) {
        const auto cell = grid.TryGetNearestAvailableSpawnLocation({3, 3}, {}, true);
        if (!cell) break;
        publish(SpawnLevelCurrencyEvent{
            .CurrencyType = CurrencyTypes::Gold, .Amount = 1, .Pos = *cell, .MaxTypeSpawns = 200});
    }
    game.tap(HUD, "Settings");
    takeHealth(game, 0.6);
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 5);
    game.wait(0.2);
    EXPECT_TRUE(std::ranges::none_of(findAll<FlyOutUI>(), &Component::running)) << "over the panel";

    const auto& grants = game.record<GrantCurrencyEvent>();
    ObstacleInstance& other = *game.service<ObstacleFactory>().RemainingObstaclesByList()[1];
    other.ForceApplyDamage(other.MaxHealth * 0.6);
    ASSERT_EQ(grants.size(), 1u);
    EXPECT_EQ(grants[0].Pos, other.IdPos().ToVec3XZ()) << "from where they fly";
}

TEST(PassFlow, EveryRewardOfASeasonIsPaidOnceAndPresented) {
    Driver game(PassPlayer{.points = 12295, .isPremium = true});
    // The obstacle drops the last five points for a bonus stage. They are still on the ground when the season ends.
    takeHealth(game, 1);
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& shown = game.record<UIShowMultiRewardPopupEvent>();
    endSeason(game);
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 12300) << "they count before the season is settled";
    game.restart();
    auto& screen = dynamic_cast<BattlePassPopup&>(game.waitFor(PassScreen));
    screen.UI_ClaimAll();
    screen.UI_ClaimAll();
    EXPECT_EQ(passClaims(claims).size(), 63u);
    EXPECT_EQ(shown.size(), 1u);
    const auto lastTile = [&] {
        game.waitFor(POPUP_MULTIREWARDS);
        const auto tiles = game.find(POPUP_MULTIREWARDS, "Haul").allBelow<RewardTile>(false);
        EXPECT_GT(tiles.size(), 20u) << "one board has them all";
        return tiles.empty() ? "" : tiles.back()->object().child("Amount")->get<Label>()->text();
    };
    const std::string seen = lastTile();
    const auto isBomb = [](RewardTile* tile) {
        return tile->object().child("Icon")->get<Image>()->sprite() == "dare_diri_golden";
    };
    EXPECT_EQ(std::ranges::count_if(game.find(POPUP_MULTIREWARDS, "Haul").allBelow<RewardTile>(false), isBomb), 1)
        << "the minutes of all tiers together";
    game.kill();
    game.start();
    EXPECT_EQ(lastTile(), seen);
    int taps = 0;
    for (; taps < 100 && game.shows(POPUP_MULTIREWARDS); ++taps) {
        game.tapScreen({540, 300});
        game.wait(1);
    }
    EXPECT_LT(taps, 12) << "for the board, and for the Wumbles that it has woken";
}

TEST(PassFlow, NoSaveHoldsAPartOfATier) {
    Driver game(PassPlayer{.points = 300, .isPremium = true});
    const auto owned = [&] { return std::pair(passOf(game).SaveData().ClaimedPremiumRewardsStr, goodsOf(game)); };
    expectWholeSaves(game, owned, [&] { game.service<BattlePassRewardPayout>().ClaimTier(2, true); });
}

TEST(PassFlow, BonusStagesPayTogether) {
    Driver game(PassPlayer{.points = 13000, .isPremium = true});
    const auto& shown = game.record<UIShowMultiRewardPopupEvent>();
    openPass(game);
    claimAndWatch(game, "Prize/Claim");
    game.waitFor(PassScreen);
    EXPECT_EQ(shown.at(0).AllResults.size(), 4u);
    EXPECT_FALSE(game.sees(PassScreen, "Prize/Claim"));
}

TEST(PassFlow, ASeasonThatEndsDuringAVisitSaysSoThenAndNotBeforeAWorkerWasMoved) {
    Player player = PassPlayer{.points = 100};
    player.hasPlayed = false;
    Driver game(player);
    game.backToLevel();
    endSeason(game);
    game.wait(10);
    game.backToLevel();  // closes the reward screen for the tiers that were reached
    game.wait(10);
    EXPECT_FALSE(game.shows(LastChance));
    Driver::playOn();
    game.waitFor(LastChance);
}

TEST(PassFlow, AFreePassEndsWithALastChance) {
    for (const bool buys : {false, true}) {
        Driver game(PassPlayer{.points = 100});
        const auto& claims = game.record<ClaimAnalyticEvent>();
        game.restart(TimeSpan::FromDays(28));
        game.getTo(LastChance);
        EXPECT_EQ(std::ranges::count(passClaims(claims), "BattlePass|HoneyHarvest|Free|1"), 1) << "it was reached";
        const auto& purchases = game.record<IAPPurchasedEvent>();
        const double elixir = game.wallet(CurrencyTypes::Elixir);
        if (buys) {
            game.tap(LastChance, "Buy");
            cancelAtStore(game);
            game.tap(LastChance, "Buy");
            payAtStore(game);
            EXPECT_FLOAT_EQ(purchases.at(0).Cost, 7.99f);
        } else {
            game.tap(LastChance, "MissOut");
        }
        game.frame();
        game.kill();
        game.start();
        EXPECT_EQ(passOf(game).Theme().BattlePassThemeId, "BerryComet");
        EXPECT_FALSE(passOf(game).SaveData().IsPremium);
        EXPECT_EQ(game.wallet(CurrencyTypes::Elixir) >= elixir + 300, buys);
        EXPECT_EQ(passClaims(claims).size(), buys ? 5u : 3u);
        EXPECT_TRUE(passClaims(claims).back().ends_with(buys ? "LastChancePURCHASED" : "LastChanceCLOSED"));
    }
}

TEST(PassFlow, TheLastChanceSellsTheBonusStagesThatAFreePassHasReached) {
    Driver game(PassPlayer{.points = 13000,
                           .change = [](BattlePassSaveData& pass) { pass.ClaimedRewardsStr = std::string(30, '1'); }});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    endSeason(game);
    game.getTo(LastChance);
    EXPECT_EQ(passClaims(claims), std::vector<std::string>{"BattlePass|HoneyHarvest|Free|30"});
    EXPECT_EQ(game.text(HUD, "BattlePass/Unlocked/Chip"), "Over") << "a bonus is for premium alone";
    game.tap(LastChance, "Buy");
    payAtStore(game);
    EXPECT_EQ(std::ranges::count(passClaims(claims), "BattlePass|HoneyHarvest|Bonus|1"), 1);
}

TEST(PassFlow, ItsButtonLeadsToAnEndThatStillWaitsForItsTurn) {
    for (const bool isPremium : {false, true}) {
        Driver game(PassPlayer{.points = 100, .isPremium = isPremium});
        const auto& endings = game.record<UIShowBattlePassEndedPopupEvent>();
        endSeason(game);
        EXPECT_EQ(game.text(HUD, "BattlePass/Unlocked/Chip"), "Collect");
        game.tap(HUD, "BattlePass");
        if (isPremium) {
            game.waitFor(PassScreen);
            EXPECT_TRUE(game.sees(PassScreen, "ClaimAll"));
            continue;
        }
        game.waitFor(POPUP_MULTIREWARDS);
        EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "Boards/Source/Name"), "Honey Harvest") << "it says what pays";
        tapThroughRewards(game);
        game.waitFor(LastChance);
        game.wait(1);
        EXPECT_EQ(game.text(HUD, "BattlePass/Unlocked/Chip"), "Over") << "only the last chance is left";
        game.picture("last chance");
        game.tap(LastChance, "MissOut");
        for (int i = 0; i < 5; ++i) {
            game.wait(1);
            game.backToLevel();
        }
        EXPECT_EQ(endings.size(), 1u);
    }
}

TEST(PassFlow, AnOrderFromBeforeAKillPaysItsSeasonAYearLaterAlsoUnderTheLastChance) {
    for (const bool storeIsSlow : {false, true}) {
        SCOPED_TRACE(storeIsSlow ? "slow store" : "quick store");
        double delay = 0;
        Player player = PassPlayer{.points = 100};
        player.prepare = [&](Scope& program) { program.get<LocalBilling>().Faults.Delay = delay; };
        Driver game(player);
        const auto& claims = game.record<ClaimAnalyticEvent>();
        const double gems = game.wallet(CurrencyTypes::Gem);
        openPass(game);
        payAndBeKilled(game);
        if (storeIsSlow) delay = 25;
        game.start(TimeSpan::FromDays(365));
        if (storeIsSlow) {
            game.getTo(LastChance);
        } else {
            game.getTo(PassScreen);
            game.wait(7);
            game.tap(PassScreen, "ClaimAll");
        }
        game.waitFor(POPUP_MULTIREWARDS);
        EXPECT_FALSE(game.shows(LastChance));
        const double paid = game.wallet(CurrencyTypes::Gem);
        EXPECT_GE(paid, gems + 20);
        delay = 0;
        game.kill();
        game.start();
        game.wait(2);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), paid);
        EXPECT_EQ(std::ranges::count(passClaims(claims), "BattlePass|HoneyHarvest|Premium|1"), 1);
        EXPECT_GT(passOf(game).GetSecondsRemaining(), 0);
        EXPECT_FALSE(passOf(game).SaveData().IsPremium);
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
    }
}

TEST(PassFlow, AnOrderThatComesJustAfterGivingUpIsForTheNextSeason) {
    Driver game(PassPlayer{});
    endSeason(game);
    passOf(game).EndEvent();  // as if the player had declined the last chance
    publish(GrantPremiumBattlePassEvent());
    game.wait(2);
    EXPECT_EQ(passOf(game).BattlePassState(), BattlePassStates::Active);
    EXPECT_TRUE(passOf(game).SaveData().IsPremium);
}

TEST(PassFlow, PremiumAndPointsThatComeBeforeTheFirstSeasonAreForThatSeason) {
    Driver game({.level = levelWith(SystemUnlockingTypes::BattlePass) - 1, .save = knowsThePass});
    publish(GrantPremiumBattlePassEvent());
    game.grant(CurrencyTypes::BattlePassPoints, 50);
    game.restart();
    publish(UnlockSystemEvent{SystemUnlockingTypes::BattlePass});
    game.wait(2);
    EXPECT_TRUE(passOf(game).IsActivePremium());
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 50);
    endSeason(game);
    game.wait(2);
    passOf(game).EndEvent();
    game.wait(2);
    EXPECT_EQ(passOf(game).BattlePassState(), BattlePassStates::Active);
    EXPECT_FALSE(passOf(game).SaveData().IsPremium) << "once";
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 0);
}

TEST(PassFlow, ASeasonThatEndsAtTheTillIsStillPaidFor) {
    Driver game(PassPlayer{.points = 100});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    openPass(game);
    game.tap(PassScreen, "Offer/Buy");
    game.tap(Upsell, "Buy");
    endSeason(game);
    game.wait(2);
    payAtStore(game);
    for (int i = 0; i < 3; ++i) {
        game.wait(1);
        game.backToLevel();
    }
    EXPECT_EQ(std::ranges::count(passClaims(claims), "BattlePass|HoneyHarvest|Premium|1"), 1);
}

TEST(PassFlow, HoursWithVizeDozidComeAsTimeSkipsUntilHeIsThere) {
    for (const bool isThere : {false, true}) {
        Player player = PassPlayer{.points = 400, .isPremium = true};
        player.level = levelWith(SystemUnlockingTypes::VizeDozid) - !isThere;
        Driver game(player);
        const CampaignData& home = *game.account().MainCampaignData;
        const std::string bag = toJson(home.Inventory).write();
        openPass(game);
        game.picture(isThere ? "Dozid" : "TimeSkips");
        game.tap(PassScreen, "3/Premium/Claim");
        game.waitFor(POPUP_MULTIREWARDS);
        EXPECT_EQ(home.VizeDozidSaveData->KingActive, isThere);
        EXPECT_EQ(toJson(home.Inventory).write() == bag, isThere);
    }
}

TEST(PassFlow, ASeasonThatEndsInsideAnEventPaysTheMainCampaign) {
    Player player = PassPlayer{.points = 12300, .isPremium = true};
    player.level = levelWith(SystemUnlockingTypes::VizeDozid);
    Driver game(player);
    enterEvent(game);
    game.backToLevel();
    const auto holdings = [](const CampaignData& campaign) {
        return std::vector{toJson(campaign.AllCardData).write(), toJson(campaign.AllMetaWumbleSaveData).write(),
                           toJson(campaign.Inventory).write(), toJson(campaign.VizeDozidSaveData).write()};
    };
    const auto atHome = [&] { return holdings(*game.account().MainCampaignData); };
    const auto inTheEvent = [&] { return holdings(*game.account().ActiveLTEData->LTECampaignData); };
    endSeason(game);
    game.waitFor(PassScreen);
    const auto home = atHome(), event = inTheEvent();
    game.tap(PassScreen, "ClaimAll");
    game.frame();
    const auto paid = atHome();
    EXPECT_EQ(inTheEvent(), event);
    for (size_t i = 0; i < home.size(); ++i) EXPECT_NE(paid[i], home[i]);
    game.kill();
    game.start();
    EXPECT_EQ(atHome(), paid);
    EXPECT_EQ(passOf(game).BattlePassCurrency(), 0);
}

TEST(PassFlow, AYearAwayInsideAnEventEndsBothTheEventAndTheSeason) {
    Driver game(PassPlayer{.points = 100, .isPremium = true});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    enterEvent(game);
    game.backToLevel();
    game.pause(TimeSpan::FromDays(365));
    for (int i = 0; i < 4; ++i) {
        game.wait(2);
        game.backToLevel();
    }
    EXPECT_EQ(passClaims(claims).size(), 4u);
    EXPECT_GT(passOf(game).GetSecondsRemaining(), 0);
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
}

TEST(PassFlow, TheGuideFindsItsWayForAPlayerWhoHasLookedAhead) {
    for (const char* claimed : {"", "1"}) {
        SCOPED_TRACE(claimed);
        Driver game(PassPlayer{.points = 1990, .change = [=](auto& pass) { pass.ClaimedRewardsStr = claimed; }});
        const Lesson& lesson = lessonOf(FTUESectionId::OnBattlePassFirstTime);
        lesson.begin(game);
        Pupil pupil(game);
        pupil.finish(lesson.section);
        EXPECT_TRUE(passOf(game).RewardStatus().IsRewardClaimed(0, false));
        EXPECT_LT(pupil.longestStep, 5);
    }
}

TEST(PassFlow, TheGuideShowsThePassAlsoToAPlayerWhoWasGivenPremiumBefore) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnBattlePassFirstTime);
    Player player = lesson.player();
    player.save = [](AccountData& account) {
        meetsThePass(account);
        account.BattlePassSaveData->HasPremiumToCome = true;
    };
    Driver game(player);
    lesson.begin(game);
    Pupil pupil(game);
    pupil.secondsAWord = 0.2;
    pupil.finish(lesson.section);
    EXPECT_EQ(pupil.complaints, "");
    game.backToLevel();
    EXPECT_FALSE(passOf(game).SaveData().BattlePassSeenPremiumUnlock) << "the guide's pages lay over the pass";
    openPass(game);
    EXPECT_TRUE(passOf(game).SaveData().BattlePassSeenPremiumUnlock);
}

TEST(PassFlow, APopupThatWaitsIsDroppedWithItsSeason) {
    Driver game(PassPlayer{});
    const auto& endings = game.record<UIShowBattlePassEndedPopupEvent>();
    game.tap(HUD, "Settings");
    endSeason(game);
    passOf(game).EndEvent();
    game.backToLevel();
    game.wait(2);
    EXPECT_TRUE(endings.empty());
}

TEST(PassFlow, WhatIsClaimedOrBoughtInsideAnEventBelongsToTheAccount) {
    Driver game(PassPlayer{});
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    enterEvent(game);
    game.backToLevel();
    const double eventElixir = game.wallet(CurrencyTypes::Elixir);
    openPass(game);
    claimAndWatch(game, "0/Free/Frame");  // taps the reward itself instead of its button
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), eventElixir);
    EXPECT_EQ(game.account().MainCampaignData->Currencies[CurrencyTypes::Elixir], elixir + 200);

    payAndBeKilled(game);
    game.start(TimeSpan::FromDays(3));  // by then, the event has ended
    game.waitUntil("the pass is delivered", [&] { return passOf(game).SaveData().IsPremium; });
}

TEST(PassFlow, GoldenDareDirisComeByTheClock) {
    Driver game(PassPlayer{.isPremium = true});
    const auto& prompts = game.record<DareDiriPrompt>();
    const auto golden = [&] {
        return std::ranges::count(
            game.account().MainCampaignData->CurrentLevelState->DareDirisMapData->DareDiriDataList,
            DareDiriVariationTypes::BattlePass, &DareDiriData::VariationType);
    };
    const auto tapAfter = [&](double minutes) {
        game.pause(TimeSpan::FromMinutes(minutes));
        game.backToLevel();
        game.wait(1.5);
        game.tap(HUD, "GoldenDareDiri/Bomb");
    };
    game.wait(1);
    game.picture("ready");
    game.tap(HUD, "GoldenDareDiri/Bomb");
    EXPECT_EQ(golden(), 1);
    game.kill();
    game.start();
    tapAfter(9);
    EXPECT_EQ(golden(), 1);
    EXPECT_TRUE(game.text(HUD, "GoldenDareDiri/Bomb/Note").starts_with("Ready in 5"));
    game.picture("not yet");
    EXPECT_TRUE(prompts.empty());
    tapAfter(1);
    EXPECT_EQ(golden(), 2);
    EXPECT_EQ(prompts.size(), 1u);

    publish(GainDareDiriReductionBattlePassEvent{30});
    publish(GainDareDiriReductionBattlePassEvent{30});
    EXPECT_EQ(game.service<GoldenDareDiriSpawner>().DareDiriReductionRemaining().TotalSeconds(), 3600);
    tapAfter(3);
    game.picture("cooling");
    EXPECT_EQ(golden(), 2);
    tapAfter(2);
    EXPECT_EQ(golden(), 3);

    game.pause(TimeSpan::FromMinutes(10));
    game.backToLevel();
    auto& workers = game.service<WorkerFactory>();
    while (const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true))
        workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, *cell, -1, true);
    game.wait(2);
    game.tap(HUD, "GoldenDareDiri/Bomb");
    EXPECT_EQ(golden(), 3);
    EXPECT_EQ(game.text(HUD, "GoldenDareDiri/Bomb/Note"), "Merge two to make room!");
    EXPECT_EQ(game.service<GoldenDareDiriSpawner>().DareDiriProgress(), 1) << "one that finds no room is still ready";
}

// While the clock was ahead, the player bought premium for a season that is now in the future. If the player also has
// premium for the current season, the current season resumes first.
TEST(PassFlow, ASeasonPaidForWhileTheClockWasAheadIsPlayedAsSoonAsItCanBeAndOnce) {
    for (const bool hadPremium : {false, true}) {
        SCOPED_TRACE(hadPremium);
        Driver game(PassPlayer{.points = 500, .isPremium = true, .change = [=](BattlePassSaveData& pass) {
                                   pass.SeasonBefore = pass;
                                   pass.SeasonBefore.IsPremium = hadPremium;
                                   pass.BattlePassScheduleStartTimeStamp += 56 * 7 * TicksPerDay;
                                   pass.BattlePassEndDateTimestamp += 56 * 7 * TicksPerDay;
                               }});
        EXPECT_NEAR(passOf(game).GetSecondsRemaining(), (berryBegins - game.now()).TotalSeconds(), 60);
        EXPECT_TRUE(passOf(game).SaveData().IsPremium);
        EXPECT_EQ(passOf(game).BattlePassCurrency(), hadPremium ? 0 : 500);

        for (int seasonsOwed = hadPremium; seasonsOwed >= 0; --seasonsOwed) {
            game.restart(TimeSpan::FromDays(28));
            game.getTo(PassScreen);
            claimAndWatch(game, "ClaimAll");
            game.backToLevel();
            EXPECT_EQ(passOf(game).SaveData().IsPremium, seasonsOwed > 0);
            EXPECT_EQ(passOf(game).BattlePassCurrency(), seasonsOwed > 0 ? 500 : 0);
        }
        EXPECT_LT(passOf(game).SaveData().BattlePassScheduleStartTimeStamp, game.now().Ticks());
    }
}

// The system clock changes either while the game is closed or while it is minimised.
TEST(PassFlow, ASeasonThatEndedWhileTheClockWasAheadGoesOnAndPaysNothingTwice) {
    for (const bool restarts : {true, false}) {
        SCOPED_TRACE(restarts);
        Driver game(PassPlayer{.points = 300, .isPremium = true});
        const auto turnClock = [&](int days) {
            restarts ? game.restart(TimeSpan::FromDays(days)) : game.pause(TimeSpan::FromDays(days));
            game.wait(2);
        };
        turnClock(364);
        game.getTo(PassScreen);
        EXPECT_EQ(passOf(game).BattlePassState(), BattlePassStates::Claim);
        // Turn the clock back before anything is claimed. Without a restart, the game would only follow the clock after
        // the player has left the screen.
        if (restarts) {
            turnClock(-364);
            game.backToLevel();
            EXPECT_EQ(passOf(game).BattlePassState(), BattlePassStates::Active);
            EXPECT_TRUE(passOf(game).RewardStatus().HasUnclaimedRewards(false));
            turnClock(364);
            game.getTo(PassScreen);
        }
        claimAndWatch(game, "ClaimAll");
        game.backToLevel();
        game.wait(2);
        EXPECT_EQ(passOf(game).BattlePassCurrency(), 0);
        EXPECT_FALSE(passOf(game).SaveData().IsPremium);
        game.service<BattlePassRewardPayout>().ClaimTier(0, false);
        game.backToLevel();

        turnClock(-364);
        game.backToLevel();
        const BattlePassSaveData& pass = passOf(game).SaveData();
        EXPECT_EQ(pass.BattlePassScheduleStartTimeStamp, honeyBegins.Ticks());
        EXPECT_NEAR(passOf(game).GetSecondsRemaining(), (berryBegins - game.now()).TotalSeconds(), 60);
        EXPECT_TRUE(pass.IsPremium);
        EXPECT_EQ(passOf(game).BattlePassCurrency(), 300);
        EXPECT_FALSE(passOf(game).RewardStatus().HasUnclaimedRewards(true));

        turnClock(364);
        game.backToLevel();
        game.wait(2);
        EXPECT_TRUE(passOf(game).RewardStatus().IsRewardClaimed(0, false)) << "that season begins only once, too";
    }
}

TEST(PassFlow, AFreePassHasDareDirisOnlyWhileAReductionRuns) {
    Driver game(PassPlayer{});
    EXPECT_FALSE(game.sees(HUD, "GoldenDareDiri/Bomb"));
    publish(GainDareDiriReductionBattlePassEvent{1});
    EXPECT_TRUE(game.sees(HUD, "GoldenDareDiri/Bomb"));
    EXPECT_FALSE(game.service<GoldenDareDiriSpawner>().IsDareDiriBoosted());
    game.pause(TimeSpan::FromMinutes(1));
    game.backToLevel();
    game.wait(1.5);
    EXPECT_FALSE(game.sees(HUD, "GoldenDareDiri/Bomb"));
}

TEST(PassFlow, TheGreedyPlayerEarnsATierInARealSeason) {
    Driver game({.level = levelWith(SystemUnlockingTypes::BattlePass), .save = meetsThePass});
    GreedyPlayer player(game);
    while (passOf(game).BattlePassCurrency() < 100 && game.time() < 1200) player.act();
    EXPECT_GE(passOf(game).BattlePassCurrency(), 100);
}

TEST(PassFlow, TheMonkeyGetsThroughTheEndOfASeason) {
    Player player = PassPlayer{.points = 900};
    player.date = berryBegins - TimeSpan::FromHours(1);
    Driver game(player);
    openPass(game);
    Monkey(game, 7).play(200);
}
