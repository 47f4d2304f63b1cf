#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/DerizurodoruAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/canvas/rectangle.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/derizurodorus/DerizurodoruObstacleFactory.h"
#include "level/derizurodorus/DerizurodoruObstacleModel.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/derizurodorus/blossom_player.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "presentation/api/CameraMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "support/gallery.h"
#include "ui/messenger.h"

namespace {
constexpr PanelID Wilted = TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED;
constexpr PanelID OutOfReach = TollmarkPanelIds::POPUP_DERIZURODORU_OBSTACLE;

// A level with four free-standing obstacles, and a column of three inside a wall. Mouth is the first obstacle of the
// column, and Shaft is the second.
constexpr GridVector Mouth{3, 6}, Shaft{3, 7};
Player gardener(bool hasPlayed = true) {
    ContentTexts content = oneLevel(R"("#EEEEE#", "#EEEEE#", ".......", "###o###", "###o### 0", "###o### 3", ".......",
                                       "oo...oo 0", ".......", ".......", ".......", ".......")");
    content["settings/core/Unlocks.json"] = R"({"type": "SystemUnlockingSettings",
        "AllSystemLevelUnlocks": [{"LevelToUnlock": 1, "SystemToUnlock": "Derizurodorus"}]})";
    content["settings/level/Derizurodorus.json"] = R"({"type": "DerizurodoruSettings", "LevelSettings": [
        {"ValidLevelRange": {"x": 1, "y": 1}, "SpawnAfterDestroying": {"x": 2, "y": 2}, "SpawnDistance": {"x": 1, "y": 1}, "DurationMultiplier": 3,
         "RestartGemCost": 10}]})";
    return {.content = content, .hasPlayed = hasPlayed};
}

struct Garden : Driver {
    explicit Garden(bool hasPlayed = true) : Driver(gardener(hasPlayed)) {
        service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 1}, 50, true);
    }
    DerizurodoruService& blossoms() { return service<DerizurodoruService>(); }
    DerizurodoruLevelData& saved() { return *account().MainCampaignData->CurrentLevelState->DerizurodoruLevelData; }
    ObstacleInstance* obstacle(GridVector cell) { return service<ObstacleFactory>().TryGetAtPosition(cell); }
    void dig(GridVector cell) {
        service<ObstacleFactory>().DestroyObstacle(cell);
        wait(0.5);
    }
    void plant(GridVector cell, double seconds = 600) {
        EXPECT_TRUE(blossoms().TrySpawnBlossom({cell, TimeSpan::FromSeconds(seconds), {}}));
        wait(3.5);
        forgetNews();  // otherwise, the blossom's entrance could delay the next popup
    }
    void killAndStart() {
        wait(0.2);
        kill();
        start();
        wait(0.5);
    }
};
}  // namespace

TEST(Blossoms, GrowsAfterSomeDiggingAndPaysItsChestOnceReached) {
    Garden game;
    const auto& spawns = game.record<DerizurodoruSpawnedEvent>();
    const auto& steps = game.record<DerizurodoruAnalyticEvent>();
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& looks = game.record<MoveCameraToPosEvent>();
    game.dig({0, 4});
    EXPECT_TRUE(spawns.empty());
    game.dig({6, 4});
    ASSERT_EQ(spawns.size(), 1u);
    EXPECT_EQ(spawns[0].Location, Shaft);
    const double reach = game.obstacle(Mouth)->MaxHealth / game.service<WorkerFactory>()[0].TotalDirectDPS();
    EXPECT_NEAR(spawns[0].RequiredEstimate.TotalSeconds(), reach, 0.01);
    EXPECT_EQ(spawns[0].Duration, TimeSpan::FromMinutes(5 * std::ceil(reach * 3 / 300)));
    game.wait(2.7);
    game.picture("blossom_grows");
    EXPECT_TRUE(std::ranges::count(looks, Shaft, &MoveCameraToPosEvent::Pos)) << "it may grow out of sight";
    game.killAndStart();

    EXPECT_FALSE(game.obstacle(Shaft)->IsTargetable());
    EXPECT_TRUE(ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{Shaft})) << "Wumbles keep off";
    tapBlossom(game, Shaft);
    game.waitFor(OutOfReach);
    EXPECT_NE(game.text(OutOfReach, "Time"), "");
    game.backToLevel();
    game.dig(Mouth);
    game.picture("blossom_claimable");
    ASSERT_EQ(steps.size(), 2u);
    EXPECT_EQ(steps[1].Stage, DerizurodoruAnalyticEvent::FeatureStage::Reveal);

    const double gems = game.wallet(CurrencyTypes::Gem);
    tapBlossom(game, Shaft);
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_TRUE(claims.back().ClaimSource.starts_with("DerizUrodoru|"));
    game.kill();
    game.start();
    EXPECT_GT(game.wallet(CurrencyTypes::Gem), gems);
    EXPECT_EQ(game.blossoms().Count(), 0);
    EXPECT_FALSE(game.obstacle(Shaft));
    EXPECT_EQ(game.saved().ClaimCounter, 1);
}

TEST(Blossoms, AnswerATouchOfTheirSignAlsoBeforeSomebody) {
    Garden game;
    game.plant(Shaft);
    game.service<WorkerFactory>().CreateNewWorkerInstance(1, RewardBoxTypes::None, Shaft + GridVector::forward, -1,
                                                          true);
    const auto& shown = game.service<DerizurodoruObstacleFactory>().SugarObstacles();
    const Rectangle& sign = *viewOver(shown.at(Shaft).Model->object(), "Timer").child("Bar")->rectangle();
    game.lookAt(Shaft.ToVec3XZ());
    game.picture("blossom_sign");
    for (const float x : {0.1f, 0.5f, 0.9f}) {  // from the sign's lower left to its upper right
        game.tapScreen(sign.toScreen(lerp(sign.rect().corner(0), sign.rect().corner(2), x)));
        game.waitFor(OutOfReach);
        game.backToLevel();
        game.wait(1);
    }
}

// A blossom's duration depends on how long the workers need to reach it, but has a minimum and a maximum.
TEST(Blossoms, EachBloomsForSomeMinutesAndAFewHoursAtMost) {
    for (const auto& [health, minutes] : {std::pair(0., 5.), {1e15, 8 * 60.}}) {
        SCOPED_TRACE(health);
        Garden game;
        game.obstacle(Mouth)->SetHealthLeft(health);
        for (const GridVector cell : {GridVector{0, 4}, {6, 4}}) game.service<ObstacleFactory>().DestroyObstacle(cell);
        game.wait(0.5);
        ASSERT_EQ(game.blossoms().Count(), 1);
        EXPECT_EQ(game.saved().Instances[0]->Duration, TimeSpan::FromMinutes(minutes));
        EXPECT_FALSE(game.blossoms().IsWilted(Shaft));

        // Saves from earlier versions may contain blossoms with a duration of zero or of several weeks. This is
        // corrected at the next start.
        DerizurodoruInstance& old = *game.saved().Instances[0];
        old.ChestStage.reset();
        old.Expired = health == 0;
        old.Duration = health == 0 ? TimeSpan() : TimeSpan::FromDays(60);
        game.restart(TimeSpan::FromMinutes(1));
        EXPECT_FALSE(game.blossoms().IsWilted(Shaft));
        EXPECT_NEAR(game.blossoms().TryGetRemainingTime(Shaft)->TotalMinutes(), minutes, 0.2);
        EXPECT_EQ(game.service<DerizurodoruObstacleFactory>().SugarObstacles().at(Shaft).Duration,
                  TimeSpan::FromMinutes(minutes))
            << "as the flower shows it";
    }
}

TEST(Blossoms, ANewOneTakesTheCameraOnlyFromWhoPauses) {
    Garden game;
    const auto& looks = game.record<MoveCameraToPosEvent>();
    ASSERT_TRUE(game.blossoms().TrySpawnBlossom({Shaft, TimeSpan::FromMinutes(15), {}}));
    for (int i = 0; i < 6; ++i) {
        game.tap(TollmarkPanelIds::HUD, "Settings");
        game.tap(TollmarkPanelIds::POPUP_SETTINGS, "Close");
        game.wait(0.8);
    }
    EXPECT_TRUE(looks.empty());
    game.wait(3);
    EXPECT_EQ(looks.size(), 1u);
}

// Other popups may be queued at the same time, such as the one for the end of a battle pass season.
TEST(Blossoms, NothingOpensOverANewOneBeforeItHasGrown) {
    Garden game;
    Messenger messenger(game);
    double shown = 0;
    game.hear<ShowDerizurodoruEvent>([&](const ShowDerizurodoruEvent&) { shown = game.time(); });
    ASSERT_TRUE(game.blossoms().TrySpawnBlossom({Shaft, TimeSpan::FromMinutes(15), {}}));
    messenger.bring("SeasonsEnd");
    game.waitFor(TollmarkPanelIds::POPUP_EXIT);
    EXPECT_GT(game.time() - shown, 1.5);
}

// A blossom can spawn on an obstacle that has no health left and is about to break. When the obstacle breaks, the
// player must get the blossom's chest, as if the workers had reached the blossom.
TEST(Blossoms, OneWhoseObstacleIsBrokenByAnotherCountsAsReached) {
    for (const bool isSeen : {false, true}) {
        Garden game;
        const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
        ASSERT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({Shaft, TimeSpan::FromMinutes(15), {}}));
        if (isSeen) game.wait(3);
        game.service<ObstacleFactory>().DestroyObstacle(Shaft);
        game.wait(1);
        EXPECT_EQ(game.blossoms().Count(), 0);
        EXPECT_EQ(screens.size(), 1u);
        EXPECT_FALSE(game.obstacle(Shaft));
        game.backToLevel();
        game.restart();
        EXPECT_EQ(game.saved().ClaimCounter, 1);
    }
}

TEST(Blossoms, OneThatWasReachedInTimeWaitsAlsoWhenTheCrewWasAlone) {
    struct {
        const char* what;
        bool isReachedBefore;
        double share;  // the blossom's duration, as a multiple of the time that the workers need to get there
        bool keeps;
    } const cases[] = {{"reached before the player left", true, 0.5, true},
                       {"reached in time", false, 1.5, true},
                       {"reached too late", false, 0.5, false}};
    for (const auto& each : cases) {
        for (const bool isClosed : {true, false}) {
            SCOPED_TRACE(each.what);
            Garden game;
            game.plant(Shaft);
            ObstacleInstance& mouth = *game.obstacle(Mouth);
            game.service<WorkerFactory>()[0].SetPositionAndTarget(Mouth - GridVector{0, 1}, Mouth, false);
            const TimeSpan way = TimeSpan::FromSeconds(mouth.HealthLeft() / mouth.CurrentTotalDPSApplied());
            game.saved().Instances.at(0)->StartTime = game.now();
            game.saved().Instances.at(0)->Duration = TimeSpan::FromSeconds(way.TotalSeconds() * each.share);
            ASSERT_GT(way.TotalSeconds(), 10);
            if (each.isReachedBefore) game.dig(Mouth);
            game.wait(0.2);
            const TimeSpan night = TimeSpan::FromHours(9);
            isClosed ? game.restart(night) : game.pause(night);
            game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
            game.wait(0.5);
            ASSERT_FALSE(game.obstacle(Mouth));
            EXPECT_EQ(game.blossoms().IsClaimable(Shaft), each.keeps);
            EXPECT_EQ(game.blossoms().TryGetBlossomSummary(Shaft)->Expired, !each.keeps);
        }
    }
}

TEST(Blossoms, OneThatGrowsWhileTheKingTellsOfTheNightWaitsForThePlayer) {
    Driver game(gardener());  // without workers, because they would reach the blossom
    const auto blossoms = [&] { return &game.service<DerizurodoruService>(); };
    publish(GrantVizeDozidEvent{600});
    game.wait(0.5);
    bool hasGrown = false;
    game.hear<TimeSkipTickEvent>([&](const TimeSkipTickEvent&) {
        if (!hasGrown) hasGrown = blossoms()->TrySpawnBlossom({Shaft, TimeSpan::FromMinutes(5), {}});
    });
    game.restart(TimeSpan::FromHours(9));
    game.waitFor(TollmarkPanelIds::POPUP_VIZEDOZID_TIMECATCHUP);
    game.waitUntilGone(TollmarkPanelIds::POPUP_VIZEDOZID_TIMECATCHUP);
    game.wait(1);
    ASSERT_TRUE(hasGrown);
    EXPECT_FALSE(blossoms()->TryGetBlossomSummary(Shaft)->Expired);
    EXPECT_GT(blossoms()->TryGetRemainingTime(Shaft)->TotalMinutes(), 4.5);
    game.wait(5 * 60);
    EXPECT_TRUE(blossoms()->TryGetBlossomSummary(Shaft)->Expired);
}

TEST(Blossoms, AWiltedOneIsWateredForGemsOrGivenUp) {
    Garden game;
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    game.grant(CurrencyTypes::Gem, 14 - game.wallet(CurrencyTypes::Gem));
    game.plant(Shaft, 20);
    game.wait(12);
    game.picture("blossom_wilting");
    tapBlossom(game, Shaft);
    game.waitFor(OutOfReach);
    const std::string timeLeft = game.text(OutOfReach, "Time");
    game.wait(2);
    EXPECT_NE(game.text(OutOfReach, "Time"), timeLeft);
    game.waitUntilGone(OutOfReach);
    EXPECT_TRUE(game.blossoms().TryGetBlossomSummary(Shaft)->Expired);
    game.waitFor(Wilted);
    game.tap(Wilted, "Water");
    EXPECT_EQ(game.service<DerizurodoruObstacleFactory>().SugarObstacles().at(Shaft).StartTime,
              DateTime(game.blossoms().TryGetBlossomSummary(Shaft)->StartTime));
    game.killAndStart();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 4);
    EXPECT_FALSE(game.blossoms().TryGetBlossomSummary(Shaft)->Expired);
    EXPECT_EQ(game.blossoms().TryGetBlossomSummary(Shaft)->ExtensionCount, 1);

    game.waitFor(Wilted);
    game.wait(1);
    game.killAndStart();
    game.wait(5);
    EXPECT_FALSE(game.shows(Wilted)) << "it was seen";
    tapBlossom(game, Shaft);
    game.tap(Wilted, "Water");
    ASSERT_EQ(shortfalls.size(), 1u);
    EXPECT_EQ(shortfalls[0].GemsNeeded, 6);
    game.backToLevel();
    EXPECT_TRUE(game.obstacle(Shaft)->IsTargetable());
    game.killAndStart();
    EXPECT_EQ(game.blossoms().Count(), 0);
    EXPECT_TRUE(game.obstacle(Shaft));
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 4);
}

TEST(Blossoms, AWiltedOneAsksNobodyWhoHasJustComeUnlessTheyTapIt) {
    Garden game(false);
    game.plant(Shaft, 20);
    game.restart(TimeSpan::FromDays(40));
    game.backToLevel();
    game.wait(20);
    EXPECT_FALSE(game.shows(Wilted));
    game.picture("blossom_wilted");
    tapBlossom(game, Shaft);
    game.frame();
    EXPECT_TRUE(game.shows(Wilted));
}

TEST(Blossoms, OneThatAClockAheadHasWiltedBloomsAgain) {
    Garden game;
    game.plant(Shaft);
    game.restart(TimeSpan::FromHours(1));
    ASSERT_TRUE(game.blossoms().IsWilted(Shaft));
    game.restart(TimeSpan::FromHours(-1));
    game.wait(1);
    EXPECT_FALSE(game.blossoms().IsWilted(Shaft));
    tapBlossom(game, Shaft);
    game.waitFor(OutOfReach);
}

TEST(Blossoms, AnExpiryIsOfferedOnceHoweverOftenItIsAnnounced) {
    Garden game;
    game.grant(CurrencyTypes::Gem, 100);
    game.plant(Mouth);
    game.saved().Instances[0]->Expired = true;
    // The popup is queued. Before it opens, the player taps the blossom twice.
    publish(DerizurodoruExpiredEvent{.Location = Mouth});
    EXPECT_FALSE(game.blossoms().TryCompleteBlossom(Mouth, false));
    EXPECT_FALSE(game.blossoms().TryCompleteBlossom(Mouth, false));
    game.tap(Wilted, "Water");
    game.wait(3);
    EXPECT_FALSE(game.shows(Wilted));
    EXPECT_EQ(game.blossoms().Count(), 1);
}

// The player taps a wilted blossom, but a purchase's reward screen hides the offer to water it. The offer must appear
// later. Otherwise, the blossom would stay forever, and no other would grow.
TEST(Blossoms, AnOfferThatOtherPopupsKeepFromBeingSeenComesLater) {
    Garden game;
    const auto& ways = game.record<DisableGoToButtonsEvent>();
    game.plant(Mouth);
    game.saved().Instances[0]->Expired = true;
    publish(UIShowIAPPurchaseInProgressPopupEvent());
    publish(DerizurodoruExpiredEvent{.Location = Mouth, .OpenImmediately = true});
    game.wait(2);
    publish(UIShowMultiRewardPopupEvent{.AllResults = {gemsResult(5)}});
    publish(UIHideIAPPurchaseInProgressPopupEvent());
    tapThroughRewards(game);
    EXPECT_TRUE(ways.empty()) << "the ways to the shop stay open until it is seen";
    game.waitFor(Wilted);
    game.tap(Wilted, "GiveUp");
    game.backToLevel();
    EXPECT_EQ(game.blossoms().Count(), 0);
}

TEST(Blossoms, ASavedOneWithoutItsObstacleIsDropped) {
    Garden game;
    game.saved().Instances.emplace_back(DerizurodoruInstance{.Location = {3, 2}, .Expired = true});
    game.restart();
    game.wait(2);
    EXPECT_FALSE(game.shows(Wilted));
    EXPECT_EQ(game.blossoms().Count(), 0);
    EXPECT_EQ(game.saved().ClaimCounter, 0);
}

TEST(Blossoms, AfterTwoInADayNoThirdGrows) {
    Garden game;
    for (const GridVector cell : {GridVector{0, 4}, {6, 4}}) {
        game.plant(cell);
        EXPECT_FALSE(game.blossoms().IsPositionValidSpawn({cell.x == 0 ? 1 : 5, 4}));
        tapBlossom(game, cell);
        game.backToLevel();
    }
    game.dig({1, 4});
    game.dig({5, 4});
    EXPECT_EQ(game.blossoms().Count(), 0);
    game.restart(TimeSpan::FromHours(25));
    game.wait(1);
    EXPECT_TRUE(game.blossoms().TryGetSpawnOption());
}

TEST(Blossoms, OnlyFittingObstaclesCountAndCarryOne) {
    Garden game;
    DerizurodoruSettings& settings = *Asset<DerizurodoruSettings>("settings/level/Derizurodorus");
    settings.SupportedDestroyObstacleRewardsMask = ~1;
    game.dig({0, 4});
    EXPECT_EQ(game.saved().DestroyedObstacles, 0);
    settings.SupportedDestroyObstacleRewardsMask = 1;
    game.dig({1, 4});
    EXPECT_EQ(game.saved().DestroyedObstacles, 1);
    publish(ActivationFromUiEvent{GridVector::Null, ActivationObjectTypes::Checkpoint});
    EXPECT_EQ(game.saved().DestroyedObstacles, 0);

    EXPECT_TRUE(game.blossoms().IsPositionValidSpawn(Shaft));
    // None of these cells is valid: a free cell, a barrier, the gate, and a cell outside the level.
    for (const GridVector cell : {GridVector{3, 2}, {2, 6}, {1, 10}, {9, 6}})
        EXPECT_FALSE(game.blossoms().IsPositionValidSpawn(cell)) << cell.ToString();
    settings.SupportedTargetObstacleRewardsMask = ~1;
    EXPECT_FALSE(game.blossoms().TryGetSpawnOption());
}

TEST(Blossoms, WhoDigsAtItsObstacleLeavesOffUntilItIsGivenUp) {
    Garden game;
    const auto& ways = game.record<DisableGoToButtonsEvent>();
    game.wait(1);
    game.drag({3, 1}, {3, 5});
    ASSERT_TRUE(game.obstacle(Mouth)->IsBeingAttacked());
    game.plant(Mouth);
    EXPECT_FALSE(game.obstacle(Mouth)->IsBeingAttacked());
    game.saved().Instances.at(0)->Expired = true;
    publish(DerizurodoruExpiredEvent{.Location = Mouth});
    game.waitFor(Wilted);
    game.tap(Wilted, "GiveUp");
    game.waitUntilGone(Wilted);
    EXPECT_FALSE(ways.back().DisableGoToButtons) << "the ways to the shop are open again";
    game.wait(0.5);
    EXPECT_TRUE(game.obstacle(Mouth)->IsBeingAttacked());
}

TEST(Blossoms, TheGreedyPlayerMeetsOneInTheTwelfthLevel) {
    Driver game({.level = 12});
    const auto& removed = game.record<DerizurodoruRemovedEvent>();
    GreedyPlayer player(game);
    while (removed.empty() && game.time() < 3600) player.act();
    EXPECT_EQ(removed.size(), 1u);
}

static GridVector plantAnywhere(Driver& game, TimeSpan blooms) {
    GridVector cell{3, 8};
    while (!game.service<DerizurodoruService>().TrySpawnBlossom({cell, blooms, {}})) ++cell.z;
    return cell;
}

static const GallerySample blossomSamples[] = {
    GallerySample({.panel = OutOfReach,
                   .player = {.level = 12},
                   .show =
                       [](Driver& game) {
                           publish(UIShowDerizUrodoruPopupEvent{plantAnywhere(game, TimeSpan::FromMinutes(15))});
                       }}),
    GallerySample({.panel = Wilted, .player = {.level = 12}, .show = [](Driver& game) {
                       game.grant(CurrencyTypes::Gem, 50);
                       const GridVector cell = plantAnywhere(game, TimeSpan::FromMinutes(15));
                       game.wait(2);  // until the blossom has grown
                       auto& blossoms = *game.account().MainCampaignData->CurrentLevelState->DerizurodoruLevelData;
                       blossoms.Instances.back()->StartTime = game.now() - TimeSpan::FromMinutes(15);
                       blossoms.Instances.back()->Expired = true;
                       publish(DerizurodoruExpiredEvent{.Location = cell, .OpenImmediately = true});
                   }})};
