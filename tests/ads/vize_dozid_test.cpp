#include <gtest/gtest.h>

#include <cmath>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/api/VizeDozidReward.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/IPlayerDataService.h"
#include "core/time/TimeService.h"
#include "engine/storage/preferences.h"
#include "events/lte/event_player.h"
#include "hud/FlyOutController.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "outside/billing/LocalBilling.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/store_dialog.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

namespace vize_dozid_test {
using namespace TollmarkPanelIds;
constexpr PanelID KING = POPUP_VIZEDOZID, REPLAY = POPUP_VIZEDOZID_TIMECATCHUP;

Player inAnEvent(int levelAtHome) {
    Player player = eventPlayer();
    player.level = levelAtHome;
    return player;
}

struct Subject : Driver {
    explicit Subject(Player player = {.level = 10}) : Driver(std::move(player)) { backToLevel(); }
    VizeDozidService& king() { return service<VizeDozidService>(); }
    WorkerFactory& workers() { return service<WorkerFactory>(); }
    bool isAwakeInHisPanel() {
        const DynamicMonoManager* visuals = find(KING, "King").get<CharacterImage>()->Rig()->CurrentWorkerVisuals();
        return visuals && visuals->object().activeInHierarchy();
    }
    int minutesLeft() { return int(std::lround(king().GetRemainingTime() / 60)); }
    void hire(GridVector cell) { workers().CreateNewWorkerInstance(30, RewardBoxTypes::None, cell, -1, true); }
};

TEST(VizeDozid, IsBoughtMergesWorkersReplaysTheNightAndAsksToComeBack) {
    Subject game;
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& dressings = game.record<OnVizeDozidVisualsUpdatedEvent>();
    const int before = game.workers().TotalActiveWorkers();
    game.hire({1, 0});
    game.hire({5, 0});
    game.picture("asleep");
    game.tap(HUD, "VizeDozid");
    game.waitFor(KING);
    EXPECT_EQ(game.text(KING, "Length/Time"), "+4h");
    game.tap(KING, "Less");
    EXPECT_FALSE(game.canTap(KING, "Less"));
    game.tap(KING, "Buy");
    cancelAtStore(game);
    EXPECT_FALSE(game.king().VizeDozidActive());
    game.tap(KING, "Buy");
    payAtStore(game);
    game.waitFor(POPUP_MULTIREWARDS);
    game.wait(1.3);
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "VizeDozid/Message"), "King Dozid helps you dig for 1h!");
    game.picture("reward");
    tapThroughRewards(game);
    game.wait(0.5);
    game.picture("awake");
    EXPECT_TRUE(game.isAwakeInHisPanel());
    game.tap(KING, "Close");
    game.wait(1.5);
    game.picture("at_work");
    EXPECT_EQ(claims.back().ClaimSourceParameters["PopUpEngagement"].asText(), "PURCHASED");
    EXPECT_EQ(dressings.size(), 1u);
    EXPECT_EQ(game.king().DPSMultiplier(), 2);
    ASSERT_EQ(game.workers().TotalActiveWorkers(), before + 1);
    EXPECT_TRUE(game.workers().GetHighestLevelWorker()->TargetPos());
    EXPECT_TRUE(game.text(HUD, "VizeDozid").starts_with("59m"));

    game.close();
    game.launch(TimeSpan::FromHours(8));
    game.waitFor(REPLAY);
    game.wait(1);
    game.picture("replay");
    game.waitUntilGone(REPLAY);
    game.playOn();
    game.waitFor(KING);
    EXPECT_EQ(game.king().DPSMultiplier(), 1);
    EXPECT_TRUE(game.sees(KING, "Gone") && game.sees(KING, "Dug"));
    EXPECT_GT(game.king().SaveData()->ObstaclesDestroyed, 0);
    EXPECT_EQ(dressings.size(), 2u) << "the goggles come off";
    game.tap(KING, "Close");
    EXPECT_EQ(claims.back().ClaimSource, "VizeDozidExpiredPopup");
    game.restart();
    game.wait(3);
    EXPECT_FALSE(game.shows(KING)) << "he asks once";
    publish(GrantVizeDozidEvent{60});
    EXPECT_EQ(game.king().SaveData()->ObstaclesDestroyed, 0) << "each stay is counted by itself";
}

TEST(VizeDozid, ComesOnceForNothingAndStaysThreeDaysAtMost) {
    Subject game;
    publish(GrantVizeDozidEvent{30});  // time won as a prize, not the free visit from the tutorial
    EXPECT_FALSE(game.sees(HUD, "VizeDozid/Unlocked/Badge/Call"));
    game.king().GiveFreeVisit();
    EXPECT_TRUE(game.sees(HUD, "VizeDozid/Unlocked/Badge/Call"));
    game.kill();
    game.start();
    EXPECT_TRUE(game.sees(HUD, "VizeDozid/Unlocked/Badge/Call")) << "whoever closed his popup finds him again";
    game.tap(HUD, "VizeDozid");
    EXPECT_FALSE(game.sees(KING, "More")) << "it has one length";
    game.tap(KING, "Free");
    tapThroughRewards(game);
    game.waitUntilGone(KING);
    EXPECT_NEAR(game.minutesLeft(), 4 * 60 + 30, 1);
    EXPECT_FALSE(game.king().HasFreeVisit());
    EXPECT_FALSE(game.sees(HUD, "VizeDozid/Unlocked/Badge/Call"));

    publish(GrantVizeDozidEvent{65 * 60});
    game.tap(HUD, "VizeDozid");
    game.waitFor(KING);
    EXPECT_EQ(game.text(KING, "Length/Time"), "+1h") << "four more would be too many";
    EXPECT_FALSE(game.canTap(KING, "More"));
    publish(GrantVizeDozidEvent{150});
    EXPECT_TRUE(game.sees(KING, "Maxed"));
    EXPECT_FALSE(game.sees(KING, "Cost"));
}

TEST(VizeDozid, AsAPrizeDressesTheWorkersToo) {
    for (const int prizes : {1, 11}) {  // more than ten prizes are combined on one screen
        SCOPED_TRACE(prizes);
        Subject game;
        const auto& dressings = game.record<OnVizeDozidVisualsUpdatedEvent>();
        RewardResultsList results;
        for (int i = 0; i < prizes; ++i) {
            publish(GrantVizeDozidEvent{60});
            results.push_back(MakeResults<RewardResults>(std::make_shared<RewardVizeDozid>(60)));
        }
        publish(UIShowMultiRewardPopupEvent{.AllResults = HaulResults::CombineMany(results)});
        tapThroughRewards(game);
        game.wait(0.5);
        EXPECT_EQ(dressings.size(), 1u);
    }
}

TEST(VizeDozid, MayBePaidForAfterHisPopupHasGone) {
    Subject game;
    const auto& dressings = game.record<OnVizeDozidVisualsUpdatedEvent>();
    game.tap(HUD, "VizeDozid");
    game.tap(KING, "Buy");
    game.service<UIPanelService>().Hide(KING);
    payAtStore(game);
    game.backToLevel();
    EXPECT_EQ(game.minutesLeft(), 4 * 60);
    EXPECT_FALSE(dressings.empty());
}

TEST(VizeDozid, IsShownWithTheTimeThatWasPaidForAlsoWhenThatIsOver) {
    Subject game;
    game.tap(HUD, "VizeDozid");
    game.tap(KING, "Buy");
    payAtStore(game);
    game.waitFor(POPUP_MULTIREWARDS);
    game.close();
    game.launch(TimeSpan::FromHours(8));
    game.waitFor(POPUP_MULTIREWARDS);
    game.wait(1.3);
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "VizeDozid/Message"), "King Dozid helped you dig for 4h!");
}

TEST(VizeDozid, PaidForInAnEventThatEndsBeforeHeArrivesHelpsAtHome) {
    Subject game(inAnEvent(10));
    enterEvent(game);
    game.backToLevel();
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    game.tap(HUD, "VizeDozid");
    game.tap(KING, "Buy");
    payAtStore(game);
    game.restart(TimeSpan::FromHours(80));
    game.wait(2);
    game.restart();  // the previous start only detected that the event was over
    game.wait(2);
    EXPECT_EQ(game.minutesLeft(), 4 * 60);
}

TEST(VizeDozid, BoughtInAnEventDigsThere) {
    Subject game(inAnEvent(10));
    enterEvent(game);
    game.backToLevel();
    game.tap(HUD, "VizeDozid");
    game.tap(KING, "Buy");
    payAtStore(game);
    game.backToLevel();
    EXPECT_EQ(game.king().DPSMultiplier(), 2);
    EXPECT_LE(game.king().GetRemainingTime(true), 0) << "and not at home";
}

TEST(VizeDozid, EndsByTheClockAlsoWhereHeIsLocked) {
    Subject game({.level = 2});
    EXPECT_FALSE(game.sees(HUD, "VizeDozid"));
    publish(GrantVizeDozidEvent{1});
    EXPECT_EQ(game.king().DPSMultiplier(), 2);
    EXPECT_FALSE(game.king().VizeDozidActive());
    game.service<TimeService>().SkipClockOnly(61);
    game.wait(2);
    EXPECT_EQ(game.king().DPSMultiplier(), 1);
    EXPECT_FALSE(game.shows(KING));
}

TEST(VizeDozid, IsOfferedAgainWhenHeLeavesDuringAVisit) {
    Subject game({.level = 10});
    publish(GrantVizeDozidEvent{60});
    game.backToLevel();
    game.wait(10);
    EXPECT_FALSE(game.shows(KING));
    game.service<TimeService>().SkipClockOnly(3601);
    game.waitFor(KING);
}

TEST(VizeDozid, InAnEventIsItsOwnAndNotSoldBeyondItsEnd) {
    Subject game(inAnEvent(10));
    publish(GrantVizeDozidEvent{60});
    enterEvent(game);
    game.backToLevel();
    EXPECT_EQ(game.king().DPSMultiplier(), 1);
    game.pause(TimeSpan::FromSeconds(game.service<ILTEService>().GetLTETimeInSeconds()) - TimeSpan::FromMinutes(270));
    game.backToLevel();

    publish(GrantVizeDozidEvent{.MinsToGrant = 90, .ForceMainGame = true});
    EXPECT_NEAR(game.king().GetRemainingTime(true), 90 * 60, 1) << "from now, not from an end that is long past";
    EXPECT_EQ(game.king().DPSMultiplier(), 1);

    game.tap(HUD, "VizeDozid");
    game.waitFor(KING);
    EXPECT_EQ(game.text(KING, "Title"), "King Dozid on tour");
    EXPECT_EQ(game.text(KING, "Length/Time"), "+4h");
    EXPECT_FALSE(game.canTap(KING, "More"));
    publish(GrantVizeDozidEvent{60});
    EXPECT_FALSE(game.king().IsLockedOff(0));
    EXPECT_TRUE(game.king().IsLockedOff(1));

    game.restart(TimeSpan::FromHours(4));
    game.backToLevel();
    if (!game.service<ActiveCampaign>().IsEvent()) enterEvent(game);
    game.backToLevel();
    game.wait(1.5);
    EXPECT_FALSE(game.sees(HUD, "VizeDozid")) << "not even an hour is left";
    game.playOn();
    game.forgetNews();
    game.wait(6);
    EXPECT_FALSE(game.shows(KING)) << "so he does not ask to come back";
}

// The workers in the main campaign are idle until the king (Vize Dozid) wakes them.
TEST(VizeDozid, WonForHomeInAnEventWaitsThereForThePlayer) {
    Subject game(inAnEvent(11));
    for (int i = 0; i < 6; ++i) {
        const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        game.workers().CreateNewWorkerInstance(4, RewardBoxTypes::None, cell.value(), -1, true);
    }
    game.wait(1);
    const auto obstacles = [&] { return game.service<ObstacleFactory>().RemainingObstaclesByList().size(); };
    const size_t before = obstacles();
    enterEvent(game);
    game.backToLevel();
    publish(GrantVizeDozidEvent{.MinsToGrant = 60, .ForceMainGame = true});
    game.wait(1);
    game.restart(TimeSpan::FromHours(44));
    game.backToLevel();
    publish(GrantVizeDozidEvent{.MinsToGrant = 30, .ForceMainGame = true});
    EXPECT_EQ(std::lround(game.king().GetRemainingTime(true) / 60), 90);
    leaveEvent(game);
    game.waitUntil("the king", [&] { return game.king().VizeDozidActive(); });
    EXPECT_EQ(obstacles(), before);
    game.backToLevel();
    EXPECT_EQ(game.minutesLeft(), 90);
}

TEST(VizeDozid, IsNotSoldInAnEventBeforeHeWasAtHomeButSeenWhileHeIsAwake) {
    for (const int level : {6, 10}) {
        Subject game(inAnEvent(level));
        enterEvent(game);
        game.backToLevel();
        EXPECT_EQ(game.sees(HUD, "VizeDozid"), level == 10) << level;
        publish(GrantVizeDozidEvent{60});
        EXPECT_TRUE(game.sees(HUD, "VizeDozid")) << level;
    }
}

// One worker digs at an obstacle that outlasts the night. The king (Vize Dozid) doubles the damage for one hour only.
TEST(VizeDozidReplay, WorksEachHourOnceAtItsOwnDamage) {
    const struct {
        const char* name;
        double framesPerSecond, hours;
        void (*meanwhile)(Driver& game);
    } cases[] = {
        {"slow frames", 10, 8, [](Driver&) {}},
        {"fast frames", 60, 8, [](Driver&) {}},
        {"minimised", 20, 10, [](Driver& game) { game.pause(TimeSpan::FromHours(2)); }},
        {"killed", 20, 8, [](Driver& game) { game.kill(), game.launch(), game.waitFor(REPLAY); }},
        {"closed", 20, 8, [](Driver& game) { game.restart(); }},
        {"hidden", 20, 8, [](Driver& game) { game.service<UIPanelService>().Hide(REPLAY); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Subject game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "#######", "###o###", "....... 90")")});
        game.workers().CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 0}, -1, true);
        publish(GrantVizeDozidEvent{60});
        game.wait(1);
        const auto obstacle = [&] { return game.service<ObstacleFactory>().TryGetAtPosition({3, 1}); };
        const double dps = game.workers()[0].TotalDirectDPS(), health = dps * 3600 * 50;
        const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
        obstacle()->SetHealthLeft(health);
        const double gold = game.wallet(CurrencyTypes::Gold);
        game.close();
        const auto& held = game.record<SetUICurrencyReserveEvent>();
        const auto& released = game.record<ReleaseReserveHudCurrencyEvent>();
        game.frameSeconds = 1 / each.framesPerSecond;
        game.launch(TimeSpan::FromHours(8));
        game.waitFor(REPLAY);
        game.wait(1.2);
        each.meanwhile(game);
        game.waitUntilGone(REPLAY);
        game.backToLevel();
        game.wait(0.5);

        EXPECT_NEAR((health - obstacle()->HealthLeft()) / dps, (each.hours + 1) * 3600, 30);
        EXPECT_NEAR((game.wallet(CurrencyTypes::Gold) - gold) / income, each.hours * 3600, 30);
        EXPECT_NEAR((game.service<TimeService>().Now() - game.now()).TotalSeconds(), 0, 1);
        if (std::string_view(each.name).ends_with("frames")) {
            double reserved = 0;
            for (const auto& step : held) reserved += step.CurrencyAmount;
            ASSERT_EQ(released.size(), 1u);
            EXPECT_EQ(released[0].Amount, reserved);
            EXPECT_NEAR(reserved / income, 8 * 3600, 30);
        }
    }
}

TEST(VizeDozidReplay, KeepsItsGoldForTheEndAndItsBillForLater) {
    Subject game;
    publish(GrantVizeDozidEvent{60});
    game.close();
    game.launch(TimeSpan::FromHours(8));
    game.waitFor(REPLAY);
    const std::string before = game.text(HUD, "CurrencyBar/Gold");
    for (; game.shows(REPLAY); game.frame()) ASSERT_EQ(game.text(HUD, "CurrencyBar/Gold"), before);
    const FlyOutController& coins = game.service<FlyOutController>();
    EXPECT_GT(coins.ActiveFlyOutsCount, 0);
    game.playOn();
    game.waitUntil("the bill", [&] { return game.shows(KING); });
    EXPECT_EQ(coins.ActiveFlyOutsCount, 0);
    EXPECT_NE(game.text(HUD, "CurrencyBar/Gold"), before);
}

TEST(VizeDozidReplay, ThatFailsLetsTheLevelBegin) {
    Subject game;
    publish(GrantVizeDozidEvent{600});
    game.close();
    game.expectError("[VizeDozidTimeCatchupSequencePopup]");
    game.launch(TimeSpan::FromHours(1));
    game.waitFor(REPLAY);
    game.find(REPLAY, "Band/Time").destroy();
    game.waitUntilGone(REPLAY);
    game.backToLevel();
    EXPECT_NEAR((game.service<TimeService>().Now() - game.now()).TotalSeconds(), 0, 1);
}

TEST(VizeDozidReplay, ThatCannotBeShownIsLeftOut) {
    Subject game({.level = 10, .content = {{"panels/Popups/VIZEDOZID/TimeCatchup.json", "{}"}}});
    publish(GrantVizeDozidEvent{600});
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    const double gold = game.wallet(CurrencyTypes::Gold);
    game.expectError("Popups/VIZEDOZID/TimeCatchup");
    game.restart(TimeSpan::FromHours(1));
    game.backToLevel();
    EXPECT_NEAR((game.wallet(CurrencyTypes::Gold) - gold) / income, 3600, 30);
}

GallerySample sampleOf(const char* state, int minutes, bool hasGone = false) {
    return GallerySample({.panel = KING,
                          .state = state,
                          .player = {.level = 10},
                          .show =
                              [=](Driver& game) {
                                  if (minutes) publish(GrantVizeDozidEvent{minutes});
                                  game.service<VizeDozidService>().SaveData()->ObstaclesDestroyed = 37;
                                  publish(UIShowVizeDozidPopupEvent{hasGone});
                              },
                          .after = 3.5});
}
const GallerySample samples[] = {
    sampleOf("Asleep", 0), sampleOf("Awake", 200), sampleOf("Maxed", 4300), sampleOf("Gone", 0, true),
    GallerySample({.panel = REPLAY, .show = [](Driver& game) {
                       game.service<Preferences>().setFloat(DebugPlayerPrefDurationKey, 8);
                       const DateTime now = game.service<TimeService>().Now();
                       publish(UIShowVizeDozidCatchupSequenceEvent{now, now, 8 * 3600, {}});
                   }})};
}  // namespace vize_dozid_test
