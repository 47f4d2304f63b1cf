#include "core/save/PlayerCurrencies.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "level/grid/LevelGrid.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

namespace {
class AutoPlayerNode_PurchaseWorker : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        return _playerCurrencies->CanAfford(CurrencyTypes::Gold, _workers->GetNextWorkerCost()) &&
               _grid->TryGetAvailableSpawnLocation() && _hands->CanHire();
    }
    void Act() override { _hands->Hire(); }

private:
    double SecondsToRest() const override { return 1 / Game::current().timeScale; }

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<LevelGridState> _grid;
    Inject<WorkerFactory> _workers;
};

// The first pair, in the order in which the workers came.
class AutoPlayerNode_MergeWorkers : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const WorkerFactory& workers = *_workers;
        for (int i = 0; i < workers.TotalActiveWorkers(); ++i) {
            for (int j = i + 1; j < workers.TotalActiveWorkers(); ++j) {
                if (!_mergeHandler->CanMergeWorkers(workers[i], workers[j])) continue;
                _a = &workers[i];
                _b = &workers[j];
                return true;
            }
        }
        return false;
    }
    void Act() override { _hands->Merge(*_a, *_b); }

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
    void Act() override { _hands->Merge(*_partner, (*_pets)[0]); }

private:
    Inject<PetWumbleFactory> _pets;
    Inject<WorkerFactory> _workers;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Ref<WorkerInstanceBase> _partner;
};

// Sends the strongest idle worker to the first obstacle that it can reach; those that hide a building come first.
class AutoPlayerNode_MoveWumbleToObstacle : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        _worker = {};
        for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
            WorkerInstanceBase& each = (*_workers)[i];
            if (!each.TargetPos() && (!_worker || each.LevelIndex() > _worker->LevelIndex())) _worker = &each;
        }
        return _worker && (ChooseObstacle(true) || ChooseObstacle(false));
    }
    void Act() override { _hands->Place(*_worker, _workerPlacement, _obstacle); }

private:
    double SecondsToRest() const override { return 0; }

    bool ChooseObstacle(bool overBuilding) {
        for (const ObstacleInstance* obstacle : _obstacles->RemainingObstaclesByList()) {
            const bool hidesBuilding = dynamic_cast<const IncomeGeneratorGridObject*>(&obstacle->ObstacleLevelData);
            if (hidesBuilding != overBuilding || !_obstacles->IsViableTargetAt(obstacle->IdPos())) continue;
            for (const GridVector cell : obstacle->OccupyingGridPositions()) {
                for (const GridVector side : LevelGrid::ADJACENT_SEARCH_DIRECTIONS) {
                    if (!CanGoTo(cell + side)) continue;
                    _workerPlacement = cell + side;
                    _obstacle = cell;
                    return true;
                }
            }
        }
        return false;
    }

    bool CanGoTo(GridVector cell) const {
        return _grid->IsGridPositionEmpty(cell) && !_grid->PositionOccupied(cell, _worker->Id(), false) &&
               _worker->IsClearPathToGridPosition(cell);
    }

    Inject<LevelGridState> _grid;
    Inject<ObstacleFactory> _obstacles;
    Inject<WorkerFactory> _workers;
    Ref<WorkerInstanceBase> _worker;
    GridVector _workerPlacement, _obstacle;
};
}  // namespace

CONTENT(AutoPlayerNode_PurchaseWorker)
CONTENT(AutoPlayerNode_MergeWorkers)
CONTENT(AutoPlayerNode_MergeWithPet)
CONTENT(AutoPlayerNode_MoveWumbleToObstacle)
