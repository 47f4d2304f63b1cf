#include <gtest/gtest.h>

#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "hud/api/HudMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/PickupMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/order_of_things.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"

namespace {
struct QuickFingers : testing::Test {
    static constexpr GridVector Obstacle{3, 4};
    Driver game{{.content = oneLevel(R"("#EEEEE#", "#EEEEE#", ".......", "...o... 30", ".......", ".......",
                                        ".......", ".......")")}};
    WorkerFactory& workers() { return game.service<WorkerFactory>(); }
    void add(GridVector cell, int level) {
        workers().CreateNewWorkerInstance(level, RewardBoxTypes::None, cell, -1, true);
        game.wait(0.5);
    }
    Vec2 at(GridVector cell, float height = 0.4f) {
        return game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
    }
};
}  // namespace

TEST_F(QuickFingers, AWorkerThatIsCaughtWhileItGlidesStaysOutOfTheObstacle) {
    add({3, 2}, 0);
    game.frameSeconds = 0.01;
    for (const int frames : {0, 3, 30}) {  // length of the second touch
        SCOPED_TRACE(frames);
        game.swipe(at(workers()[0].Pos()), at(Obstacle), 20);
        ASSERT_EQ(ToGridVector(workers()[0].ModelWorldPosition()), Obstacle) << "it has only begun to glide back";
        game.swipe(at(Obstacle), at(Obstacle), frames);
        game.wait(1);
        EXPECT_NE(workers()[0].Pos(), Obstacle);
        EXPECT_EQ(ToGridVector(workers()[0].ModelWorldPosition()), workers()[0].Pos());
    }
}

TEST_F(QuickFingers, ATapOnAnIdleWorkersCapSendsHimToWork) {
    constexpr float cap = 1.9f;  // height of a sleeping worker's cap, as it appears on screen
    constexpr GridVector place{3, 1};
    add(place, 0);
    game.tapScreen(at(place, cap));
    game.wait(1);
    EXPECT_NE(workers()[0].Pos(), place);
}

TEST_F(QuickFingers, ASecondTapLeavesAWorkerWhereTheFirstOneHasSentHim) {
    add({3, 2}, 0);
    game.frameSeconds = 0.01;
    const Vec2 finger = at({3, 2});
    for (int tap = 0; tap < 2; ++tap) game.swipe(finger, finger, 3);
    game.wait(1);
    EXPECT_EQ(workers()[0].TargetPos(), Obstacle);
}

TEST_F(QuickFingers, ATapThatTakesWhatAnIdleWorkerHidesIsNotInVain) {
    constexpr GridVector place{3, 0};
    const auto& told = game.record<TriggerGenericFlyoutEvent>();
    add(place, 0);
    for (const WorkPosition& work : game.service<ObstacleFactory>().GetAllAvailableWorkPositions()) {
        if (!workers().TryGetWorkerAtPosition(work.WorkPos)) add(work.WorkPos, 1);
    }
    publish(SpawnLevelCurrencyEvent{.Amount = 1, .Pos = place + GridVector{0, 1}});
    game.wait(1);
    for (const size_t words : {0, 1}) {
        game.tapScreen(at(place, 1));
        EXPECT_EQ(told.size(), words);
        game.wait(1);
    }
}

// The king (Vize Dozid) may have sent the worker elsewhere while the player was away.
TEST_F(QuickFingers, AWorkerThatIsPlacedWhileItGlidesStaysThere) {
    add({3, 2}, 0);
    WorkerInstanceBase& worker = workers()[0];
    for (const bool isAtOnce : {true, false}) {
        const Task<> glide = worker.MoveToPositionOverTime({6, 2});
        game.frame();
        const Vec3 place = worker.ModelWorldPosition();
        if (isAtOnce)
            worker.SetModelPosition({0, 2});
        else
            worker.MoveToPositionOverTime(place, place).result();
        game.wait(1);
        EXPECT_EQ(worker.ModelWorldPosition(), isAtOnce ? Vec3(0, 0, 2) : place);
    }
}

TEST_F(QuickFingers, TwoWhoShareACellInAnEarlierSavePart) {
    add({3, 2}, 0);
    add({4, 2}, 1);
    workers()[1].SetGridPosition({3, 2});
    game.restart();
    ASSERT_EQ(workers().TotalActiveWorkers(), 2);
    EXPECT_NE(workers()[0].Pos(), workers()[1].Pos());
}

TEST_F(QuickFingers, ClosingWhileOneIsSeenAsideLeavesEachItsOwnCell) {
    const auto addBomb = [&](GridVector cell, int level) {
        publish(GiveDareDiriEvent{.Level = level, .BoxType = RewardBoxTypes::None, .SpawnPos = cell});
        game.wait(0.6);
    };
    addBomb({3, 2}, 0);
    addBomb({2, 2}, 3);
    add({4, 2}, 1);
    for (const GridVector neighbour : {GridVector{4, 2}, GridVector{2, 2}}) {
        Pointer::current().press(at(game.service<DareDirisFactory>()[0].Pos()));
        game.frame();
        Pointer::current().move(at(neighbour));
        game.wait(0.3);
        const auto* aside = game.service<IGridStateInfoProvider>().TryGetMarkerAt(neighbour);
        ASSERT_TRUE(aside);
        ASSERT_NE(ToGridVector(aside->ModelWorldPosition()), neighbour);
        game.restart();
        game.wait(0.5);
        EXPECT_EQ(disorderIn(game), std::vector<std::string>());
    }
}

TEST_F(QuickFingers, OneStrokeAcrossARowOfBoxesOpensThemAll) {
    for (const int x : {1, 2, 3, 5}) workers().CreateNewWorkerInstance(0, RewardBoxTypes::TimerBox, {x, 1}, -1, true);
    game.wait(2);  // until the boxes have landed
    game.swipe(at({1, 1}), at({4, 1}), 4);
    game.wait(0.5);
    EXPECT_EQ(workers().TotalActiveWorkers(), 3);
    EXPECT_EQ(game.service<BoxFactory>().Boxes().size(), 1u) << "one lies beyond the stroke";
}

TEST_F(QuickFingers, AWorkerLandsWhereItWasLetGoHoweverSlowTheFramesAre) {
    for (const bool isOneFrame : {false, true}) {
        add({2, 1}, int(isOneFrame));
        if (!isOneFrame) add({4, 1}, 0);
        Pointer::current().press(at({2, 1}));
        if (!isOneFrame) game.frame();
        Pointer::current().move(at({4, 1}));
        Pointer::current().release();
        game.frame();
        EXPECT_EQ(workers().TotalActiveWorkers(), 1) << "two alike have merged";
        game.wait(1);
    }
}

TEST_F(QuickFingers, NothingMovesTheCameraWhileAWorkerIsHeld) {
    add({3, 2}, 0);
    const auto row = [&] { return game.service<CameraController>().object().position().z; };
    const float before = row();
    Pointer::current().press(at({3, 2}));
    game.frame();
    Pointer::current().move(at({5, 2}));
    game.frame();
    publish(MoveCameraToPosEvent{.Pos = {3, 5}, .Center = true});
    game.wait(1.5);
    EXPECT_EQ(row(), before);
    EXPECT_TRUE(workers()[0].Model()->IsDragging());
    Pointer::current().release();
    game.wait(1.5);
    EXPECT_GT(row(), before);
}

TEST_F(QuickFingers, AWorkerThatIsTouchedTooEarlyIsTakenAsSoonAsThatIsPossible) {
    add({3, 2}, 0);
    const float row = game.service<CameraController>().object().position().z;
    for (const GridVector goal : {GridVector{5, 1}, GridVector{1, 3}, GridVector{6, 4}}) {
        SCOPED_TRACE(goal.ToString());
        {
            const TempBlockInput show;
            Pointer::current().press(at(workers()[0].Pos()));
            game.frame();
            Pointer::current().move(at(goal));
            game.wait(0.3);
            EXPECT_FALSE(workers()[0].Model()->IsDragging());
        }
        game.wait(0.3);
        EXPECT_TRUE(workers()[0].Model()->IsDragging());
        Pointer::current().release();
        game.wait(0.5);
        EXPECT_EQ(workers()[0].Pos(), goal);
    }
    EXPECT_EQ(game.service<CameraController>().object().position().z, row) << "the map was not meant";
}

TEST_F(QuickFingers, ATapAnywhereOnAnIdleWorkerSendsHimToWork) {
    for (const Vec3 place : {Vec3{0, 0.9f, 0}, Vec3{0.25f, 0.3f, 0}, Vec3{-0.2f, 0.6f, 0}}) {
        SCOPED_TRACE(place.y);
        add({5, 1}, 0);
        WorkerInstanceBase& worker = workers()[workers().TotalActiveWorkers() - 1];
        ASSERT_FALSE(worker.TargetPos());
        const auto& view = *game.service<CameraController>().WorldCamera;
        game.swipe(view.toScreen(worker.ModelWorldPosition() + place),
                   view.toScreen(worker.ModelWorldPosition() + place) + Vec2{3, 2}, 3);
        game.wait(0.5);
        EXPECT_TRUE(worker.TargetPos());
    }
}

TEST_F(QuickFingers, ATapOnAnIdleWorkerSendsHimToWorkAlsoWhileTheWheelRunsOut) {
    add({3, 1}, 0);
    game.frameSeconds = 1 / 60.;
    const float row = game.service<CameraController>().object().position().z;
    Pointer::current().press(at({3, 1}));
    game.frame();
    Pointer::current().turnWheel(0.1f);
    for (int i = 0; i < 5; ++i) game.frame();
    EXPECT_NE(game.service<CameraController>().object().position().z, row);
    Pointer::current().release();
    game.wait(1);
    EXPECT_TRUE(workers()[0].TargetPos());
}

TEST_F(QuickFingers, MergeTwoByTheirCaps) {
    for (const float height : {0.4f, 0.7f, 0.9f}) {
        SCOPED_TRACE(height);
        add({2, 1}, 0);
        add({4, 1}, 0);
        const int before = workers().TotalActiveWorkers();
        game.swipe(at({2, 1}, height), at({4, 1}, height), 20);
        game.wait(1);
        EXPECT_EQ(workers().TotalActiveWorkers(), before - 1);
        game.swipe(at({4, 1}), at({int(height * 10) - 3, 0}), 20);  // moves the merged worker out of the way
        game.wait(1);
    }
}
