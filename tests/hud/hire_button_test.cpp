#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "core/save/PlayerCurrencies.h"
#include "core/text/NumberText.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/GrantMessages.h"
#include "support/driver.h"
#include "ui/panels/UIPanel.h"

TEST(HireButton, SellsWorkersAsLongAsThePlayerCanPay) {
    constexpr PanelID hud = TollmarkPanelIds::HUD;
    Driver game;
    const auto& refusals = game.record<CannotSpawnWorkerEvent>();
    const auto& purchases = game.record<PurchaseWorkerEvent>();
    const auto& workers = game.service<WorkerFactory>();

    const double price = workers.GetNextWorkerCost(), gold = game.wallet(CurrencyTypes::Gold);
    EXPECT_FALSE(game.sees(hud, "Hire/Blocked"));
    EXPECT_EQ(game.text(hud, "Hire/Button/Cost"), format("<sprite name=gold> {}", price));
    game.tap(hud, "Hire/Button");
    EXPECT_EQ(workers.GetWorkforce().size(), 1u);
    EXPECT_EQ(purchases.at(0).CostForPurchase, price);
    EXPECT_EQ(game.text(hud, "Hire/Limit").substr(0, 2), "1/");
    EXPECT_NEAR(game.wallet(CurrencyTypes::Gold), gold - price, 5) << "some is earned meanwhile";
    EXPECT_GT(workers.GetNextWorkerCost(), price);
    publish(GrantTreatBoxEvent{ObstacleRewardTypes::TreatBoxC});
    EXPECT_EQ(game.text(hud, "Hire/Button/Cost"),
              "<sprite name=gold> " + ToAbbreviatedString(workers.GetNextWorkerCost()))
        << "a discount counts at once";

    game.service<PlayerCurrencies>().Purchase(CurrencyTypes::Gold, game.wallet(CurrencyTypes::Gold));
    EXPECT_TRUE(game.sees(hud, "Hire/Blocked"));
    EXPECT_FALSE(game.sees(hud, "Hire/Button/Sheen"));
    EXPECT_EQ(game.text(hud, "Hire/Button/Cost"),
              "<sprite name=gold> " + ToAbbreviatedString(workers.GetNextWorkerCost()));
    EXPECT_FALSE(game.canTap(hud, "Hire/Button"));
    EXPECT_EQ(refusals.size(), 0u);
    game.tap(hud, "Hire/Blocked");
    EXPECT_EQ(refusals.size(), 1u);
    EXPECT_EQ(game.text(hud, "Hire/Note"), "Not enough gold");
    EXPECT_EQ(workers.GetWorkforce().size(), 1u);
}

TEST(HireButton, AnswersAFingerThatWasFasterThanThePopupBeforeIt) {
    constexpr PanelID hud = TollmarkPanelIds::HUD, settings = TollmarkPanelIds::POPUP_SETTINGS;
    Driver game;
    game.frameSeconds = 0.02;
    const auto& purchases = game.record<PurchaseWorkerEvent>();
    const Rectangle& button = *game.find(hud, "Hire/Button").rectangle();
    const Vec2 hire = button.toScreen(button.rect().center());
    for (const double held : {0., 0.5}) {
        game.tap(hud, "Settings");
        game.waitFor(settings);
        game.tap(settings, "Close");
        const size_t before = purchases.size();
        EXPECT_EQ(game.find(settings).get<UIPanel>()->CurrentState(), PanelStates::TurningOff);
        game.tapScreen(hire, held);
        game.wait(0.3);
        EXPECT_EQ(purchases.size(), before + 1) << held;
    }
}

TEST(HireButton, HearsEachOfManyQuickTapsAlsoFromAfar) {
    Driver game({.level = 3});
    const Rectangle& button = *game.find(TollmarkPanelIds::HUD, "Hire/Button").rectangle();
    const Vec2 hire = button.toScreen(button.rect().center());
    game.grant(CurrencyTypes::Gold, 1e9);
    game.lookAt({3, 0, 25});
    const auto& purchases = game.record<PurchaseWorkerEvent>();
    for (int i = 0; i < 6; ++i) {
        game.swipe(hire, hire + Vec2{6, 4}, 2);
        game.wait(0.05);
    }
    EXPECT_EQ(purchases.size(), 6u);
}

TEST(HireButton, AFullBaseWithoutAPairGetsOneWorkerMore) {
    Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", ".......", ".......", ".......", ".......")")});
    auto& workers = game.service<WorkerFactory>();
    const int limit = game.service<LevelGridState>().MaxBaseOccupiedLimit();
    const Label& count = *game.find(TollmarkPanelIds::HUD, "Hire/Limit").get<Label>();
    const Color withRoom = count.color();
    const auto& purchases = game.record<PurchaseWorkerEvent>();
    workers.CurrentWorkforceData()->SpawnerLevelIndex = 20;
    for (int i = 0; i < limit; ++i) {
        EXPECT_TRUE(purchases.empty());
        workers.CreateNewWorkerInstance(i, RewardBoxTypes::None, {i % 7, i / 7}, -1, true);
        game.frame();
    }
    game.wait(3);
    EXPECT_NE(count.color(), withRoom);
    ASSERT_EQ(purchases.size(), 1u);
    EXPECT_EQ(purchases[0].CostForPurchase, 0);
    EXPECT_EQ(workers.GetTotalActiveWorkersAtIndex(0), 2) << "not one of those that can be hired by now";
    game.grant(CurrencyTypes::Gold, workers.GetNextWorkerCost());
    EXPECT_FALSE(game.canTap(TollmarkPanelIds::HUD, "Hire/Button")) << "there is no place for another one";
    game.tap(TollmarkPanelIds::HUD, "Hire/Blocked");
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Note"), "Crew full: open their boxes!") << "that one is in its";

    // The free worker also appears at the start of the game if the saved base is full and no two workers can merge.
    workers.GetWorkforce().back()->LevelIndex = 50;
    game.restart();
    EXPECT_EQ(purchases.size(), 2u);
    EXPECT_EQ(game.service<WorkerFactory>().GetTotalActiveWorkersAtIndex(0), 2);
}

TEST(HireButton, SendsToTheBoxesWhileWhoeverCouldMergeIsInOne) {
    Driver game({.level = 5});
    auto& workers = game.service<WorkerFactory>();
    const int limit = game.service<LevelGridState>().MaxBaseOccupiedLimit();
    for (int i = 0; i < limit; ++i)
        workers.CreateNewWorkerInstance(0, i ? RewardBoxTypes::NormalBox : RewardBoxTypes::None, {i % 7, i / 7}, -1,
                                        true);
    game.wait(1);
    game.swipe({540, 1300}, {540, 700}, 10);
    game.wait(1);
    const auto areBoxesSeen = [&] { return game.service<CrewVisibilityKeeper>().IsInSight({3, 1}); };
    ASSERT_FALSE(areBoxesSeen());
    game.tap(TollmarkPanelIds::HUD, "Hire/Blocked");
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Note"), "Crew full: open their boxes!");
    game.wait(1);
    EXPECT_TRUE(areBoxesSeen());
    game.service<BoxFactory>().TryReleaseAllWorkers();
    game.wait(1);
    game.tap(TollmarkPanelIds::HUD, "Hire/Blocked");
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Note"), "Crew full: merge two alike!");

    game.tap(TollmarkPanelIds::HUD, "Settings");
    game.wait(2);
    publish(GiveFreeWorkerEvent{.Level = 1});
    game.wait(1);
    EXPECT_FALSE(game.sees(TollmarkPanelIds::HUD, "Hire/Note"));
    game.backToLevel();
    EXPECT_TRUE(game.sees(TollmarkPanelIds::HUD, "Hire/Note")) << "why the one who was won does not come";
}

TEST(HireButton, TellsThatThePetTakesAPlace) {
    Driver game({.level = 10});
    bringPet(game);
    auto& workers = game.service<WorkerFactory>();
    const LevelGridState& grid = game.service<LevelGridState>();
    const int limit = grid.MaxBaseOccupiedLimit();
    const auto whyNot = [&] {
        game.wait(1);
        game.tap(TollmarkPanelIds::HUD, "Hire/Blocked");
        return game.text(TollmarkPanelIds::HUD, "Hire/Note");
    };
    const auto addWorker = [&] {
        workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, grid.TryGetAvailableSpawnLocation({}, true).value(),
                                        -1, true);
    };
    while (grid.HasFreeSpawnSlots()) addWorker();
    EXPECT_EQ(whyNot(), "Full with your pet: merge two alike!");
    addWorker();
    EXPECT_EQ(whyNot(), "Crew full: merge two alike!");
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "Hire/Limit"), format("{0}/{0}", limit));
}
