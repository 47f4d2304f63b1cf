#include <gtest/gtest.h>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/text/NumberText.h"
#include "core/time/TimeMessages.h"
#include "engine/base/game.h"
#include "engine/canvas/rectangle.h"
#include "engine/world/world_view.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "localisation/LocManager.h"
#include "presentation/camera/CameraController.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/prices/GemPrices.h"
#include "shop/api/OfferMessages.h"
#include "support/gallery.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/UIPanelService.h"

namespace skips_flow {
using namespace TollmarkPanelIds;
constexpr int TenMinutes = 41010;
constexpr PanelID BAG = POPUP_INVENTORY_USE, SEQUENCE = POPUP_CONSUME_TIME_SKIP_SEQUENCE;

void unlock(AccountData& account) {
    for (const auto system : {SystemUnlockingTypes::Consumables, SystemUnlockingTypes::OfflineEarnings})
        account.MainCampaignData->SystemUnlockData->UnlockedSystems.push_back(system);
}
void groupB(Scope&) { Asset<InventorySettings>("settings/rewards/Inventory")->TestGroup = InventoryTestGroup::B; }

// A level with three obstacles in a row. dig() adds a worker at one of them, and sets the time until it breaks.
struct Quarry : Driver, LivingObject {
    static constexpr GridVector Left{1, 3}, Middle{3, 3}, Right{5, 3};
    explicit Quarry(
        int skips, void (*prepare)(Scope&) = [](Scope&) {})
        : Driver(
              {.save = unlock,
               .content = oneLevel(R"("#EEEEE#", "#EEEEE#", ".......", ".o.o.o.", ".......", ".......", "....... 30")"),
               .prepare = prepare,
               .collectsEarnings = false}) {
        if (skips) service<InventoryService>().GrantItems(TenMinutes, skips);
    }
    ObstacleInstance* at(GridVector cell) { return service<ObstacleFactory>().TryGetAtPosition(cell); }
    void dig(GridVector cell, double minutes) {
        service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {cell.x, cell.z - 1}, -1, true);
        wait(1);
        at(cell)->SetHealthLeft(at(cell)->CurrentTotalDPSApplied() * minutes * 60);
    }
    std::string previewOver(GridVector cell) {
        SceneObject& view = viewOver(at(cell)->Model()->object(), "Health");
        for (const char* state : {"Complete", "Partial"})
            if (view.child(state)->active()) return state;
        return "";
    }
    int held() { return service<InventoryService>().CountOf(TenMinutes); }
    std::string count() { return text(BAG, "TimeSkips/Count"); }
    std::string bar() { return text(HUD, "CurrencyBar/Gold/Amount"); }
    void waitForTheTrueGold() {
        waitUntil("the bar shows the balance",
                  [&] { return bar() == ToAbbreviatedString(wallet(CurrencyTypes::Gold)); });
    }
    void tapAbove(GridVector cell) {  // taps the part of the level that is visible above the open bag
        const Vec3 place = at(cell)->ModelWorldPosition() + Vec3{0, 0.4f, 0};
        tapScreen(service<CameraController>().WorldCamera->toScreen(place));
    }
    Callback<> counting(int& calls) {
        return callback([counter = &calls] { ++*counter; });
    }
    double heldBack() const {
        double gold = 0;
        for (const auto& each : reserves) gold += each.CurrencyAmount;
        for (const auto& each : releases) gold -= each.Amount;
        return gold;
    }
    const std::vector<SetUICurrencyReserveEvent>& reserves = record<SetUICurrencyReserveEvent>();
    const std::vector<ReleaseReserveHudCurrencyEvent>& releases = record<ReleaseReserveHudCurrencyEvent>();
};

TEST(Skips, AimedAtAnObstacleBreakItAndStaySpent) {
    Quarry game(5);
    game.dig(game.Left, 24);
    game.dig(game.Middle, 100);
    const auto& previews = game.record<ObstaclePreviewTimeSkipEvent>();
    EXPECT_EQ(game.text(HUD, "Bag/Unlocked/Chip"), "50m");
    game.tap(game.Left);
    game.waitFor(BAG);
    EXPECT_EQ(game.count(), "3");
    EXPECT_EQ(previews.back().SkippedTicks, SecondsToTicks(1800));
    game.wait(1);
    game.picture("aimed");
    EXPECT_EQ(game.previewOver(game.Left), "Complete");
    EXPECT_EQ(game.previewOver(game.Middle), "Partial");
    game.dig(game.Right, 5);
    game.frame();
    EXPECT_EQ(game.previewOver(game.Right), "Complete") << "it joins";

    const double gold = game.wallet(CurrencyTypes::Gold);
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    EXPECT_TRUE(game.text(BAG, "Gain/Time").ends_with(" 30m"));
    EXPECT_TRUE(game.text(BAG, "Gain/Gold").ends_with("+" + ToAbbreviatedString(1800 * income)));
    game.tap(BAG, "Use");
    EXPECT_EQ(game.previewOver(game.Middle), "");
    game.wait(1.4);
    EXPECT_GT(game.heldBack(), 0);
    game.picture("racing");
    game.waitUntilGone(SEQUENCE);
    EXPECT_FALSE(game.at(game.Left));
    EXPECT_NEAR(game.at(game.Middle)->TimeTillDestroy()->TotalMinutes(), 70, 1);
    EXPECT_GE(game.wallet(CurrencyTypes::Gold) - gold, 1795 * income);
    EXPECT_NEAR(game.heldBack(), 0, 1e-6);
    EXPECT_TRUE(game.releases.back().ShowFlyout);
    game.waitForTheTrueGold();
    EXPECT_EQ(Game::current().timeScale, 1);
    EXPECT_EQ(game.text(HUD, "Bag/Unlocked/Chip"), "20m");
    LocManager::SetLanguage(LocLanguages::Japanese);
    game.wait(0.1);
    EXPECT_EQ(game.text(HUD, "Bag/Unlocked/Chip"), "20分");
    game.restart();
    EXPECT_EQ(game.held(), 2);
}

TEST(Skips, AreSuggestedForTheTargetOrTheNextToBreak) {
    struct Case {
        double minutes;
        bool isAimed;
        int held;
        const char* suggestion;
    };
    for (const Case each : {Case{21, true, 1, "3"},
                            {2, true, 9, "1"},
                            {900, true, 0, "48"},
                            {35, false, 9, "4"},
                            {35, false, 2, "2"},
                            {35, false, 0, "1"},
                            {0, false, 9, "1"}}) {  // nobody digs
        Quarry game(each.held);
        if (each.minutes > 0) game.dig(game.Left, each.minutes);
        each.isAimed ? game.tap(game.Left) : game.tap(HUD, "Bag");
        game.waitFor(BAG);
        EXPECT_EQ(game.count(), each.suggestion) << each.minutes << " minutes, " << each.held << " held";
    }
}

TEST(Skips, ATapAboveTheBagAimsAnewOrClosesIt) {
    Quarry game(9);
    game.dig(game.Left, 15);
    game.dig(game.Middle, 55);
    game.tap(game.Left);
    game.waitFor(BAG);
    const std::string forLeft = game.count();
    game.tapAbove(game.Middle);
    EXPECT_EQ(game.count(), "6");
    const WorkerInstanceBase& digsLeft = game.service<WorkerFactory>()[0];
    game.tapScreen(
        game.service<CameraController>().WorldCamera->toScreen(digsLeft.ModelWorldPosition() + Vec3{0, 0.4f, 0}));
    EXPECT_EQ(game.count(), forLeft) << "who digs there stands before it";
    const auto& words = game.record<TriggerGenericFlyoutEvent>();
    game.tapAbove(game.Right);
    EXPECT_FALSE(game.shows(BAG));
    ASSERT_EQ(words.size(), 1u);
    EXPECT_EQ(words[0].Loc, LocID("Bag_NobodyDigs"));
    game.wait(0.3);
    game.picture("nobody digs");
}

TEST(Skips, OnlyWhoHasSeenTheBagOpenUsesWhatIsInIt) {
    const struct {
        const char* what;
        // Times of further taps, in seconds after the tap on the bag. The last tap is at the position of "Use", the
        // others are at that of "+".
        std::vector<double> taps;
        int used;
    } cases[] = {
        {"a tab, which the bag is just about to cover", {0.1}, 0},
        {"a tab that it has just covered", {0.35}, 0},
        {"a brisk player's answer", {0.6}, 1},
        {"a brisk player's choice", {0.3, 0.5, 0.7}, 3},
    };
    for (const auto& each : cases) {
        Quarry game(5);
        game.tap(HUD, "Bag");
        game.waitFor(BAG);
        const auto placeOf = [&](const char* button) {
            const Rectangle& shape = *game.find(BAG, button).rectangle();
            return shape.toScreen(shape.rect().center());
        };
        const Vec2 plus = placeOf("Plus"), use = placeOf("Use");
        game.backToLevel();
        game.wait(3);
        game.tap(HUD, "Bag");
        const double opened = game.time();
        for (const double& tap : each.taps) {
            game.wait(opened + tap - game.time());
            game.tapScreen(&tap == &each.taps.back() ? use : plus);
        }
        game.wait(1);
        game.backToLevel();
        EXPECT_EQ(game.held(), 5 - each.used) << each.what;
    }
}

TEST(Skips, AnotherTabKeepsTheAimAndUsesItsOwnItem) {
    constexpr int fiveMinutes = 41005;
    Quarry game(9, groupB);
    game.service<InventoryService>().GrantItems(fiveMinutes, 12);
    game.dig(game.Left, 15);
    game.dig(game.Middle, 53);
    game.tap(game.Left);
    game.waitFor(BAG);
    game.tapAbove(game.Middle);
    game.tap(game.find(BAG, "Tabs").get<PooledItems>()->At(1));
    EXPECT_EQ(game.count(), "11");
    game.tap(BAG, "Use");
    game.backToLevel();
    EXPECT_FALSE(game.at(game.Middle));
    EXPECT_EQ(game.service<InventoryService>().CountOf(fiveMinutes), 1);
    EXPECT_EQ(game.held(), 9);
}

TEST(Skips, TheBagsPlusLeadsToTheShop) {
    Driver game({.level = 5});
    game.tap(HUD, "Bag");
    game.tap(BAG, "Shop");
    game.waitUntilGone(BAG);
    game.waitUntil("the shop shows", [&] { return game.sees(HUD, "FreeChest"); });
}

TEST(Skips, TheCountWrapsAndMissingOnesWaitForTheirPurchase) {
    Quarry game(2);
    game.dig(game.Left, 5);
    const auto& shortfalls = game.record<UIShowNotEnoughConsumablesPopupEvent>();
    const auto& uses = game.record<UIShowTimeSkipConsumeSequenceEvent>();
    game.tap(game.Left);
    for (const auto& [button, count] : {std::pair("Minus", "48"), {"Plus", "1"}, {"All", "2"}, {"Plus", "3"}}) {
        game.tap(BAG, button);
        EXPECT_EQ(game.count(), count);
    }
    const int gems = game.service<GemPrices>().CalculateGemCostForTimeSkip(10);
    EXPECT_EQ(game.text(BAG, "Use"), format("Use <sprite name=gem> {}", gems));
    game.tap(BAG, "Use");
    EXPECT_EQ(shortfalls.at(0).MissingCount, 1);
    publish(MissingResourcesPurchasedEvent());  // a different purchase, so no time skips are used yet
    EXPECT_TRUE(uses.empty());
    game.service<InventoryService>().GrantItems(TenMinutes, 1);
    publish(MissingResourcesPurchasedEvent{shortfalls.at(0).Asker});
    EXPECT_EQ(uses.at(0).Quantity, 3);
    EXPECT_EQ(uses.at(0).TargetPos, game.Left);
    game.backToLevel();
    EXPECT_EQ(game.held(), 0);

    // If the player closes the bag before the purchase is complete, nothing is used.
    publish(UIShowInventoryUsePopupEvent());
    game.waitFor(BAG);
    EXPECT_FALSE(game.canTap(BAG, "All")) << "there are none";
    game.tap(BAG, "Use");
    ASSERT_EQ(shortfalls.size(), 2u);
    game.backToLevel();
    game.service<InventoryService>().GrantItems(TenMinutes, 48);
    publish(MissingResourcesPurchasedEvent{shortfalls.at(1).Asker});
    EXPECT_EQ(uses.size(), 1u);
}

TEST(Skips, AllSaysWhenItIsNotAll) {
    for (const auto& [held, count] : {std::pair(48, "48"), {50, "48"}}) {
        Quarry game(held);
        game.tap(HUD, "Bag");
        game.tap(BAG, "All");
        EXPECT_EQ(game.count(), count);
        EXPECT_EQ(game.sees(BAG, "All/Note"), held > 48);
        game.picture(format("all_of_{}", held));
    }
}

TEST(Skips, TheSideButtonIsLockedAtFirstAndMarksAFullBag) {
    {
        Driver game({.level = 4});
        EXPECT_TRUE(game.sees(HUD, "Bag/Locked"));
        EXPECT_FALSE(game.canTap(HUD, "Bag"));
    }
    Driver game({.level = 5});
    game.wait(0.2);
    EXPECT_FALSE(game.sees(HUD, "Bag/Unlocked/Badge/Count"));
    game.service<InventoryService>().GrantItems(TenMinutes, 73);
    game.wait(0.5);
    EXPECT_TRUE(game.sees(HUD, "Bag/Unlocked/Badge/Count"));
    game.picture("full");
}

TEST(Skips, TapsCutTheSequenceShortButNotTheSkip) {
    Quarry game(1);
    const auto& slices = game.record<TriggerTimeSkipEvent>();
    int finished = 0;
    publish(UIShowTimeSkipConsumeSequenceEvent{TenMinutes, 1, {}, game.counting(finished)});
    const double begin = game.time();
    while (!finished) game.tap(SEQUENCE, "Outside");
    EXPECT_LT(game.time() - begin, 1.2);
    double skipped = 0;
    for (const auto& slice : slices) skipped += slice.SecondsToSkip;
    EXPECT_NEAR(skipped, 600, 0.01);
    EXPECT_NEAR(game.heldBack(), 0, 1e-6);
}

TEST(Skips, PulseOnceAtEachThresholdAndEndOnTheExactTime) {
    Quarry game(3);
    Vibration& motor = *HapticsService::Bridge;
    for (const auto style : {ImpactFeedbackStyle::Light, ImpactFeedbackStyle::Soft, ImpactFeedbackStyle::Medium,
                             ImpactFeedbackStyle::Heavy})
        motor.Vibrate(style);
    const std::vector<VibrationPulse> expected(motor.Recorded().end() - 4, motor.Recorded().end());
    const auto before = long(motor.Recorded().size());
    publish(UIShowTimeSkipConsumeSequenceEvent{TenMinutes, 3});
    game.waitUntil("the items are taken", [&] { return game.held() == 0; });
    game.frame();
    EXPECT_EQ(game.text(SEQUENCE, "Time"), "30m");
    EXPECT_EQ(std::vector(motor.Recorded().begin() + before, motor.Recorded().end()), expected);
}

TEST(Skips, ASequenceThatFailsEndsAndClaimsNoTime) {
    Quarry game(1);
    int finished = 0;
    game.expectError("invalid item variant '7'");
    publish(UIShowTimeSkipConsumeSequenceEvent{7, 1, {}, game.counting(finished)});
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(game.shows(SEQUENCE));

    game.expectError("[TimeSkipConsumeSequencePopup]");
    publish(UIShowTimeSkipConsumeSequenceEvent{TenMinutes, 2, {}, game.counting(finished)});
    game.wait(0.7);
    EXPECT_EQ(game.text(SEQUENCE, "Time"), "0s");
    game.waitUntilGone(SEQUENCE);
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(game.held(), 1);
}

TEST(Skips, ASecondMessageEndsTheFirstRunAndKeepsThePopup) {
    for (const PanelID popup : {SEQUENCE, POPUP_GAINED_CONSUMABLES, POPUP_TIMESKIP}) {
        SCOPED_TRACE(popup.ToString());
        Quarry game(2);
        int finished[2] = {};
        for (int& calls : finished) {
            const Callback<> done = game.counting(calls);
            if (popup == SEQUENCE) publish(UIShowTimeSkipConsumeSequenceEvent{TenMinutes, 1, {}, done});
            if (popup == POPUP_GAINED_CONSUMABLES) publish(UIShowConsumableGainedPopupEvent(TenMinutes, 2, done));
            if (popup == POPUP_TIMESKIP) publish(UIShowTimeSkipPopupEvent{500, 600, done});
            game.wait(1);
        }
        EXPECT_EQ(finished[0], 1);
        EXPECT_EQ(finished[1], 0);
        EXPECT_TRUE(game.shows(popup));
        game.waitUntilGone(popup);
        EXPECT_EQ(finished[1], 1);
        EXPECT_EQ(game.held(), popup == SEQUENCE ? 0 : 2);
        EXPECT_NEAR(game.heldBack(), 0, 1e-6);
        EXPECT_EQ(game.whatIsHeld(), "");
    }
}

TEST(Earnings, WaitForThePlayerWhoComesBack) {
    Quarry game(0);
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& ways = game.record<DisableGoToButtonsEvent>();
    game.wait(1);
    game.restart(TimeSpan::FromHours(3.5));
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    EXPECT_TRUE(game.text(POPUP_OFFLINE_EARNINGS, "Time").ends_with("3h 30m"));
    EXPECT_GT(game.heldBack(), 1000);
    EXPECT_FALSE(game.bar().ends_with("K")) << game.bar();
    game.back();
    game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
    EXPECT_TRUE(game.releases.back().ShowFlyout);
    EXPECT_NEAR(game.heldBack(), 0, 1e-6);
    EXPECT_EQ(claims.at(0).ClaimSource, "OfflineEarningsPopup");
    game.waitForTheTrueGold();
    EXPECT_FALSE(ways.back().DisableGoToButtons) << "the ways to the shop are open again";
}

TEST(Earnings, ReachTheBarAlsoWhenTheyAreNotCollected) {
    Quarry game(0);
    for (const double gold : {0, 1, 1000}) {
        publish(SetOfflineEarningsPopupEvent{600, 77});  // replaced by the next message
        publish(SetOfflineEarningsPopupEvent{600, gold});
        publish(UIShowOfflineEarningsPopupEvent());
        game.wait(1);
        EXPECT_EQ(game.shows(POPUP_OFFLINE_EARNINGS), gold > 1);
        EXPECT_EQ(game.heldBack(), gold > 1 ? gold : 0);
        game.service<UIPanelService>().Hide(POPUP_OFFLINE_EARNINGS);
        EXPECT_EQ(game.heldBack(), 0);
    }
    publish(SetOfflineEarningsPopupEvent{600, 77});  // the popup is never shown
    publish(LoadMiningGameEvent());
    game.wait(1);
    EXPECT_EQ(game.heldBack(), 0);
}

TEST(Earnings, OfTwoTimesAwayAreCollectedOneAfterTheOther) {
    Quarry game(0);
    for (const double gold : {1000, 2000}) {
        publish(SetOfflineEarningsPopupEvent{600, gold});
        publish(UIShowOfflineEarningsPopupEvent());
    }
    for (const double left : {2000, 0}) {
        game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
        game.wait(0.5);
        EXPECT_EQ(game.heldBack(), left);
    }
    EXPECT_FALSE(game.shows(POPUP_OFFLINE_EARNINGS));
}

void openBag(Driver& game) {
    game.service<InventoryService>().GrantItems(TenMinutes, 12);
    game.tap(HUD, "Bag");
}
const GallerySample bag({.panel = BAG, .state = "Held", .player = {.level = 5}, .show = openBag});
const GallerySample tabs(
    {.panel = BAG, .state = "TabsAndMissing", .player = {.level = 5, .prepare = groupB}, .show = [](Driver& game) {
         openBag(game);
         game.tap(BAG, "All");
         for (int i = 0; i < 16; ++i) game.tap(BAG, "Plus");
     }});
const GallerySample sequence({.panel = SEQUENCE, .player = {.level = 5}, .show = [](Driver& game) {
                                  game.service<InventoryService>().GrantItems(TenMinutes, 12);
                                  publish(UIShowTimeSkipConsumeSequenceEvent{TenMinutes, 12});
                              }});
const GallerySample won({.panel = POPUP_TIMESKIP, .player = {.level = 7}, .show = [](Driver&) {
                             publish(UIShowTimeSkipPopupEvent{48200, 1800});
                         }});
const GallerySample gained({.panel = POPUP_GAINED_CONSUMABLES, .player = {.level = 7}, .show = [](Driver&) {
                                publish(UIShowConsumableGainedPopupEvent(TenMinutes, 3));
                            }});
const GallerySample earnings({.panel = POPUP_OFFLINE_EARNINGS, .player = {.level = 2}, .show = [](Driver&) {
                                  publish(SetOfflineEarningsPopupEvent{12000, 48200});
                                  publish(UIShowOfflineEarningsPopupEvent());
                              }});
}  // namespace skips_flow
