#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/api/SpawnAnalyticEvent.h"
#include "backend/cohorting/CohortingService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SpawnerData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "events/race_player.h"
#include "level/api/ActivationMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/launcher/SpawnerModel.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/small_quarry.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardSettings.h"
#include "shop/api/ShopMessages.h"

namespace {
struct LauncherGame : SmallQuarry {
    explicit LauncherGame(int level) : SmallQuarry({.level = level}) { backToLevel(); }

    BoxFactory& boxes() const { return service<BoxFactory>(); }
    SpawnerController& launcher() const { return service<SpawnerController>(); }
    BonusBoxController& bonusBoxes() const { return service<BonusBoxController>(); }
    WorkerFactory& workers() const { return service<WorkerFactory>(); }
    SpawnerData& saved() const { return *account().MainCampaignData->CurrentLevelState->SpawnerData; }
    double cycle() const { return launcher().GetTimerCycleInSeconds(); }
    int count(RewardBoxTypes type) const {
        return int(std::ranges::count(boxes().Boxes(), type, &BoxInstance::RewardBoxType));
    }

    void skip(double seconds) {
        publish(TriggerTimeSkipEvent{seconds, TimeSkipMethodTypes::TimeSkipItem});
        wait(0.5);
    }
    void openBonusBox(BonusBoxRewardTypes pool, const char* reward) {
        publish(DebugBonusBoxChangedEvent{{pool, reward}, true});
        const GridVector cell = *launcher().CanSpawnBox(true);
        publish(SpawnBoxEvent{0, cell, RewardTypes::Bonus, RewardBoxTypes::BonusBox});
        publish(BoxTappedEvent{boxes().Boxes().back().Id()});
    }
};
}  // namespace

// A worker on the same cell as a box would intercept all taps on the box.
TEST(Launcher, AWorkerThatWasSavedOnABoxStepsAside) {
    LauncherGame game(2);
    for (const RewardBoxTypes box : {RewardBoxTypes::None, RewardBoxTypes::NormalBox})
        game.workers().CreateNewWorkerInstance(0, box, {box == RewardBoxTypes::None ? 2 : 3, 0}, -1, true);
    game.workers()[0].SetGridPosition({3, 0});
    game.restart();
    game.backToLevel();
    game.tap({3, 0});
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 2);
}

TEST(Launcher, GivesAWorkerForEachCycleWhileThereIsRoom) {
    LauncherGame game(2);
    const int limit = game.service<LevelGridState>().MaxBaseOccupiedLimit();
    // A time skip may come before the launcher's first update.
    game.saved().FreeTimedSpawnerData.LastTimeSpawnedTicks = 0;
    game.skip(2.5 * game.cycle());
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), 2);
    EXPECT_NEAR(game.launcher().GetSecondsTillSpawnAreaCompletelyFull(), (limit - 2.5) * game.cycle(), 1);
    game.picture("launcher_shoots");
    game.wait(0.25);
    game.picture("boxes_fly");
    game.skip(0.5 * game.cycle());
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), 3);

    game.restart(TimeSpan::FromHours(8));
    game.backToLevel();
    game.wait(1);
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), limit);
    EXPECT_EQ(game.launcher().GetSecondsTillSpawnAreaCompletelyFull(), 0);
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 0);
    const SpawnerModel& machine = *game.service<SpawnerFactory>().Model();
    const auto& camera = *game.service<CameraController>().WorldCamera;
    game.tapScreen(camera.toScreen(machine.object().position() + Vec3{0, 0.8f, 0}));
    EXPECT_TRUE(machine.SpawnerUI()->RectTransform()->object().child("Note")->activeInHierarchy())
        << "how to make room";

    game.tap(game.boxes()[0].Pos());
    game.tap(game.boxes()[0].Pos());
    ASSERT_EQ(game.workers().TotalActiveWorkers(), 2);
    game.kill();
    game.start();
    game.backToLevel();
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), limit - 2);
    ASSERT_EQ(game.workers().TotalActiveWorkers(), 2);

    // While the base was full, the launcher kept only one worker ready.
    game.launcher().SetLock(7, true);
    for (int i = 0; i < 2; ++i) game.workers().TryRemoveWorkerWithId(game.workers()[0].Id());
    game.wait(0.5);
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), limit - 2);
    game.launcher().SetLock(7, false);
    game.wait(0.5);
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), limit - 1);
}

TEST(Launcher, GoesOnAfterTheClockWasAhead) {
    LauncherGame game(2);
    game.saved().FreeTimedSpawnerData.LastTimeSpawnedTicks += SecondsToTicks(1e7);
    game.restart();
    game.backToLevel();
    game.skip(1.1 * game.cycle());
    EXPECT_EQ(game.count(RewardBoxTypes::TimerBox), 1);
}

TEST(Launcher, RestsInTheFirstLevelAndSaysSo) {
    LauncherGame game(1);
    game.skip(1000);
    EXPECT_EQ(game.boxes().TotalAvailableBoxesCount(), 0);
    SceneObject& view = game.service<SpawnerFactory>().SpawnerUI()->RectTransform()->object();
    game.tap(*view.child("Launcher"));
    game.picture("launcher_locked");
    EXPECT_EQ(view.child("Note")->getBelow<Label>(false)->text(), "Opens in quarry 2");
    EXPECT_FALSE(view.child("Time")->active());
}

TEST(Launcher, ItsSignTellsAtOnceWhatACardHasRaised) {
    LauncherGame game(3);
    const auto level = [&] {
        SceneObject& view = game.service<SpawnerFactory>().SpawnerUI()->RectTransform()->object();
        return std::stoi(view.child("Next/Level")->get<Label>()->text());
    };
    const int plain = level();
    publish(GrantCardsEvent{{{"HatCard", 100}}});
    game.grant(CurrencyTypes::Elixir, 1e6);
    publish(UpgradeCardEvent{"HatCard"});
    const int told = level();
    EXPECT_GT(told, plain);
    publish(WorkerCountChangedEvent{});
    EXPECT_EQ(level(), told);
}

TEST(Launcher, BoxesMoveOnWithTheBaseEachWithItsOwnWorker) {
    LauncherGame game(3);
    const double cycle = game.cycle();
    game.skip(cycle);
    publish(SpawnBoxEvent{0, *game.launcher().CanSpawnBox(), RewardTypes::Bonus, RewardBoxTypes::BonusBox});
    publish(PurchaseWorkerEvent());
    game.wait(1.5);
    game.picture("boxes");
    game.dig(game.Building);
    game.dig(game.Checkpoint);
    publish(ActivationFromUiEvent{game.Building, ActivationObjectTypes::Factory});
    publish(ActivationFromUiEvent{game.Checkpoint, ActivationObjectTypes::Checkpoint});
    game.wait(0.2);
    EXPECT_EQ(game.cycle(), cycle - 2);
    ASSERT_EQ(game.boxes().TotalAvailableBoxesCount(), 3);
    for (const BoxInstance& box : game.boxes().Boxes()) {
        EXPECT_GT(box.Pos().z, game.Checkpoint.z);
        EXPECT_EQ(box.ModelPos(), box.Pos().ToVec3XZ());
    }
    ASSERT_EQ(game.boxes()[0].RewardId(), game.boxes()[1].RewardId());
    EXPECT_EQ(game.workers().GetWorkforce()[0]->Pos, game.boxes()[0].Pos());

    game.boxes().TryReleaseAllWorkers();
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 2);
    game.restart();
    ASSERT_EQ(game.boxes().TotalAvailableBoxesCount(), 1);
    EXPECT_TRUE(game.boxes().HasBonusBoxActive());
}

TEST(Launcher, BoxesFollowTheBaseThoughTheGameWasKilledWhileItMovedOn) {
    LauncherGame game(3);
    game.skip(2 * game.cycle());
    openNextGate(game);
    game.wait(1);
    ASSERT_TRUE(game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS)) << "the save waits until its prizes were seen";
    game.kill();
    game.start();
    game.backToLevel();
    ASSERT_GE(game.boxes().TotalAvailableBoxesCount(), 2);
    for (const BoxInstance& box : game.boxes().Boxes()) EXPECT_GT(box.Pos().z, game.Checkpoint.z);
}

// During a drag, a worker in the way only appears to move aside. Until the drop, boxes can still land on the cell that
// the worker would move to.
TEST(Launcher, ABoxKeepsTheCellThatAWorkerWasToGiveWayTo) {
    LauncherGame game(2);
    const GridVector held{5, 1}, inTheWay{3, 1};
    game.workers().CreateNewWorkerInstance(0, RewardBoxTypes::None, held, -1, true);
    game.workers().CreateNewWorkerInstance(1, RewardBoxTypes::None, inTheWay, -1, true);
    game.wait(1);
    const auto seenAt = [&](GridVector cell) {
        return game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, 0.4f, 0});
    };
    Pointer::current().press(seenAt(held));
    game.frame();
    Pointer::current().move(seenAt(inTheWay));
    game.wait(0.5);
    for (const GridVector beside : {GridVector{2, 1}, {4, 1}, {3, 0}, {3, 2}, {2, 0}, {4, 0}, {2, 2}, {4, 2}})
        publish(SpawnBoxEvent{0, beside, RewardTypes::Bonus, RewardBoxTypes::BonusBox});
    game.wait(0.5);
    Pointer::current().release();
    game.wait(0.5);
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 2);
    for (const BoxInstance& box : game.boxes().Boxes())
        EXPECT_FALSE(game.workers().TryGetWorkerAtPosition(box.Pos())) << box.Pos().x << ", " << box.Pos().z;
}

TEST(Launcher, BonusGoldGrowsWithItsCard) {
    LauncherGame game(3);
    Asset<CardData>("GameData/rewards/cards/GoldGiftCard")->StatValueDefinition = {{4}};
    publish(GrantCardsEvent{.AllCardsToGrant = {{"GoldGiftCard", 1}}});
    const double before = game.wallet(CurrencyTypes::Gold);
    game.openBonusBox(BonusBoxRewardTypes::Free, "BonusGold");
    EXPECT_DOUBLE_EQ(game.wallet(CurrencyTypes::Gold) - before,
                     4 * 60 * game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond());
}

TEST(Launcher, OffersWorkersForGemsAnewAfterAGateButNotAfterARestart) {
    LauncherGame game(3);
    game.service<BonusBoxRewardLimits>().IncrementGemPurchase();
    game.dig(game.Building);
    game.dig(game.Checkpoint);
    publish(ActivationFromUiEvent{game.Building, ActivationObjectTypes::Factory});
    publish(ActivationFromUiEvent{game.Checkpoint, ActivationObjectTypes::Checkpoint});
    EXPECT_EQ(game.saved().TotalGemBoxBoughtPerCheckpoint, 0);
    game.service<BonusBoxRewardLimits>().IncrementGemPurchase();
    game.restart();
    EXPECT_EQ(game.saved().TotalGemBoxBoughtPerCheckpoint, 1);
}

TEST(Launcher, PlacesOneBonusBoxAtATime) {
    LauncherGame game(3);
    game.skip(170);
    EXPECT_EQ(game.count(RewardBoxTypes::BonusBox), 0);
    game.skip(15);
    EXPECT_EQ(game.count(RewardBoxTypes::BonusBox), 1);
    game.workers().RemoveEntireWorkforce();
    game.skip(190);
    EXPECT_EQ(game.count(RewardBoxTypes::BonusBox), 1);

    const auto& opened = game.record<BonusBoxOpenedEvent>();
    game.wait(1);
    const GridVector cell =
        std::ranges::find(game.boxes().Boxes(), RewardTypes::Bonus, &BoxInstance::RewardType)->Pos();
    game.tap(cell);
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0].Pos, cell);
    game.backToLevel();
    game.wait(1);
    EXPECT_EQ(game.count(RewardBoxTypes::BonusBox), 0) << "the time that it stood there does not count";
}

TEST(Launcher, BonusBoxesPayAndCountWhatIsLimited) {
    using enum BonusBoxRewardTypes;
    LauncherGame game(3);
    const auto& offers = game.record<UIShowAdWatchBonusBoxPopupEvent>();
    const auto& reports = game.record<SpawnAnalyticEvent>();
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    const double gold = game.wallet(CurrencyTypes::Gold), gems = game.wallet(CurrencyTypes::Gem);
    for (int i = 0; i < 3; ++i) {
        game.openBonusBox(Free, "BonusGems");
        game.openBonusBox(Free, "BonusGold");
    }
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 6);
    EXPECT_NEAR(game.wallet(CurrencyTypes::Gold), gold + 3 * 60 * income, 1);
    EXPECT_EQ(game.saved().LimitedSpawnedQuantity, (std::map<std::string, int>{{"BonusGems", 3}}));

    EXPECT_TRUE(game.bonusBoxes().BoxRepeatCounter().LastBonusBoxRewardGiven);

    const auto cell = game.launcher().CanSpawnBox(true);
    game.openBonusBox(AdWatch, "VideoWorker");
    ASSERT_EQ(offers.size(), 1u);
    EXPECT_NE(game.launcher().CanSpawnBox(true), cell) << "it is kept for what the video gives";
    EXPECT_EQ(dynamic_cast<WorkerRewardResults&>(*offers[0].RewardResults).WorkerLevelIndex,
              game.workers().CurrentSpawnerLevelIndex() + 2);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].SpawnSource, "AdWatch");
    EXPECT_FALSE(game.bonusBoxes().CanSpawnBonusBox(false));
    game.backToLevel();
    EXPECT_TRUE(game.bonusBoxes().CanSpawnBonusBox(false)) << "the offer is settled";
    EXPECT_EQ(game.launcher().CanSpawnBox(true), cell) << "and its cell is free again";

    const auto reportsABuyer = [] {
        return std::ranges::count(*CohortingService::CohortingProfiles, "BonusBoxSegment") == 1;
    };
    EXPECT_FALSE(game.saved().SegmentResetTime);
    publish(IAPPurchasedEvent());
    EXPECT_TRUE(game.saved().SegmentResetTime);
    EXPECT_TRUE(reportsABuyer());
    game.restart(TimeSpan::FromHours(5));
    game.backToLevel();
    game.wait(0.5);
    EXPECT_TRUE(game.saved().LimitedSpawnedQuantity.empty());
    EXPECT_TRUE(game.saved().SegmentResetTime);
    EXPECT_TRUE(reportsABuyer());
    game.restart(TimeSpan::FromHours(20));
    game.backToLevel();
    game.wait(0.5);
    EXPECT_FALSE(game.saved().SegmentResetTime);
    EXPECT_FALSE(reportsABuyer());
}

TEST(Launcher, ALoneWorkerThatHasFallenBehindGetsAPartner) {
    LauncherGame game(3);
    const auto& reports = game.record<SpawnAnalyticEvent>();
    game.workers().CreateNewWorkerInstance(1, RewardBoxTypes::None, {6, 2}, -1, true);
    game.workers().CurrentWorkforceData()->SpawnerLevelIndex = 4;
    EXPECT_FALSE(game.bonusBoxes().UseBonusBoxCatchupRule());
    game.workers().CurrentWorkforceData()->SpawnerLevelIndex = 5;
    game.openBonusBox(BonusBoxRewardTypes::Free, "BonusGold");
    EXPECT_EQ(game.workers().GetTotalActiveWorkersAtIndex(1), 2);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].SpawnParameters.id, "Worker_Catchup");
    EXPECT_FALSE(game.bonusBoxes().BoxRepeatCounter().LastBonusBoxRewardGiven);
}

// The worker appears on the cell of its box, even if this exceeds the limit of the base.
TEST(Launcher, AWorkerOutOfABonusBoxComesAtOnceHoweverFullTheBaseIs) {
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "for a lone worker that has fallen behind" : "drawn");
        LauncherGame game(3);
        const LevelGridState& grid = game.service<LevelGridState>();
        if (isPartner) game.workers().CurrentWorkforceData()->SpawnerLevelIndex = 5;
        for (int i = 0; grid.HasFreeSpawnSlots(); ++i)
            game.workers().CreateNewWorkerInstance(isPartner && i == 0 ? 1 : 6, RewardBoxTypes::None, {i % 7, i / 7},
                                                   -1, true);
        const int before = game.workers().TotalActiveWorkers();
        const GridVector cell = *game.launcher().CanSpawnBox(true);
        game.openBonusBox(BonusBoxRewardTypes::Free, "BonusWorker");
        ASSERT_EQ(game.workers().TotalActiveWorkers(), before + 1);
        EXPECT_EQ(game.workers()[before].Pos(), cell);
        EXPECT_TRUE(game.workers().CurrentWorkforceData()->StoredWorkerDataList.empty());
    }
}

TEST(Launcher, PricesAWorkerByHowFarItIsAhead) {
    LauncherGame game(3);
    const auto priceOf = [&](int level) {
        WorkerRewardResults worker;
        worker.WorkerLevelIndex = level;
        return game.bonusBoxes().GemCostAmount(BonusBoxRewardTypes::GemPurchase, worker);
    };
    EXPECT_EQ(game.bonusBoxes().GemWorkerLevel(), 5);
    EXPECT_EQ(priceOf(5), 30);
    game.workers().CreateNewWorkerInstance(6, RewardBoxTypes::None, {6, 2}, -1, true);
    EXPECT_EQ(game.bonusBoxes().GemWorkerLevel(), 4);
    EXPECT_EQ(priceOf(4), 25);

    const BoxGemData gems{.GemCosts = {10, 15}};
    EXPECT_EQ(gems.GetGemCost(-1), 10);
    EXPECT_EQ(gems.GetGemCost(2), 15);
}
