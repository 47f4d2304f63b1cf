#include <algorithm>

#include "core/save/PlayerCurrencies.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

namespace {
class AutoPlayerNode_PurchaseWorker : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        return _playerCurrencies->CanAfford(CurrencyTypes::Gold, _workers->GetNextWorkerCost()) &&
               _grid->TryGetAvailableSpawnLocation() && _actions->CanHire();
    }
    void Act() override { _actions->Hire(); }

private:
    double SecondsToRest() const override { return 1 / Game::current().timeScale; }

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<LevelGridState> _grid;
    Inject<WorkerFactory> _workers;
};

// Merges the first pair of workers that can merge. If only one of them is digging, the other walks to it.
class AutoPlayerNode_MergeWorkers : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const WorkerFactory& workers = *_workers;
        for (int i = 0; i < workers.TotalActiveWorkers(); ++i) {
            for (int j = i + 1; j < workers.TotalActiveWorkers(); ++j) {
                if (!_mergeHandler->CanMergeWorkers(workers[i], workers[j])) continue;
                const bool isFirstBusy = workers[i].TargetPos() && !workers[j].TargetPos();
                _a = &workers[isFirstBusy ? j : i];
                _b = &workers[isFirstBusy ? i : j];
                return true;
            }
        }
        return false;
    }
    void Act() override { _actions->Merge(*_a, *_b); }
    double SecondsOfFinger() const override { return Drag; }

private:
    double SecondsToRest() const override { return 0.33; }

    Inject<WorkerFactory> _workers;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Ref<WorkerInstanceBase> _a, _b;
};

class AutoPlayerNode_MergeWithPet : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        for (int i = 0; _pets->IsPetWumbleActive() && i < _workers->TotalActiveWorkers(); ++i) {
            _partner = &(*_workers)[i];
            if (_mergeHandler->CanMergeWorkers(*_partner, (*_pets)[0])) return true;
        }
        return false;
    }
    void Act() override { _actions->Merge(*_partner, (*_pets)[0]); }
    double SecondsOfFinger() const override { return Drag; }

private:
    Inject<PetWumbleFactory> _pets;
    Inject<WorkerFactory> _workers;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Ref<WorkerInstanceBase> _partner;
};

// Sends the highest-level idle worker to an obstacle that hides a building, or else to the one with the least health
// left. If all work positions are taken, it replaces a lower-level worker.
class AutoPlayerNode_MoveWumbleToObstacle : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        _worker = {};
        const WorkerInstanceBase* weakest = nullptr;
        for (WorkerInstanceBase* each : _crew->Members()) {
            if (!each->IsActive()) continue;
            if (!each->TargetPos()) {
                if (!_worker || each->LevelIndex() > _worker->LevelIndex()) _worker = each;
            } else if (!weakest || each->LevelIndex() < weakest->LevelIndex()) {
                weakest = each;
            }
        }
        if (!_worker) return false;
        if (const std::vector<WorkPosition> free = FreePlaces(); !free.empty()) {
            _place = std::ranges::min(free, {}, [this](const WorkPosition& each) {
                return std::pair(!HidesBuilding(each.ObstaclePos), each.HealthLeft);
            });
            return true;
        }
        if (!weakest || weakest->LevelIndex() >= _worker->LevelIndex()) return false;
        _place = {.ObstaclePos = *weakest->TargetPos(), .WorkPos = weakest->Pos()};
        return true;
    }
    void Act() override { _actions->Place(*_worker, _place.WorkPos, _place.ObstaclePos); }
    double SecondsOfFinger() const override { return Drag; }

private:
    double SecondsToRest() const override { return 0; }

    std::vector<WorkPosition> FreePlaces() const {
        std::vector<WorkPosition> places = _obstacles->GetAllAvailableWorkPositions();
        std::erase_if(places, [this](const WorkPosition& each) {
            return each.WorkPos.z > _grid->MaxOccupiedZ() || !_grid->CheckSpawnPosition(each.WorkPos) ||
                   !_obstacles->IsViableTargetAt(each.ObstaclePos);
        });
        return places;
    }

    bool HidesBuilding(GridVector cell) const {
        return _obstacles->TryGetAtPosition(cell)->ObstacleLevelData.Kind() == ObstacleKinds::IncomeGenerator;
    }

    Inject<Crew> _crew;
    Inject<LevelGridState> _grid;
    Inject<ObstacleFactory> _obstacles;
    Ref<WorkerInstanceBase> _worker;
    WorkPosition _place;
};
}  // namespace

CONTENT(AutoPlayerNode_PurchaseWorker)
CONTENT(AutoPlayerNode_MergeWorkers)
CONTENT(AutoPlayerNode_MergeWithPet)
CONTENT(AutoPlayerNode_MoveWumbleToObstacle)
