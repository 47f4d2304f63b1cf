#include "player/greedy_player.h"

#include <algorithm>

#include "core/application/ServiceUtilities.h"
#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "hud/HUD.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkUIPanelService.h"

template <class T>
static T& inLevel() {
    return ServiceUtilities::GetServiceItem<T>();
}

GreedyPlayer::GreedyPlayer(StartedGame& game)
    : workers(inLevel<WorkerFactory>()),
      obstacles(inLevel<ObstacleFactory>()),
      buildings(inLevel<IncomeGeneratorFactory>()),
      _game(game),
      _hud(*game.root.get<TollmarkUIPanelService>().GetPanel<HUD>()),
      _grid(inLevel<LevelGridState>()),
      _merging(inLevel<WorkerMergeResolutionHandler>()),
      _view(*game.root.get<CameraController>().WorldCamera) {}

Deed GreedyPlayer::act() {
    if (tapBuilding(true)) return Deed::Activate;
    if (merge()) return Deed::Merge;
    if (hire()) return Deed::Hire;
    if (sendToWork()) return Deed::Dig;
    if (tapBuilding(false)) return Deed::Collect;
    frame();
    return Deed::None;
}

void GreedyPlayer::frame() {
    if (_game.game.time() >= quitAt) throw Quit();
    _game.game.frame(0.1);
}

void GreedyPlayer::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.game.time());
}

Vec2 GreedyPlayer::seenAt(GridVector cell, float height) const {
    return _view.toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
}

void GreedyPlayer::tap(Vec2 point) {
    Pointer::current().press(point);
    frame();
    Pointer::current().release();
    frame();
}

// Takes a worker by the hat, as that is seen also behind a building.
void GreedyPlayer::drag(GridVector from, GridVector to) {
    const Vec2 begin = seenAt(from, 1.1f), end = seenAt(to, 0.4f);
    Pointer::current().press(begin);
    frame();
    for (const float share : {0.5f, 1.f}) {
        Pointer::current().move(lerp(begin, end, share));
        frame();
    }
    Pointer::current().release();
    for (int i = 0; i < 3; ++i) frame();  // it lands
}

static Button& hireButton(HUD& hud) { return *hud.object().child("Hire/Button")->get<Button>(); }

bool GreedyPlayer::canHire() const { return hireButton(_hud).interactable(); }

bool GreedyPlayer::hire() {
    if (!canHire() || !InputService::CanTap()) return false;  // buttons rest for some frames after a drag
    const int before = workers.CurrentWorkforceData()->TotalWorkersSpawned;
    const Rectangle& button = *hireButton(_hud).object().rectangle();
    const Rect area = button.rect();
    tap(button.toScreen({area.x + area.width / 2, area.y + area.height / 2}));
    expect(workers.CurrentWorkforceData()->TotalWorkersSpawned > before, "Hired");
    return true;
}

bool GreedyPlayer::tapBuilding(bool isNew) {
    const auto wanted = isNew ? IncomeGeneratorStates::Available : IncomeGeneratorStates::ManualCollectable;
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& building = buildings[i];
        if (building.GeneratorState() != wanted) continue;
        tap(_view.toScreen(building.Model()->object().position() + Vec3{0, 0.6f, 0}));
        expect(building.GeneratorState() != wanted, isNew ? "Activated" : "Collected");
        return true;
    }
    return false;
}

// Those who dig go on with it, so an idle one is taken to them.
bool GreedyPlayer::merge() {
    const int before = workers.TotalActiveWorkers();
    for (int i = 0; i < before; ++i) {
        for (int j = 0; j < i; ++j) {
            if (!_merging.CanMergeWorkers(workers[i], workers[j])) continue;
            const bool isIdle = !workers[i].TargetPos();
            drag(workers[isIdle ? i : j].Pos(), workers[isIdle ? j : i].Pos());
            expect(workers.TotalActiveWorkers() == before - 1, "Merged");
            return true;
        }
    }
    return false;
}

std::vector<WorkPosition> GreedyPlayer::placesToDig() const {
    auto places = obstacles.GetAllAvailableWorkPositions();
    std::erase_if(places, [&](const WorkPosition& place) {
        return place.WorkPos.z > _grid.MaxOccupiedZ() || !_grid.CheckSpawnPosition(place.WorkPos) ||
               !obstacles.IsViableTargetAt(place.ObstaclePos);
    });
    return places;
}

// The strongest that has nothing to do gets the easiest place or, if none is free, that of somebody weaker.
bool GreedyPlayer::sendToWork() {
    const WorkerInstanceBase *idle = nullptr, *weakest = nullptr;
    for (int i = 0; i < workers.TotalActiveWorkers(); ++i) {
        const WorkerInstanceBase& worker = workers[i];
        if (worker.TargetPos()) {
            if (!weakest || worker.LevelIndex() < weakest->LevelIndex()) weakest = &worker;
        } else if (!idle || worker.LevelIndex() > idle->LevelIndex()) {
            idle = &worker;
        }
    }
    if (!idle) return false;
    const auto places = placesToDig();
    const auto easiest = std::ranges::min_element(places, {}, &WorkPosition::HealthLeft);
    GridVector to;
    if (easiest != places.end()) {
        to = easiest->WorkPos;
    } else if (weakest && weakest->LevelIndex() < idle->LevelIndex()) {
        to = weakest->Pos();
    } else {
        return false;
    }
    drag(idle->Pos(), to);
    expect(bool(idle->TargetPos()), "Sent to dig");
    return true;
}
