#include "level/workers/WorkerControllerBase.h"

#include <algorithm>
#include <utility>

#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "level/api/ObstacleMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/AutomatedWorkerBehavior.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/api/CelebrationMessages.h"

WorkerControllerBase::WorkerControllerBase(WorkerFactoryBase& workerFactory) : _workerFactory(workerFactory) {
    SetAutomated(false);
    on(_timeService->OnUpdate, &WorkerControllerBase::UpdateWorkers);
    on(&WorkerControllerBase::PurchaseWorker);
    on(&WorkerControllerBase::GiveFreeWorker);
    on(&WorkerControllerBase::OnWorkerMovedFromUserInput);
    on([this](const ObstacleDestroyedEvent& destroyed) { RetargetWorkersAt(destroyed.occupyingPositions); });
    on([this](const UpdateWorkerTargetEvent& idle) {
        if (idle.WorkerType != _workerFactory.WorkerType()) return;
        WorkerInstanceBase* worker = _workerFactory.TryGetWorkerWithId(idle.WorkerID);
        if (worker && !worker->TargetPos()) CurrentWorkerBehaviour->RefreshTarget(*worker);
    });
    on([this](const WorkersMergedEvent&) { _mayPlaceStoredWorkers = true; });
    on([this](const PlayEndLevelCelebrationEvent&) {
        _stopWorkerUpdating = true;
        for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
            _workerFactory[i].StandIdle();
            _workerFactory[i].OnCelebrate();
        }
    });
    on([this](const CelebrationWasRehearsalEvent&) {
        _stopWorkerUpdating = false;
        for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
            _workerFactory[i].ResetCelebration();
            _workerFactory[i].UpdateWorkAnim();
        }
    });
}

void WorkerControllerBase::SetAutomated(bool automated) {
    const Scope::Injecting here(*_scope);
    if (automated)
        CurrentWorkerBehaviour = std::make_unique<AutomatedWorkerBehavior>();
    else
        CurrentWorkerBehaviour = std::make_unique<ManualWorkerBehavior>();
}

void WorkerControllerBase::UpdateWorkers() {
    if (_stopWorkerUpdating) return;
    // Not in the merge itself, whose survivor may still be on its way to the cell that has become free.
    if (std::exchange(_mayPlaceStoredWorkers, false)) TrySpawnStoredWorkers();
    const int64_t now = _timeService->NowTicks();
    for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
        WorkerInstanceBase& worker = _workerFactory[i];
        if (!worker.TargetPos() || now - worker.LastWorkTimeTicks() >= _timeService->DeltaTicks())
            worker.SetLastWorkTimeTicks(now);
        if (!worker.TargetPos() && worker.StartIdleTimeTicks && now >= *worker.StartIdleTimeTicks)
            worker.SetFallAsleep(false);
        worker.UpdateWorkAnim();
    }
}

// The buyer has paid already.
void WorkerControllerBase::PurchaseWorker(const PurchaseWorkerEvent& purchase) {
    if (purchase.WorkerType != _workerFactory.WorkerType()) return;
    const auto cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation({}, purchase.ForceSpawn);
    const int level = purchase.SpawnLevel.value_or(_workerFactory.GetSpawnLevel());
    if (cell && _workerFactory.CreateNewWorkerInstance(level, RewardBoxTypes::NormalBox, *cell, -1, false)) return;
    if (purchase.CostForPurchase > 0)
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold,
                                   .Amount = purchase.CostForPurchase,
                                   .CollectionMethod = CollectionMethodTypes::None});
}

void WorkerControllerBase::GiveFreeWorker(const GiveFreeWorkerEvent& gift) {
    if (gift.WorkerType != _workerFactory.WorkerType()) return;
    std::optional<GridVector> cell = gift.SpawnPos;
    if (!_gridStateInfoProvider->CheckSpawnPosition(gift.SpawnPos))
        cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation();
    if (cell && _gridStateInfoProvider->HasFreeSpawnSlots()) {
        _workerFactory.CreateNewWorkerInstance(gift.Level, gift.BoxType, *cell, gift.NewWorkerID, true);
    } else {
        _workerFactory.CurrentWorkforceData()->StoredWorkerDataList.push_back({gift.Level});
        publish(SaveGameEvent());
    }
}

void WorkerControllerBase::TrySpawnStoredWorkers() {
    std::vector<StoredWorkerData>& stored = _workerFactory.CurrentWorkforceData()->StoredWorkerDataList;
    bool spawned = false;
    while (!stored.empty()) {
        const auto cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation();
        if (!cell) break;
        const int level = stored.front().LevelIndex;
        stored.erase(stored.begin());
        _workerFactory.CreateNewWorkerInstance(level, RewardBoxTypes::NormalBox, *cell, -1, true);
        spawned = true;
    }
    if (spawned) publish(SaveGameEvent());
}

void WorkerControllerBase::RetargetWorkersAt(const std::vector<GridVector>& destroyed) {
    for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
        WorkerInstanceBase& worker = _workerFactory[i];
        const auto target = worker.TargetPos();
        if (!target || std::ranges::find(destroyed, *target) == destroyed.end()) continue;
        worker.ResetTarget();
        CurrentWorkerBehaviour->RefreshTarget(worker);
    }
}

void WorkerControllerBase::AutoMergeWorkers() {
    while (TryMergeAny()) CurrentWorkerBehaviour->RefreshTargets(_workerFactory);
}

bool WorkerControllerBase::TryMergeAny() {
    const WorkerTypes type = _workerFactory.WorkerType();
    for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
        const WorkerInstanceBase& a = _workerFactory[i];
        for (int j = 0; j < _workerFactory.TotalActiveWorkers(); ++j) {
            const WorkerInstanceBase& b = _workerFactory[j];
            if (b.LevelIndex() != a.LevelIndex() || b.Id() == a.Id()) continue;
            if (_mergeHandler->TryMergeWorkers(a.Id(), type, b.Id(), type)) return true;
            break;
        }
    }
    return false;
}

// The player may take a worker again, or push it aside, before it has arrived; then that counts.
static bool stillLandsAt(const Ref<WorkerInstanceBase>& worker, GridVector cell) {
    return worker && worker->Pos() == cell && !(worker->Model() && worker->Model()->IsDragging());
}

Task<> WorkerControllerBase::OnWorkerMovedFromUserInput(WorkerMovedFromUserInputEvent moved) {
    if (moved.WorkerType != _workerFactory.WorkerType()) co_return;
    const Ref<WorkerInstanceBase> dropped = _workerFactory.TryGetWorkerWithId(moved.Id);
    if (!dropped) co_return;
    const Ref<WorkerInstanceBase> other = _mergeHandler->TryGetWorkerAtPos(moved.FinalPos, dropped.get());
    const std::optional<GridVector> work = other ? other->TargetPos() : std::nullopt;
    // At once: when a merge makes room, whoever waits for it must not be put where the merged one will stand.
    const GridVector before = dropped->Pos();
    dropped->SetGridPosition(moved.FinalPos);
    if (!other) {
        Task<> move = dropped->MoveToPositionOverTime(moved.WorkerCurrentPosition, moved.FinalPos.ToVec3XZ());
        if (move.running()) co_await until([&] { return !move.running(); });
    } else if (_mergeHandler->TryMergeWorkers(moved.Id, moved.WorkerType, other->Id(), other->WorkerType())) {
        if (dropped) {  // the pet, which takes over from the one that it has absorbed
            dropped->SetPositionAndTarget(moved.FinalPos, work, false);
            publish(SaveGameEvent{.Source = "OnWorkerMovedFromUserInput"});
            co_return;
        }
        // Whoever waits for the dropped one to begin may take it for done.
        if (work) publish(StartWorkOnObstacleEvent{*work, moved.Id});
        co_return;
    } else {
        co_await Exchange(dropped, other, before, moved);
    }
    if (stillLandsAt(dropped, moved.FinalPos)) Land(*dropped, moved);
}

Task<> WorkerControllerBase::Exchange(Ref<WorkerInstanceBase> dropped, Ref<WorkerInstanceBase> other, GridVector before,
                                      WorkerMovedFromUserInputEvent moved) {
    other->ResetTarget();
    other->SetGridPosition(before);
    Task<> there = dropped->MoveToPositionOverTime(moved.UserInputGridPos.ToVec3XZ(), moved.FinalPos.ToVec3XZ());
    Task<> back = other->MoveToPositionOverTime(before);
    if (there.running() || back.running()) co_await until([&] { return !there.running() && !back.running(); });
    if (!stillLandsAt(other, before)) co_return;
    CurrentWorkerBehaviour->RefreshTarget(*other);
    other->SetModelPosition(before);
}

void WorkerControllerBase::Land(WorkerInstanceBase& worker, const WorkerMovedFromUserInputEvent& moved) {
    if (!moved.Spawned) worker.TriggerAnimation(WorkerAnimationParameters::LAND);
    CurrentWorkerBehaviour->RefreshTarget(worker);
    worker.UpdateTargetPosEvent(true);
    publish(SaveGameEvent{.Source = "OnWorkerMovedFromUserInput"});
}
