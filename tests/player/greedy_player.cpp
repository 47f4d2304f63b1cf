#include "player/greedy_player.h"

#include <algorithm>

#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkPanelIds.h"

GreedyPlayer::GreedyPlayer(Driver& game) : _game(game) { game.frameSeconds = 0.1; }

const WorkerFactory& GreedyPlayer::workers() const { return _game.service<WorkerFactory>(); }
const ObstacleFactory& GreedyPlayer::obstacles() const { return _game.service<ObstacleFactory>(); }
const IncomeGeneratorFactory& GreedyPlayer::buildings() const { return _game.service<IncomeGeneratorFactory>(); }

Deed GreedyPlayer::act() {
    if (tapBuilding(true)) return Deed::Activate;
    if (merge()) return Deed::Merge;
    if (hire()) return Deed::Hire;
    if (sendToWork()) return Deed::Dig;
    if (tapBuilding(false)) return Deed::Collect;
    _game.frame();
    return Deed::None;
}

void GreedyPlayer::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.time());
}

bool GreedyPlayer::canHire() const { return _game.canTap(TollmarkPanelIds::HUD, "Hire/Button"); }

bool GreedyPlayer::hire() {
    if (!canHire() || !InputService::CanTap()) return false;  // buttons rest for some frames after a drag
    const int before = workers().CurrentWorkforceData()->TotalWorkersSpawned;
    _game.tap(TollmarkPanelIds::HUD, "Hire/Button");
    expect(workers().CurrentWorkforceData()->TotalWorkersSpawned > before, "Hired");
    return true;
}

bool GreedyPlayer::tapBuilding(bool isNew) {
    const auto wanted = isNew ? IncomeGeneratorStates::Available : IncomeGeneratorStates::ManualCollectable;
    for (int i = 0; i < buildings().TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& building = buildings()[i];
        if (building.GeneratorState() != wanted) continue;
        _game.tapInWorld(building.Model()->object().position() + Vec3{0, 0.6f, 0});
        expect(building.GeneratorState() != wanted, isNew ? "Activated" : "Collected");
        return true;
    }
    return false;
}

// Those who dig go on with it, so an idle one is taken to them.
bool GreedyPlayer::merge() {
    const int before = workers().TotalActiveWorkers();
    for (int i = 0; i < before; ++i) {
        for (int j = 0; j < i; ++j) {
            if (!_game.service<WorkerMergeResolutionHandler>().CanMergeWorkers(workers()[i], workers()[j])) continue;
            const bool isIdle = !workers()[i].TargetPos();
            _game.drag(workers()[isIdle ? i : j].Pos(), workers()[isIdle ? j : i].Pos());
            expect(workers().TotalActiveWorkers() == before - 1, "Merged");
            return true;
        }
    }
    return false;
}

std::vector<WorkPosition> GreedyPlayer::placesToDig() const {
    const auto& grid = _game.service<LevelGridState>();
    auto places = obstacles().GetAllAvailableWorkPositions();
    std::erase_if(places, [&](const WorkPosition& place) {
        return place.WorkPos.z > grid.MaxOccupiedZ() || !grid.CheckSpawnPosition(place.WorkPos) ||
               !obstacles().IsViableTargetAt(place.ObstaclePos);
    });
    return places;
}

// The strongest that has nothing to do gets the easiest place or, if none is free, that of somebody weaker.
bool GreedyPlayer::sendToWork() {
    const WorkerInstanceBase *idle = nullptr, *weakest = nullptr;
    for (int i = 0; i < workers().TotalActiveWorkers(); ++i) {
        const WorkerInstanceBase& worker = workers()[i];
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
    _game.drag(idle->Pos(), to);
    expect(bool(idle->TargetPos()), "Sent to dig");
    return true;
}
