// Tests that idle workers stay where the player can see and touch them.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"
#include "engine/world/world_view.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/LevelGridShape.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/UIInputBlocker.h"
#include "support/driver.h"

namespace {
WorkerInstanceBase& hire(Driver& game, GridVector cell, int level) {
    auto& workers = game.service<WorkerFactory>();
    workers.CreateNewWorkerInstance(level, RewardBoxTypes::None, cell, -1, true);
    return workers[workers.TotalActiveWorkers() - 1];
}

// Returns whether the HUD or another element that blocks touches covers a worker on this cell. By default, looks at the
// height of the worker's belly.
bool isCovered(const Driver& game, GridVector cell, float height = 0.45f) {
    const Vec2 point = game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
    return std::ranges::any_of(elementsAt(point),
                               [](const SceneObject* element) { return element->get<UIInputBlocker>(); });
}
}  // namespace

TEST(TheCrew, FollowsTheBaseEvenWhenItIsFull) {
    Driver game({.level = 6});
    const auto& grid = game.service<LevelGridState>();
    const auto& workers = game.service<WorkerFactory>();
    digToNextGate(game);
    for (ObstacleInstance* each : game.service<ObstacleFactory>().RemainingObstaclesByList())
        each->CanBeDestroyed = false;  // otherwise, the crew would also follow when an obstacle breaks
    const auto freeCell = [&] { return *grid.TryGetAvailableSpawnLocation({}, true); };
    game.service<WorkerFactory>().CreateNewWorkerInstance(30, RewardBoxTypes::NormalBox, freeCell(), -1, true);
    for (int level = 10; grid.HasFreeSpawnSlots(); ++level) hire(game, freeCell(), level);
    game.service<DareDirisFactory>().CreateDareDiriInstance(2, RewardBoxTypes::None, freeCell(), {});
    openNextGate(game);
    game.backToLevel();
    game.wait(3);
    game.backToLevel();
    game.picture("followed");
    const int base = grid.CurrentBasePositionZ();
    ASSERT_GT(base, 0);
    for (const auto& record : workers.GetWorkforce()) {
        // Workers who still have something to dig may stay behind.
        if (record->TargetPos && record->Pos.z < base) continue;
        EXPECT_GT(record->Pos.z, base) << record->LevelIndex;
        EXPECT_FALSE(isCovered(game, record->Pos)) << record->Pos.ToString();
    }
    const auto& bombs = game.service<DareDirisFactory>();
    ASSERT_EQ(bombs.TotalActiveBombs(), 1);
    EXPECT_GT(bombs[0].Pos().z, base);
}

TEST(TheCrew, IsNeverDroppedBehindTheHireButton) {
    Driver game({.level = 6});
    digToNextGate(game);
    openNextGate(game);
    game.backToLevel();
    game.wait(3);
    game.backToLevel();
    const auto& grid = game.service<LevelGridState>();
    const WorkerInstanceBase& worker = hire(game, *grid.TryGetAvailableSpawnLocation({}, true), 40);
    game.wait(0.5);
    const GridVector taken = worker.Pos();
    SceneObject& button = game.find(TollmarkPanelIds::HUD, "Hire/Button");
    const Vec2 middle = Rectangle::of(button).toScreen(Rectangle::of(button).rect().center());
    Vec3 ground;
    game.service<CameraController>().WorldCamera->ray(middle).meets({}, {0, 1, 0}, ground);
    const GridVector below = ToGridVector(ground);
    ASSERT_TRUE(isCovered(game, below) && grid.IsClearPathBetweenGridPositions(taken, below)) << below.ToString();
    game.swipe(game.service<CameraController>().WorldCamera->toScreen(taken.ToVec3XZ() + Vec3{0, 0.4f, 0}), middle);
    game.wait(0.2);
    game.picture("dropped");
    EXPECT_FALSE(isCovered(game, worker.Pos())) << worker.Pos().ToString();
}

TEST(TheCrew, IsSentToWorkBehindTheHudWhereThereIsNoOther) {
    constexpr GridVector sweet{3, 4}, place{3, 9};
    std::string rows = R"("#EEEEE#", "#EEEEE#")";
    for (int z = 35; z >= 0; --z) rows += z == sweet.z ? R"(, "...o... 30")" : R"(, ".......")";
    Driver game({.content = oneLevel(rows)});
    const WorkerInstanceBase& worker = hire(game, place, 0);
    game.lookAt({3, 0, 13});
    ASSERT_FALSE(game.service<CrewVisibilityKeeper>().IsInSight(sweet + GridVector{0, 1}));
    game.tapScreen(game.service<CameraController>().WorldCamera->toScreen(place.ToVec3XZ() + Vec3{0, 0.4f, 0}));
    game.wait(1);
    EXPECT_EQ(worker.TargetPos(), sweet);
}

TEST(TheCrew, StepsAsideForThePanelOfANewBuilding) {
    Driver game({.level = 25});
    digToNextGate(game);
    const auto& buildings = game.service<IncomeGeneratorFactory>();
    for (int i = 1; i < buildings.TotalIncomeGenerators(); ++i) {
        if (!buildings[i].IsGeneratingIncome()) continue;
        const GridVector corner = buildings[i].IdPos();
        for (int x = corner.x - 1; x <= corner.x + 1; ++x) {
            for (const int z : {corner.z - 1, corner.z - 2}) game.service<ObstacleFactory>().DestroyObstacle({x, z});
            hire(game, {x, corner.z - 1}, 5 + x);
        }
        game.lookAt(corner.ToVec3XZ());
        EXPECT_TRUE(isCovered(game, corner - GridVector{0, 1}));
        publish(IncomeGeneratorActivatedEvent{&buildings[i]});
        game.wait(3);
        game.picture("beside");
        const auto& workers = game.service<WorkerFactory>();
        for (int worker = 0; worker < workers.TotalActiveWorkers(); ++worker)
            EXPECT_FALSE(isCovered(game, workers[worker].Pos())) << workers[worker].Pos().ToString();
        return;
    }
    ADD_FAILURE() << "no building";
}

// In a crowd, a worker's cap may be all that is visible, so the panel must not cover it.
TEST(TheCrew, HidesNoCapBelowThePanelOfANewBuilding) {
    constexpr float cap = 1;
    Driver game({.level = 1});
    openNextGate(game);
    game.backToLevel();
    game.wait(3);
    game.backToLevel();
    auto& opened = game.service<IncomeGeneratorFactory>()[2];
    const GridVector building = opened.IdPos();
    for (int z = building.z - 5; z < building.z; ++z) {
        for (int x = 0; x < 3; ++x) {
            if (game.service<LevelGridState>().IsGridPositionPassable({x, z})) hire(game, {x, z}, 5 + x + 3 * z);
        }
    }
    game.service<ObstacleFactory>().DestroyObstacle(building);
    game.wait(1);
    publish(GlobalActivationEvent());
    game.wait(1);
    publish(IncomeGeneratorActivatedEvent{&opened});
    game.wait(3);
    game.picture("caps");
    const auto& workers = game.service<WorkerFactory>();
    for (int worker = 0; worker < workers.TotalActiveWorkers(); ++worker)
        EXPECT_FALSE(isCovered(game, workers[worker].Pos(), cap)) << workers[worker].Pos().ToString();
}

TEST(TheCrew, HidesNoPrizeAndTakesWhatLiesWhereItStepsAside) {
    Driver game({.level = 2});
    const auto& gold = game.service<LevelCurrencyFactory>();
    const auto& grid = game.service<LevelGridState>();
    const GridVector chest{3, 1}, gem{5, 1};
    const auto hides = [&](GridVector prize) { return grid.TryGetMarkerAt(prize - GridVector{0, 1}); };
    for (const int x : {2, 3, 4}) hire(game, {x, 0}, 5 + x);
    publish(SpawnLevelChestEvent{ChestTypes::Wooden, chest, 1});
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 1, gem});
    while (const auto free = grid.TryGetAvailableSpawnLocation({}, true))
        publish(SpawnLevelCurrencyEvent{.Amount = 1, .Pos = *free});
    EXPECT_TRUE(hides(chest));
    game.wait(3);
    game.picture("uncovered");
    EXPECT_FALSE(hides(chest));
    for (const auto& pile : gold.Instances()) EXPECT_FALSE(grid.TryGetMarkerAt(pile->Pos())) << pile->Pos().ToString();
    for (const GridVector prize : {chest, gem}) hire(game, prize - GridVector{0, 1}, 20 + prize.x);
    EXPECT_TRUE(hides(chest) && hides(gem));
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true, .FirstUnclaimed = chest});
    game.tap(TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, "Stay");
    game.wait(3);
    EXPECT_FALSE(hides(chest) || hides(gem));
}
