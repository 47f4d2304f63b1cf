/*
 * Lets workers be arranged automatically in small levels and compares where they stand afterwards.
 * An Arranged level is built from rows of text, and hire() puts workers on it. arrange() starts
 * the arrangement with a GrantVizeDozidEvent and hands over to settle(), which waits for its end
 * and checks the cells. standing() then puts the result into one string. Tests that interfere
 * during a walk publish the event themselves, because arrange() returns only when all is over.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "ads/api/VizeDozidMessages.h"
#include "core/util/Random.h"
#include "engine/world/world_view.h"
#include "level/api/PickupMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerAutoPlacement.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "support/driver.h"

namespace auto_placement_test {
struct Hired {
    int level;
    GridVector cell;
};

// A level with `rows` of obstacles, and a `wall` between them and the last gate. The obstacles are too strong to break
// during a test.
struct Arranged : Driver {
    // The text lists the deepest row first and ends with row 0, the free one. With two rows, the
    // first is z = 2, the second z = 1 and the wall z = 3, so the o in "o.#####", "#######" is the
    // obstacle at (0, 2).
    explicit Arranged(std::string_view rows, std::string_view wall = "#######")
        : Driver({.content = oneLevel(format(R"("#EEEEE#", "#EEEEE#", "{}", {}, "....... 90")", wall, rows))}) {}
    WorkerFactory& workers() { return service<WorkerFactory>(); }
    void hire(const std::vector<Hired>& all) {
        for (const Hired& each : all)
            workers().CreateNewWorkerInstance(each.level, RewardBoxTypes::None, each.cell, -1, true);
        wait(0.5);
    }
    void arrange() {
        publish(GrantVizeDozidEvent{60});
        settle();
    }
    void settle() {
        waitUntil("all have their places", [&] { return !service<WorkerAutoPlacement>().IsArranging(); });
        wait(0.5);
        std::set<GridVector> cells;
        for (int i = 0; i < workers().TotalActiveWorkers(); ++i) {
            // insert() reports false for a cell that is already in the set, so a second worker on
            // it fails here.
            EXPECT_TRUE(cells.insert(workers()[i].Pos()).second) << "two on " << workers()[i].Pos().ToString();
            EXPECT_LT(length(workers()[i].ModelWorldPosition() - workers()[i].Pos().ToVec3XZ()), 0.01f);
        }
    }
    // Returns the level, cell and target of each worker, such as "3(2, 1)>(2, 2)". The highest level comes first.
    std::string standing() {
        std::vector<std::string> all;
        for (int i = 0; i < workers().TotalActiveWorkers(); ++i) {
            const WorkerInstanceBase& worker = workers()[i];
            all.push_back(format("{}{}{} ", worker.LevelIndex(), worker.Pos().ToString(),
                                 worker.TargetPos() ? ">" + worker.TargetPos()->ToString() : ""));
        }
        // Sorts as text, which puts higher levels first as long as they have one digit. Equal
        // levels are ordered by cell, so "1(5, 0)" comes before "1(3, 0)".
        std::ranges::sort(all, std::greater());
        std::string text;
        for (const std::string& each : all) text += each;
        return text;
    }
};

TEST(AutoPlacement, MergesPlacesAndRelieves) {
    // In the first case, the worker at (1, 0) joins the one at (2, 2) and makes level 3, which the
    // one from (5, 0) raises to 4. In the last, level 6 takes the place of level 2 at (2, 0),
    // which ends where the stronger one stood, at (5, 0).
    const struct {
        const char *name, *rows, *wall;
        std::vector<Hired> hired;
        const char* standing;
    } cases[] = {
        {"merges go on upwards, towards the front",
         R"(".......", ".......")",
         "#######",
         {{2, {0, 1}}, {2, {1, 0}}, {2, {2, 2}}, {3, {5, 0}}},
         "4(2, 2) 2(0, 1) "},
        {"who digs stays", R"(".......", "o......")", "#######", {{2, {0, 0}}, {2, {5, 2}}}, "3(0, 0)>(0, 1) "},
        {"the deepest obstacle first, from its deepest side",
         R"("##.o###", "o#.####", ".#.####")",
         "#######",
         {{1, {4, 0}}, {2, {5, 0}}},
         "2(0, 1)>(0, 2) 1(2, 3)>(3, 3) "},
        {"a gate before all others", R"("#######", "o.#####")", "###.###", {{1, {5, 0}}}, "1(3, 3)>(3, 4) "},
        {"the strong relieve the weakest",
         R"("o#o####")",
         "#######",
         {{3, {0, 0}}, {2, {2, 0}}, {6, {5, 0}}, {1, {6, 0}}},
         "6(2, 0)>(2, 1) 3(0, 0)>(0, 1) 2(5, 0) 1(6, 0) "},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Arranged game(each.rows, each.wall);
        game.hire(each.hired);
        game.arrange();
        EXPECT_EQ(game.standing(), each.standing);
    }
}

TEST(AutoPlacement, GoesOnWhenAnObstacleBreaksOrAWorkerComesAndOnlyWhileHeIsThere) {
    Arranged game(R"("o.#####", "#####o#")");
    game.hire({{1, {3, 0}}});
    EXPECT_EQ(game.standing(), "1(3, 0) ");
    game.arrange();
    EXPECT_EQ(game.standing(), "1(1, 2)>(0, 2) ");
    // From here on, arrange() is not called again. The move to (5, 0) and the later merge must
    // come from the broken obstacle and the new worker alone.
    game.service<ObstacleFactory>().DestroyObstacle({0, 2});
    game.wait(1.5);
    EXPECT_EQ(game.standing(), "1(5, 0)>(5, 1) ");
    game.hire({{1, {0, 0}}});
    game.settle();
    EXPECT_EQ(game.standing(), "2(5, 0)>(5, 1) ");
    game.drag({5, 0}, {2, 0});  // to a place where there is nothing to dig
    game.wait(1.5);
    EXPECT_EQ(game.standing(), "2(5, 0)>(5, 1) ");
}

TEST(AutoPlacement, GoesOnAfterARunThatHasFailed) {
    Arranged game(R"("o.#####", "#######")");
    game.hire({{1, {3, 0}}, {1, {5, 0}}});
    // Without this label, the second worker cannot show the level that the merge gives it.
    viewOver(game.workers()[1].Model()->object(), "Badge").child("Badge/Level")->destroy();
    game.expectError("an empty reference to a Label");
    game.expectError("[WorkerAutoPlacement]");
    game.arrange();
    game.hire({{7, {6, 0}}});
    game.settle();
    // The new worker must set off another run although the last one failed. The first 16
    // characters cover "7(1, 2)>(0, 2) " and the level of the next worker; where that one stands
    // is left open.
    EXPECT_EQ(game.standing().substr(0, 16), "7(1, 2)>(0, 2) 2");
}

TEST(AutoPlacement, MovesWhatLiesOnThePlaceToWhereTheWorkerStood) {
    Arranged game(R"("o.#####", "#######")");
    game.hire({{1, {3, 0}}});
    publish(SpawnLevelCurrencyEvent{.Amount = 5, .Pos = {1, 2}});
    game.arrange();
    EXPECT_EQ(game.standing(), "1(1, 2)>(0, 2) ");
    EXPECT_EQ(game.service<LevelCurrencyFactory>().Instances().front()->Pos(), (GridVector{3, 0}));
}

TEST(AutoPlacement, LeavesTheCellsOfBombsAlone) {
    Arranged game(R"("o.#####", "#######")");
    // (1, 2) is the one free cell beside the obstacle at (0, 2), so with a bomb on it there is
    // nowhere to dig from.
    game.service<DareDirisFactory>().CreateDareDiriInstance(0, RewardBoxTypes::None, {1, 2}, {});
    game.hire({{1, {3, 0}}});
    game.arrange();
    EXPECT_EQ(game.standing(), "1(3, 0) ");
}

TEST(AutoPlacement, LooksAgainAfterEachWalk) {
    Arranged game(R"("o.#####", "#######")");
    // Short frames let waitUntil stop soon after the walk begins, before the place is reached.
    game.frameSeconds = 0.01;
    game.hire({{1, {3, 0}}, {1, {5, 0}}});
    game.workers()[1].AddStatus(MovableMarkerStatus::LockMerging);
    publish(GrantVizeDozidEvent{60});
    game.waitUntil("one is on its way to the place", [&] { return game.workers()[0].ModelWorldPosition().z > 0.1f; });
    // Occupies the place that the walker is heading for. He must notice this and end at (3, 0),
    // where he came from.
    game.hire({{5, {1, 2}}});
    game.settle();
    EXPECT_EQ(game.standing(), "5(1, 2)>(0, 2) 1(5, 0) 1(3, 0) ");
}

TEST(AutoPlacement, WhoWalksToAMergeInVainGoesOnDigging) {
    Arranged game(R"("o#####o")");
    game.hire({{1, {0, 0}}, {1, {6, 0}}});
    const auto digging = game.standing();
    publish(GrantVizeDozidEvent{60});
    game.waitUntil("one is on its way to the other", [&] { return game.workers()[0].ModelWorldPosition().x > 0.1f; });
    // The merge was possible when the walk began and is refused at its end. The walker must return
    // to his obstacle, so the text is the same as before.
    game.workers()[1].AddStatus(MovableMarkerStatus::LockMerging);
    game.settle();
    EXPECT_EQ(game.standing(), digging);
}

TEST(AutoPlacement, WhoRelievesOneThatThePlayerTouchesMeanwhileDigs) {
    Arranged game(R"("o.#####", "#######")");
    game.frameSeconds = 0.01;
    game.hire({{1, {1, 2}}, {5, {3, 0}}});
    publish(GrantVizeDozidEvent{60});
    game.waitUntil("the stronger one is on its way", [&] { return game.workers()[1].ModelWorldPosition().z > 0.1f; });
    const WorldView& view = *game.service<CameraController>().WorldCamera;
    const auto seenAt = [&](Vec3 place) { return view.toScreen(place + Vec3{0, 0.5f, 0}); };
    // Drags the weaker worker towards the obstacle's cell while the stronger one is coming to
    // relieve him. They must still change places: level 5 digs and level 1 ends at (3, 0).
    game.swipe(seenAt(game.workers()[0].ModelWorldPosition()), seenAt({0, 0, 2}), 3);
    game.settle();
    EXPECT_EQ(game.standing(), "5(1, 2)>(0, 2) 1(3, 0) ");
}

TEST(AutoPlacement, KeepsOrderWhileThePlayerDrags) {
    Arranged game(R"("o.o.o.o", ".......", ".......")");
    game.frameSeconds = 1.0 / 30;
    publish(GrantVizeDozidEvent{60});
    // The fixed seed makes each run draw the same numbers, so a failure can be repeated.
    Random random(7);
    const WorldView& view = *game.service<CameraController>().WorldCamera;
    const auto seenAt = [&](GridVector cell) { return view.toScreen(cell.ToVec3XZ() + Vec3{0, 0.5f, 0}); };
    const auto somebody = [&] { return game.workers()[random.NextInt(game.workers().TotalActiveWorkers())].Pos(); };
    for (int round = 0; round < 25; ++round) {
        // Merges use workers up, so the empty ones among the cells 0, 2, 4 and 6 of row 0 are
        // filled again before the drags.
        for (int x = 0; x < 7; x += 2) {
            if (!game.workers().TryGetWorkerAtPosition({x, 0}))
                game.workers().CreateNewWorkerInstance(random.NextInt(9), RewardBoxTypes::None, {x, 0}, -1, true);
        }
        for (int drag = 0; drag < 4; ++drag) {
            const GridVector from = somebody(), near{random.NextInt(7), random.NextInt(4)};
            game.swipe(seenAt(from), seenAt(random.NextInt(2) ? somebody() : near), random.Range(1, 8));
            for (int i = random.NextInt(5); i > 0; --i) game.frame();
        }
        // There is no fixed result to compare. settle() checks after each round that no two
        // workers share a cell and that the models stand on their cells.
        game.settle();
    }
}
}  // namespace auto_placement_test
