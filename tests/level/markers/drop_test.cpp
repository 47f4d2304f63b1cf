#include <gtest/gtest.h>

#include <cmath>
#include <utility>

#include "engine/canvas/rectangle.h"
#include "hud/api/HudMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/MarkerMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/layout/LevelKit.h"
#include "level/markers/IMovableMarkerView.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerSettings.h"
#include "level/workers/workers_game.h"
#include "presentation/input/InputService.h"

// Starts with a worker who digs at (2, 2), two more obstacles, and a box.
struct Drops : testing::Test, LivingObject {
    Drops() {
        game.addObstacle({2, 2});
        game.addObstacle({5, 2});
        game.addObstacle({0, 9});  // makes the level longer
        game.boxes.cells = {{2, 0}};
        game.load();
        held = &game.addWorker({2, 1});
        on([this](const OnMarkerPlacedByPlayerEvent& placed) { placement = placed.PlacementPos; });
        on([this](const TriggerGenericFlyoutEvent& told) { word = told.Loc; });
    }
    ~Drops() override {
        end();
        EXPECT_EQ(log.text(), "");
    }

    TemporaryFolder data;
    WorkersGame game{data};
    LogRecorder log;
    WorkerInstanceBase* held;
    GridVector placement;
    LocID word;  // the text of the last flyout
};

TEST_F(Drops, LandWhereTheyCan) {
    const struct {
        const char* what;
        GridVector finger, lands, placement;
        std::optional<GridVector> target;
        LocID word = {};
    } drops[] = {
        {"back", {2, 1}, {2, 1}, {2, 1}, {{2, 2}}},
        {"a free cell", {4, 0}, {4, 0}, {4, 0}, {}},
        {"a free cell beside an obstacle", {5, 1}, {5, 1}, {5, 1}, {{5, 2}}},
        {"the obstacle beside it", {2, 2}, {2, 1}, {2, 2}, {{2, 2}}},
        {"a box beside it", {2, 0}, {2, 1}, {2, 0}, {{2, 2}}},
        {"an obstacle far away", {5, 2}, {4, 2}, {4, 2}, {{5, 2}}},
        {"beyond the edge", {9, 1}, {6, 1}, {6, 1}, {}},
        {"the stand where the crew began", {4, -4}, {4, -2}, {4, -2}, {}, LocID("Drop_NothingToDig")},
    };
    for (const auto& drop : drops) {
        SCOPED_TRACE(drop.what);
        game.drag(*held, {{3, 1}, drop.finger});
        EXPECT_EQ(held->Pos(), drop.lands);
        EXPECT_EQ(held->ModelWorldPosition(), drop.lands.ToVec3XZ());
        EXPECT_EQ(placement, drop.placement);
        EXPECT_EQ(held->TargetPos(), drop.target);
        EXPECT_EQ(std::exchange(word, {}), drop.word);
        game.drag(*held, {{2, 1}});
        ASSERT_EQ(held->Pos(), (GridVector{2, 1}));
    }
}

// A dragged worker is moved towards the camera, so that nothing covers it. Its position on screen stays the same,
// because the camera is orthographic.
TEST_F(Drops, AreInFrontOfEverythingUntilThen) {
    SceneObject& art = *held->Model()->object().child("Art");
    const Vec3 sight = normalized(Vec3{0, -1, 1});
    const auto rayTo = [&](Vec3 place) { return Ray{place - sight * 20, sight}; };
    held->Model()->OnTouchDown(rayTo({2, 0, 1}));
    EXPECT_EQ(art.localPosition(), Vec3()) << "a tap moves nothing";
    held->Model()->OnDragUpdate(rayTo({4, 0, 1}));
    const Vec3 nearer = art.position() - held->Model()->object().position();
    EXPECT_GT(dot(nearer, -sight), 5);
    EXPECT_NEAR(length(nearer - sight * dot(nearer, sight)), 0, 0.001);
    held->Model()->OnTouchUp(rayTo({4, 0, 1}));
    EXPECT_EQ(art.localPosition(), Vec3());
    game.pass(0.4);
}

TEST_F(Drops, BetweenTwoObstaclesDigAtTheOneThatTheFingerLeansTo) {
    game.addObstacle({4, 2});
    for (const auto& [x, target] : {std::pair(3.3f, GridVector{4, 2}), {2.7f, {2, 2}}}) {
        const Ray finger{{x, 10, 2}, {0, -1, 0}};
        game.hold(*held);
        held->Model()->OnDragUpdate(finger);
        held->Model()->OnTouchUp(finger);
        game.pass(0.4);
        EXPECT_EQ(held->Pos(), (GridVector{3, 2}));
        EXPECT_EQ(held->TargetPos(), target);
        game.drag(*held, {{3, 0}});
    }
}

TEST_F(Drops, WhoIsOnlyTappedGoesOnWithHisWork) {
    game.addObstacle({3, 1});
    const Ray finger{{2.3f, 10, 1}, {0, -1, 0}};  // on the right half of the worker
    held->Model()->OnTouchDown(finger);
    held->Model()->OnTouchUp(finger);
    game.pass(0.4);
    EXPECT_EQ(held->TargetPos(), (GridVector{2, 2}));
}

TEST_F(Drops, SayWhenOthersTakeAllTheRoomBesideASweet) {
    for (const GridVector cell : {GridVector{4, 2}, {5, 1}, {6, 2}, {5, 3}}) game.addWorker(cell, 5 + cell.x + cell.z);
    game.drag(*held, {{3, 0}, {5, 2}});
    EXPECT_EQ(word, LocID("Drop_NoRoom"));
}

TEST_F(Drops, ThatWereOnlyTapsSayWhyHeStaysIdle) {
    auto& obstacles = game.level->get<ObstacleFactory>();
    WorkerInstanceBase& idle = game.addWorker({4, 0}, 1);
    for (const WorkPosition& place : obstacles.GetAllAvailableWorkPositions()) {
        if (!game.at(place.WorkPos)) game.addWorker(place.WorkPos, 2);
    }
    const auto tap = [&](WorkerInstanceBase& worker) {
        game.drag(worker, {});
        return std::exchange(word, {});
    };
    EXPECT_EQ(tap(*held), LocID()) << "he digs";
    EXPECT_EQ(tap(idle), LocID("Drop_NoRoom"));
    while (!obstacles.RemainingObstaclesByList().empty()) {
        obstacles.DestroyObstacle(obstacles.RemainingObstaclesByList()[0]->IdPos());
        game.pass(0.1);
    }
    EXPECT_EQ(tap(idle), LocID("Drop_NothingToDig"));
}

TEST_F(Drops, NeverLandOnABox) {
    game.boxes.cells = {{4, 2}};
    for (const GridVector finger : {GridVector{4, 2}, {5, 2}}) {  // the box, and the obstacle beside it
        game.drag(*held, {finger});
        EXPECT_NE(held->Pos(), (GridVector{4, 2}));
        EXPECT_TRUE(GridVector::AreAdjacentGridPositions(held->Pos(), finger)) << held->Pos().ToString();
        game.drag(*held, {{2, 1}});
    }
}

TEST_F(Drops, ThoseWhoCannotMergeMakeWay) {
    WorkerInstanceBase &first = game.addWorker({3, 1}, 3), &second = game.addWorker({4, 1}, 4);
    game.hold(*held);
    const auto isSeenAt = [&](const WorkerInstanceBase& worker) {
        game.pass(0.4);
        return ToGridVector(worker.ModelWorldPosition());
    };
    game.move({3, 1});
    EXPECT_EQ(isSeenAt(first), (GridVector{2, 1})) << "the place of the held one is free";
    EXPECT_EQ(first.Pos(), (GridVector{3, 1})) << "until the drop, nothing has happened";
    game.move({4, 1});
    EXPECT_EQ(isSeenAt(first), (GridVector{3, 1}));
    EXPECT_NE(isSeenAt(second), (GridVector{4, 1}));
    game.release();
    EXPECT_EQ(held->Pos(), (GridVector{4, 1}));
    EXPECT_EQ(game.at({4, 1}), held);
    EXPECT_EQ(first.Pos(), (GridVector{3, 1}));
    EXPECT_EQ(second.ModelWorldPosition(), second.Pos().ToVec3XZ());
    EXPECT_TRUE(GridVector::AreAdjacentGridPositions(second.Pos(), {4, 1}));
}

// During the drag, a box or another worker arrives under the finger.
TEST_F(Drops, LeaveEachItsOwnCell) {
    const struct {
        const char* what;
        bool isStillInItsBox;
        std::initializer_list<GridVector> then;
    } drops[] = {{"a box under the finger", true, {}},
                 {"a worker under the finger", false, {}},
                 {"a box, and back to where it was taken", true, {{2, 1}}},
                 {"a worker, and back to where it was taken", false, {{2, 1}}},
                 {"a box, and on to a free cell", true, {{4, 1}}},
                 {"a worker, and on to a free cell", false, {{4, 1}}}};
    for (const auto& drop : drops) {
        SCOPED_TRACE(drop.what);
        game.addWorker({3, 1}, 3);
        game.hold(*held);
        game.move({3, 1});
        game.move({3, 0});
        if (drop.isStillInItsBox)
            game.boxes.cells = {{3, 0}};
        else
            game.addWorker({3, 0}, 4);
        for (const GridVector cell : drop.then) game.move(cell);
        game.release();
        std::vector<GridVector> cells = game.boxes.cells;
        for (int i = 0; i < game.factory->TotalActiveWorkers(); ++i) {
            const WorkerInstanceBase& worker = (*game.factory)[i];
            EXPECT_EQ(std::ranges::count(cells, worker.Pos()), 0) << worker.Pos().ToString();
            EXPECT_EQ(worker.ModelWorldPosition(), worker.Pos().ToVec3XZ());
            cells.push_back(worker.Pos());
        }
        game.boxes.cells = {};
        while (game.factory->TotalActiveWorkers() > 1) game.factory->TryRemoveWorkerWithId((*game.factory)[1].Id());
        game.drag(*held, {{2, 1}});
    }
}

TEST_F(Drops, TwoAtOneObstacleChangePlaces) {
    WorkerInstanceBase& other = game.addWorker({1, 2}, 3);
    ASSERT_EQ(other.TargetPos(), (GridVector{2, 2}));
    game.drag(*held, {{1, 2}});
    EXPECT_EQ(held->Pos(), (GridVector{1, 2}));
    EXPECT_EQ(other.Pos(), (GridVector{2, 1}));
    EXPECT_EQ(held->TargetPos(), (GridVector{2, 2}));
    EXPECT_EQ(other.TargetPos(), (GridVector{2, 2}));
}

TEST_F(Drops, WhoeverPushesAnotherAsideGoesOnWithItsWorkAndTheOtherWithTheirs) {
    for (const GridVector cell : {GridVector{1, 1}, {3, 2}, {4, 1}}) game.addObstacle(cell);
    WorkerInstanceBase& other = game.addWorker({3, 1}, 3);
    held->TargetDirection = {-1, 0};
    other.TargetDirection = {1, 0};
    game.drag(*held, {{3, 1}});
    ASSERT_EQ(other.Pos(), (GridVector{2, 1}));
    EXPECT_EQ(held->TargetPos(), (GridVector{4, 1}));
    EXPECT_EQ(other.TargetPos(), (GridVector{1, 1}));
}

TEST_F(Drops, OneThatMustNotMergeChangesPlacesAndWorksOn) {
    WorkerInstanceBase& other = game.addWorker({5, 1});
    other.AddStatus(MovableMarkerStatus::LockMerging);
    on([](const MergeWorkersAnalyticEvent&) { ADD_FAILURE() << "a merge is reported that does not happen"; });
    on([](const WorkerReleasedFromPlayerTouchEvent& release) { EXPECT_FALSE(release.WillBeMerged); });
    game.drag(*held, {{5, 1}});
    ASSERT_EQ(game.factory->TotalActiveWorkers(), 2);
    EXPECT_EQ(held->Pos(), (GridVector{5, 1}));
    EXPECT_EQ(held->TargetPos(), (GridVector{5, 2}));
    EXPECT_EQ(other.Pos(), (GridVector{2, 1}));
    EXPECT_EQ(other.TargetPos(), (GridVector{2, 2}));
}

// A tutorial lesson can send back a worker who was dropped in the wrong place.
TEST_F(Drops, SentBackMoveNobody) {
    WorkerInstanceBase& other = game.addWorker({3, 1}, 3);
    on([](const WorkerMovementPreprocessorEvent& drop) { drop.PositionOverWriterFunc({2, 1}); });
    game.drag(*held, {{3, 1}});
    EXPECT_EQ(game.at({2, 1}), held);
    EXPECT_EQ(game.at({3, 1}), &other);
    EXPECT_EQ(other.ModelWorldPosition(), other.Pos().ToVec3XZ());
}

// A drag begins with the finger's first movement, and ends when the finger is lifted. In between, buttons are disabled.
TEST_F(Drops, OnlyWhatIsDraggedIsHeld) {
    const auto& settings = game.scope.get<ConfigService>().GetGlobalConfig<GlobalWorkerSettings>();
    MovableMarkerModelBase& model = *held->Model();
    const auto ray = [](float x) { return Ray{{x, 10, 1}, {0, -1, 0}}; };
    model.OnTouchDown(ray(2));
    EXPECT_FALSE(model.IsDragging());
    EXPECT_EQ(held->TargetPos(), (GridVector{2, 2}));
    EXPECT_EQ(*InputService::BlockButtonInputs, 0);
    game.game.frame(1.0 / 60);
    model.OnDragUpdate(ray(3));
    EXPECT_TRUE(model.IsDragging());
    EXPECT_NEAR(model.object().position().x, 2 + settings.DragLerpSpeed, 1e-4f);
    game.game.frame(4.0 / 60);
    model.OnDragUpdate(ray(3));
    EXPECT_NEAR(model.object().position().x, 3 - std::pow(1 - settings.DragLerpSpeed, 5), 1e-4f)
        << "it comes as far in a long frame as in the short ones";
    EXPECT_EQ(held->TargetPos(), std::nullopt);
    EXPECT_EQ(*InputService::BlockButtonInputs, 1);
    model.OnTouchUp(ray(3));
    EXPECT_FALSE(model.IsDragging());
    EXPECT_EQ(*InputService::BlockButtonInputs, 0) << "the next tap may come at once";
    game.game.frame(0.01);
    model.OnTouchDown(ray(3));  // picks the worker up again before it has landed
    model.OnDragUpdate(ray(4));
    game.pass(2);
    EXPECT_EQ(*InputService::BlockButtonInputs, 1);
    EXPECT_EQ(held->TargetPos(), std::nullopt) << "the first landing must not set it to work in the player's hand";
    game.factory->TryRemoveWorkerWithId(held->Id());
    EXPECT_EQ(*InputService::BlockButtonInputs, 0);

    // The model is reused for another worker while the finger is still down.
    WorkerInstanceBase& next = game.addWorker({4, 0});
    ASSERT_EQ(next.Model(), &model);
    model.OnDragUpdate(ray(6));
    EXPECT_FALSE(model.IsDragging());
    EXPECT_EQ(next.ModelWorldPosition(), (Vec3{4, 0, 0}));
}

// The camera looks down at an angle, so a finger on a worker's hat points at the ground behind the worker.
TEST_F(Drops, AreWhereTheFingerIsSeen) {
    const auto finger = [](Vec3 on) {
        const Vec3 direction = normalized(Vec3{0, -0.77f, 0.64f});
        return Ray{on - direction * 10, direction};
    };
    const struct {
        const char* what;
        Vec3 from, to;
        GridVector lands;
    } drags[] = {{"a tap on the hat", {2.2f, 1, 1}, {2.2f, 1, 1}, {2, 1}},
                 {"and a trembling one", {2, 1, 1}, {2.1f, 1, 1.1f}, {2, 1}},
                 {"from the hat to the ground", {2, 1, 1}, {4, 0, 0}, {4, 0}},
                 {"from the hat to where the middle of another one would be", {2, 1, 1}, {4, 0.45f, 1}, {4, 1}},
                 {"from the feet to the next cell", {2, 0, 1}, {3, 0, 1}, {3, 1}}};
    for (const auto& drag : drags) {
        SCOPED_TRACE(drag.what);
        MovableMarkerModelBase& model = *held->Model();
        model.OnTouchDown(finger(drag.from));
        model.OnDragUpdate(finger(drag.to));
        model.OnTouchUp(finger(drag.to));
        game.pass(0.4);
        EXPECT_EQ(held->Pos(), drag.lands);
        game.drag(*held, {{2, 1}});
    }
}

TEST_F(Drops, PromiseTheNextLevelOnlyAboveTheirPartner) {
    const auto& partner = game.addWorker({4, 0});
    const SceneObject& promise = *partner.Model()->MarkerUI()->RectTransform()->object().child("Next");
    game.hold(*held);
    for (const auto& [finger, isPromised] : {std::pair(GridVector{4, 0}, true), {{6, 0}, false}, {{4, 0}, true}}) {
        game.move(finger);
        game.pass(0.3);
        EXPECT_EQ(promise.active(), isPromised) << finger.ToString();
    }
    game.move({6, 0});
    game.release();
}

// While the player holds a worker over its merge partner, the king (Vize Dozid) may merge that partner with another
// worker. The held worker must then become visible again.
TEST_F(Drops, AreSeenAgainWhenTheirPartnerHasGone) {
    const int partner = game.addWorker({4, 0}).Id();
    const SceneObject& art = *held->Model()->object().child("Art");
    game.hold(*held);
    game.move({4, 0});
    EXPECT_FALSE(art.active()) << "the partner shows what a merge would give";
    game.factory->TryRemoveWorkerWithId(partner);
    game.move({4, 0});
    EXPECT_TRUE(art.active());
    game.release();
}

TEST_F(Drops, TilesShowWhereItCouldDig) {
    game.addObstacle({4, 2});
    game.addObstacle({3, 6}).CanBeTargeted = false;
    game.addWorker({4, 1}, 5);
    const SceneObject& tiles = *game.level->get<LevelKit>().PlacementHighlightContainer;
    game.hold(*held);
    game.move({3, 1});
    std::vector<GridVector> cells;
    for (const SceneObject* tile : tiles.children()) cells.push_back(ToGridVector(tile->position()));
    std::ranges::sort(cells);
    EXPECT_EQ(cells, (std::vector<GridVector>{
                         {0, 8}, {1, 2}, {1, 9}, {2, 1}, {2, 3}, {3, 2}, {4, 3}, {5, 1}, {5, 3}, {6, 2}}));
    game.release();
    EXPECT_TRUE(tiles.children().empty());
}

// Whenever the game is killed during a drag or a merge, no worker is lost, and no two workers share a cell.
TEST_F(Drops, AreSafeAtAnyMoment) {
    for (int moment = 0; moment < 12; ++moment) {
        SCOPED_TRACE(moment);
        game.workforce->WorkerDataList.clear();
        game.load();
        WorkerInstanceBase& dropped = game.addWorker({2, 1});
        game.addWorker({4, 1}, 3);
        game.addWorker({5, 1});
        int now = 0;
        const auto goOn = [&] { return now++ < moment; };
        game.hold(dropped);
        if (goOn()) game.move({3, 1});
        if (goOn()) game.move({4, 1});
        if (goOn()) game.move({5, 1});
        if (goOn()) dropped.Model()->OnTouchUp({{5, 10, 1}, {0, -1, 0}});
        while (goOn()) game.game.frame(0.03);

        game.load();
        int worth = 0;
        for (int i = 0; i < game.factory->TotalActiveWorkers(); ++i) {
            const WorkerInstanceBase& worker = (*game.factory)[i];
            worth += 1 << worker.LevelIndex();
            EXPECT_EQ(game.at(worker.Pos()), &worker);
        }
        EXPECT_EQ(worth, 10);
    }
}
