// Drags workers and bombs around at random, while popups open.
#include <gtest/gtest.h>

#include "core/util/Random.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "events/race_player.h"
#include "level/api/DareDiriMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/LevelGridShape.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "shop/api/NotEnoughMessages.h"
#include "support/driver.h"

namespace {
class Juggler {
public:
    Juggler(Driver& game, int seed) : _game(game), _random(uint32_t(seed)) {}

    void fillTheGround() {
        while (_grid.HasFreeSpawnSlots())
            _game.service<WorkerFactory>().CreateNewWorkerInstance(_nextLevel++ % 15, RewardBoxTypes::None, freeCell(),
                                                                   -1, true);
        for (int level = 0; _bombs.TotalActiveBombs() < 4; ++level)
            publish(GiveDareDiriEvent{.Level = level / 2, .BoxType = RewardBoxTypes::None, .SpawnPos = freeCell()});
        _game.wait(0.5);
    }

    void drag() {
        const auto all = everybody();
        MovableMarkerInstanceBase& held = *all[size_t(_random.NextInt(int(all.size())))];
        _game.note(format("take {} {} at {}", enumName(held.MarkerType()), held.Id(), held.Pos().ToString()));
        _taken = onScreen(held.Pos(), {0, 0.5f, 0});
        Pointer::current().press(_taken);
        _game.frame();
        if (!held.Model()->IsTouched()) return Pointer::current().release();  // another object is in the way
        const GridVector cell = carryAbout();
        const ObstacleInstance* sweet = sweetInReach(cell, held);
        Pointer::current().release();
        _game.wait(0.4);
        if (sweet && _obstacles.TryGetAtPosition(cell) == sweet) {
            const auto work = held.TargetObstaclePos();
            if (!work || _obstacles.TryGetAtPosition(*work) != sweet)
                _game.fail(format("He digs at {} and not at {}", work ? work->ToString() : "nothing", cell.ToString()));
            ++sweets;
        }
        _game.backToLevel();
        for (const MovableMarkerInstanceBase* each : everybody()) {
            if (!_grid.HasRoom(each->Pos(), each)) _game.fail("Somebody shares " + each->Pos().ToString());
        }
    }

    int sweets = 0;  // number of workers that were dropped on an obstacle within reach

private:
    GridVector freeCell() const { return *_grid.TryGetAvailableSpawnLocation({}, true); }
    Vec2 onScreen(GridVector cell, Vec3 aside) const {
        return _game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + aside + Vec3{0, 0.2f, 0});
    }
    std::vector<MovableMarkerInstanceBase*> everybody() const {
        std::vector<MovableMarkerInstanceBase*> all;
        for (WorkerInstanceBase* worker : _game.service<Crew>().Members()) {
            if (worker->IsActive()) all.push_back(worker);
        }
        for (int i = 0; i < _bombs.TotalActiveBombs(); ++i) all.push_back(&_bombs[i]);
        return all;
    }
    // Drags the held worker or bomb around until all steps are done or a popup opens. Returns the cell under the
    // finger.
    GridVector carryAbout() {
        GridVector cell;
        const int steps = _random.Range(1, 5), popup = _random.NextInt(4 * steps);
        for (int step = 0; step < steps; ++step) {
            cell = {_random.NextInt(LevelGridShape::Columns),
                    _random.Range(_grid.CurrentBasePositionZ(), _grid.MaxOccupiedZ() + 1)};
            const Vec3 aside{_random.Range(-0.4f, 0.4f), 0, _random.Range(-0.4f, 0.4f)};
            _game.note(format("over {}, {:.2f} {:.2f} aside", cell.ToString(), aside.x, aside.z));
            Pointer::current().move(onScreen(cell, aside));
            for (int frames = _random.NextInt(3); frames > 0; --frames) _game.frame();
            if (step == popup) break;
        }
        _game.frame();
        if (popup < steps) publish(UIShowNotEnoughGemsPopupEvent{});
        for (int frames = _random.NextInt(10); frames > 0; --frames) _game.frame();
        return cell;
    }

    // Returns the obstacle on this cell if `held` must start to dig it when dropped there. Returns null if that is not
    // certain, for example because the finger is still near its starting point, or because `held` would merge.
    const ObstacleInstance* sweetInReach(GridVector cell, const MovableMarkerInstanceBase& held) const {
        const float cellWidth = length(onScreen({1, 0}, {}) - onScreen({0, 0}, {}));
        const ObstacleInstance* sweet = _obstacles.TryGetAtPosition(cell);
        if (held.MarkerType() == MovableMarkerTypes::DareDiri || !sweet || !sweet->IsTargetable() ||
            length(Pointer::current().position() - _taken) < cellWidth ||
            _game.service<MovableMarkersResolutionHandler>().Drag().Partner)
            return nullptr;
        for (const GridVector part : sweet->OccupyingGridPositions()) {
            for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS) {
                if (_grid.IsClearPathBetweenGridPositions(held.Pos(), part + side) && _grid.HasRoom(part + side, &held))
                    return sweet;
            }
        }
        return nullptr;
    }

    Driver& _game;
    Random _random;
    Vec2 _taken;
    int _nextLevel = 0;
    LevelGridState& _grid = _game.service<LevelGridState>();
    const ObstacleFactory& _obstacles = _game.service<ObstacleFactory>();
    const DareDirisFactory& _bombs = _game.service<DareDirisFactory>();
};

void dragAbout(int seed, int drags) {
    ContentTexts content = oneLevel(
        R"("#EEEEE# 99", "#EEEEE#", ".......", "oo.oo.o", "o..oo..", ".o....o", "....o..", "o.o..oo", ".......",
           "..oo...", ".......", ".......", ".......", "....... 99")");
    content["settings/core/Unlocks.json"] = R"({"type": "SystemUnlockingSettings",
        "AllSystemLevelUnlocks": [{"SystemToUnlock": "JubbleBoneRace", "LevelToUnlock": 1}]})";
    Driver game({.content = content});
    bringPet(game);
    Juggler juggler(game, seed);
    for (int drag = 0; drag < drags; ++drag) {
        if (drag % 10 == 0) juggler.fillTheGround();
        juggler.drag();
    }
    EXPECT_GT(juggler.sweets, drags / 10);
}

class RandomDrags : public testing::TestWithParam<int> {};
}  // namespace

TEST(TheFinger, DropsNobodyOnAnotherAndSetsEachToTheSweetBelowIt) { dragAbout(4, 300); }

// Ten thousand drags in all.
TEST_P(RandomDrags, DropNobodyOnAnotherAndSetEachToTheSweetBelowIt) { dragAbout(GetParam(), 500); }
INSTANTIATE_TEST_SUITE_P(LongFinger, RandomDrags, testing::Range(10, 30));
