/*
 * Takes the worker factory and its settings through prices, saves, digging, hints for merges and
 * automated play. The fixture prepares a game but leaves the loading to the test, which can add
 * obstacles and saved records first, then calls load(), and after that adds workers, publishes
 * messages or lets time pass. Results are read back from the factory, the workers and the
 * obstacles, and the destructor demands that nothing was logged.
 */
#include <gtest/gtest.h>

#include <limits>

#include "core/save/CurrencyMessages.h"
#include "engine/animation/animator.h"
#include "level/api/BoxMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/gates/GateFactory.h"
#include "level/level_game.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/WorkerSettings.h"
#include "level/workers/workers_game.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "rewards/api/StatMessages.h"

struct Workers : testing::Test, LivingObject {
    Workers() { game.addObstacle({0, 9}); }
    ~Workers() override {
        end();
        EXPECT_EQ(log.text(), "");
    }
    // Adds a worker to the save. Call this before the save is loaded.
    WorkerData& saved(int id, GridVector pos, std::optional<GridVector> target = {}) {
        WorkerData& record = *game.workforce->AddWorker(id, 0);
        record.Pos = pos;
        record.TargetPos = target;
        return record;
    }
    // Returns the animation state of the worker on this cell.
    std::string shown(GridVector pos) {
        // The animator gives the state's name as a hash, so the known names are hashed and
        // compared. Any other state yields an empty string.
        const NameHash state = game.at(pos)->Model()->object().getBelow<Animator>()->state().name;
        for (const char* name : {"Idle", "Dig", "Sleep", "Land", "Merge", "Spawn"}) {
            if (state == NameHash(std::string(name))) return name;
        }
        return "";
    }

    TemporaryFolder data;
    WorkersGame game{data};
    LogRecorder log;
};

TEST(WorkerSettings, PricesAndDamage) {
    const Game game;
    WorkerSettings settings;
    const double costs[] = {8, 32, 128, 512};
    for (int bought = 0; bought < 4; ++bought) EXPECT_EQ(settings.GetCostForWorkerNum(bought), costs[bought]);
    settings.workerDpsDefinitions = {{10, 20, 40}};
    const struct {
        int level;
        double dps;
    } levels[] = {{0, 10}, {1, 20}, {2, 40}, {3, 40}, {99, 40}};
    // Levels past the last definition keep its damage, so 3 and 99 get 40 like level 2.
    for (const auto& each : levels) EXPECT_EQ(settings.GetWorkerDpsForLevel(each.level), each.dps) << each.level;
    // Half of the hits do double damage: 0.5 * 100 + 0.5 * 200 = 150.
    EXPECT_EQ(CalculateDPSWithCriticalDamage(100, 0.5, 2), 150);
    EXPECT_EQ(CalculateDPSWithCriticalDamage(100, 0, 2), 100);
}

TEST(WorkerContent, HasALookAndADamageForEachLevel) {
    const Game game;
    const int levels = WorkerInstanceBase::HighestNewLevel + 2;  // two of the highest new workers can merge
    EXPECT_EQ(Asset<AllCharacterVisuals>("settings/presentation/AllCharacterVisuals")->GetMaxCharacterLevel(), levels);
    EXPECT_EQ(Asset<WorkerSettings>("settings/level/Workers")->workerDpsDefinitions.MaxLevel(), levels);
}

TEST_F(Workers, AreBoughtAndGetDearer) {
    // Before the save is loaded there is no real price, and the largest double takes its place.
    EXPECT_EQ(game.factory->GetNextWorkerCost(), std::numeric_limits<double>::max());
    game.load();
    const double first = game.factory->GetNextWorkerCost();
    for (int bought = 1; bought <= 8; ++bought) {
        publish(PurchaseWorkerEvent{.ForceSpawn = true});
        ASSERT_EQ(game.factory->TotalActiveWorkers(), bought);
        // Eight purchases raise the spawn level, so three make 3/8 = 0.375 and the next will make
        // 4/8 = 0.5. The eighth starts again from 0.
        if (bought == 3) {
            EXPECT_FLOAT_EQ(game.factory->GetNormalisedSpawnerProgressToNextLevel(), 0.375);
            EXPECT_FLOAT_EQ(game.factory->GetNormalisedSpawnerProgressToNextLevelAtNextUpgrade(), 0.5);
        }
    }
    EXPECT_EQ(game.factory->GetSpawnLevel(), 1);
    EXPECT_EQ(game.factory->GetNormalisedSpawnerProgressToNextLevel(), 0);
    const double dearer = game.factory->GetNextWorkerCost();
    EXPECT_GT(dearer, first);
    publish(GiveFreeWorkerEvent{.SpawnPos = {3, 5}});
    EXPECT_TRUE(game.at({3, 5}));
    EXPECT_EQ(game.factory->GetNextWorkerCost(), dearer);
    publish(WorkerReleasedFromPlayerTouchEvent());
    const int tooHigh = WorkerInstanceBase::HighestNewLevel + 1;
    EXPECT_FALSE(game.factory->CreateNewWorkerInstance(tooHigh, RewardBoxTypes::None, {0, 1}, -1, true));
    EXPECT_EQ(game.factory->TotalActiveWorkers(), 9);
}

TEST_F(Workers, WhomThereIsNoRoomForIsPaidBack) {
    game.loadSave();
    game.load();
    double refund = 0;
    on([&refund](const GrantCurrencyEvent& grant) { refund += grant.Amount; });
    // Each purchase costs 1 and either adds a worker or is refunded, so workers and refund must
    // add up to 200 wherever the limit lies.
    for (int i = 0; i < 200; ++i) publish(PurchaseWorkerEvent{.CostForPurchase = 1, .ForceSpawn = true});
    EXPECT_GT(game.factory->TotalActiveWorkers(), 0);
    EXPECT_EQ(game.factory->TotalActiveWorkers() + refund, 200);
}

TEST_F(Workers, ComeBackAsTheyWere) {
    game.addObstacle({3, 4});
    saved(0, {3, 3}, {{3, 4}});
    saved(1, {5, 3});
    saved(3, {6, 3}).Locked = true;
    saved(4, {0, 9});            // there is an obstacle on this cell now
    saved(5, {5, 3});            // saved while worker 1 was stepping aside for this one
    saved(6, {1, 3}, {{1, 4}});  // the new map has no obstacle at the target
    game.load();
    // Of the six records, the locked worker 3 is not active but still takes up a slot, hence 5 and
    // 6.
    EXPECT_EQ(game.factory->TotalActiveWorkers(), 5);
    EXPECT_EQ(game.factory->TotalOccupiedBaseSlots(), 6);
    EXPECT_FALSE(game.at({1, 3})->TargetPos());
    // Workers 1 and 5 were saved on the same cell, and it is 5 that has to give way.
    EXPECT_NE(game.factory->TryGetWorkerWithId(5)->Pos(), (GridVector{5, 3}));
    EXPECT_EQ(game.at({3, 3})->TargetPos(), (GridVector{3, 4}));
    EXPECT_EQ(game.at({3, 3})->TargetDirection, (GridVector{0, 1}));
    game.pass(0.1);
    EXPECT_EQ(shown({5, 3}), "Sleep");
    EXPECT_EQ(shown({3, 3}), "Dig");
    EXPECT_FALSE(game.at({0, 9}));
    EXPECT_FALSE(game.factory->IsPositionOccupied({6, 3}, -1, true));
    // The saved ids are 0, 1, 3, 4, 5 and 6, so the new worker gets the number in the gap.
    EXPECT_EQ(game.addWorker({1, 1}).Id(), 2);

    // Worker 3 was locked at (6, 3), but his box has moved since. He must appear where the box is
    // now.
    publish(OnBoxMovedEvent{3, {6, 5}});
    publish(ReleaseWorkerEvent{.WorkerId = 3});
    ASSERT_TRUE(game.at({6, 5}));
    EXPECT_EQ(game.at({6, 5})->Id(), 3);
}

TEST_F(Workers, StayWhereTheyAreWhenNoCellIsFree) {
    for (int z = -2; z < 10; ++z) {
        // In row 9, x starts at 1, since the fixture already has an obstacle at (0, 9). The
        // obstacles cover the worker's own cell as well, so there is nowhere to move him.
        for (int x = z == 9; x < 7; ++x) game.addObstacle({x, z});
    }
    saved(0, {4, 5});
    game.load();
    EXPECT_TRUE(game.at({4, 5}));
}

TEST_F(Workers, DigFasterAsSoonAsTheyAreImproved) {
    const ObstacleInstance& obstacle = game.addObstacle({3, 4}, 8);
    game.load();
    game.addWorker({3, 3}, 4);
    const double plain = obstacle.CurrentDirectDPSApplied();
    auto& cards = game.level->get<TestCards>();
    cards.owned = CardStatTypes::GlobalWorkerDamageMultiplier;
    cards.value = 2;
    publish(CardsUpdatedEvent());
    EXPECT_EQ(obstacle.CurrentDirectDPSApplied(), 2 * plain);
    cards.value = 3;  // simulates the bonus of a treat box
    publish(StatsUpdatedEvent());
    // The result is 3 * plain and not 6 * plain: a new bonus replaces the last one instead of
    // adding to it.
    EXPECT_EQ(obstacle.CurrentDirectDPSApplied(), 3 * plain);
}

TEST_F(Workers, DigUntilItBreaksAndFallAsleep) {
    ObstacleInstance& obstacle = game.addObstacle({3, 4}, 8);
    game.load();
    WorkerInstanceBase& worker = game.addWorker({3, 3}, 4);
    ASSERT_EQ(worker.TargetPos(), (GridVector{3, 4}));
    EXPECT_EQ(obstacle.CurrentDirectDPSApplied(), worker.TotalDirectDPS());
    worker.AdjustLevel(1);
    // The worker goes on digging while his level changes, so the obstacle must take over the new
    // damage at once.
    EXPECT_EQ(obstacle.CurrentDirectDPSApplied(), worker.TotalDirectDPS());
    game.pass(3);
    EXPECT_EQ(shown({3, 3}), "Dig") << "again, after it was merry for a moment";
    game.pass(obstacle.HealthLeft() / worker.TotalDirectDPS());
    ASSERT_TRUE(obstacle.IsDestroyed());
    EXPECT_FALSE(worker.TargetPos());
    // The two waits put the moment of falling asleep between 58 and 62 seconds after the obstacle
    // broke.
    game.pass(58);
    EXPECT_NE(shown({3, 3}), "Sleep") << "at first he only stands about";
    game.pass(4);
    EXPECT_EQ(shown({3, 3}), "Sleep");
}

TEST_F(Workers, SeeWhomTheyCouldMergeWith) {
    game.load();
    WorkerInstanceBase &held = game.addWorker({1, 1}), &same = game.addWorker({3, 1}),
                       &other = game.addWorker({5, 1}, 2);
    EXPECT_TRUE(game.factory->HasAnyToMerge(-1));
    held.AdjustLevel(1);
    EXPECT_FALSE(game.factory->HasAnyToMerge(-1));
    // With -1, the workers are compared only with each other. With 2, a level from outside joins
    // in and matches the third worker.
    EXPECT_TRUE(game.factory->HasAnyToMerge(2)) << "the pet";
    held.AdjustLevel(-1);
    game.hold(held);
    game.move({4, 1});
    // The cleared idle time marks the one worker that the held one could merge with. It is set
    // again on release.
    EXPECT_FALSE(same.StartIdleTimeTicks) << "it stands out";
    EXPECT_TRUE(other.StartIdleTimeTicks);
    game.release();
    EXPECT_TRUE(same.StartIdleTimeTicks);
}

TEST_F(Workers, PlayByThemselves) {
    game.addObstacle({2, 4});
    ObstacleInstance& weak = game.addObstacle({4, 4});
    game.load();
    weak.SetHealthLeft(weak.MaxHealth / 2);
    game.addWorker({0, 1});
    game.addWorker({1, 1});
    game.addWorker({2, 1});
    game.controller->SetAutomated(true);
    game.controller->CurrentWorkerBehaviour->RefreshTargets(*game.factory);
    std::vector<GridVector> places;
    for (int i = 0; i < 3; ++i) {
        const WorkerInstanceBase& worker = (*game.factory)[i];
        // All three choose the obstacle with half its health over the untouched one at (2, 4).
        // They get different cells beside it, and their models are there at once, with no time
        // passing.
        EXPECT_EQ(worker.TargetPos(), (GridVector{4, 4}));
        EXPECT_EQ(worker.ModelWorldPosition(), worker.Pos().ToVec3XZ());
        EXPECT_TRUE(GridVector::AreAdjacentGridPositions(worker.Pos(), {4, 4}));
        EXPECT_EQ(std::ranges::find(places, worker.Pos()), places.end());
        places.push_back(worker.Pos());
    }
}

TEST_F(Workers, TheStrongestOpensTheWayToTheGate) {
    // The row spans the full width, so the way to the gate at (3, 9) is closed until one of these
    // breaks.
    for (int x = 0; x < 7; ++x) game.addObstacle({x, 4});
    ObstacleInstance& stray = game.addObstacle({0, 2});
    game.load();
    static const GateGridObject gate = [] {
        GateGridObject record;
        record.IdPos = {3, 9};
        return record;
    }();
    game.level->get<GateFactory>().CreateInstance(gate);
    ObstacleInstance& gap = *game.level->get<ObstacleFactory>().TryGetAtPosition({5, 4});
    gap.SetHealthLeft(gap.MaxHealth / 2);
    stray.SetHealthLeft(stray.MaxHealth / 4);
    const WorkerInstanceBase &weak = game.addWorker({1, 1}), &strong = game.addWorker({2, 1}, 2);
    game.controller->SetAutomated(true);
    game.controller->CurrentWorkerBehaviour->RefreshTargets(*game.factory);
    // The stray obstacle has a quarter of its health and the gap half, yet the strongest goes to
    // the gap, since breaking it opens the way. The weaker worker takes the stray one.
    EXPECT_EQ(strong.Pos(), (GridVector{5, 3}));
    EXPECT_EQ(strong.TargetPos(), (GridVector{5, 4}));
    EXPECT_EQ(weak.TargetPos(), (GridVector{0, 2}));
}
