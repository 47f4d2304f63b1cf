#include "level/workers/WorkerControllerBase.h"

#include <algorithm>
#include <utility>

#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/ObstacleMessages.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/AutomatedWorkerBehavior.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/api/CelebrationMessages.h"

WorkerControllerBase::WorkerControllerBase(WorkerFactoryBase& workerFactory) : _workerFactory(workerFactory) {
    SetAutomated(false);
    on(_timeService->OnUpdate, &WorkerControllerBase::UpdateWorkers);
    on(&WorkerControllerBase::OnWorkerMovedFromUserInput);
    on([this](const ObstacleDestroyedEvent& destroyed) { RetargetWorkersAt(destroyed.occupyingPositions); });
    on([this](const UpdateWorkerTargetEvent& idle) {
        if (idle.WorkerType != _workerFactory.WorkerType()) return;
        WorkerInstanceBase* worker = _workerFactory.TryGetWorkerWithId(idle.WorkerID);
        if (!worker) return;
        const auto target = worker->TargetPos();
        if (!target || !_targetInfoProvider->IsViableTargetAt(*target)) CurrentWorkerBehaviour->RefreshTarget(*worker);
    });
    on([this](const PlayEndLevelCelebrationEvent&) {
        _stopWorkerUpdating = true;
        for (int i = 0; i < _workerFactory.TotalActiveWorkers(); ++i) {
            _workerFactory[i].StandIdle();
            _workerFactory[i].OnCelebrate();
        }
    });
    on([this](const ReturnedFromCelebrationEvent&) {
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

// Returns whether the worker is still due to land on the cell. The player may have picked it up again or pushed it
// aside.
static bool stillLandsAt(const Ref<WorkerInstanceBase>& worker, GridVector cell) {
    return worker && worker->Pos() == cell && !(worker->Model() && worker->Model()->IsDragging());
}

Task<> WorkerControllerBase::OnWorkerMovedFromUserInput(WorkerMovedFromUserInputEvent moved) {
    if (moved.WorkerType != _workerFactory.WorkerType()) co_return;
    const Ref<WorkerInstanceBase> dropped = _workerFactory.TryGetWorkerWithId(moved.Id);
    if (!dropped) co_return;
    const Ref<WorkerInstanceBase> partner = moved.Partner;
    const std::optional<GridVector> work = partner ? partner->TargetPos() : std::nullopt;
    // Claim the cell now. Otherwise, a box could be placed there before the worker arrives.
    dropped->SetGridPosition(moved.FinalPos);
    if (partner && _mergeHandler->TryMergeWorkers(moved.Id, moved.WorkerType, partner->Id(), partner->WorkerType(),
                                                  !moved.Spawned)) {
        if (dropped) {  // The dropped worker is the pet: it takes over the target of the worker it merged with.
            dropped->SetPositionAndTarget(moved.FinalPos, work, false);
            publish(SaveGameEvent{.Source = "OnWorkerMovedFromUserInput"});
        } else if (work) {  // the dropped worker is gone, but the tutorial may be waiting for it to start work
            publish(StartWorkOnObstacleEvent{*work, moved.Id});
        }
        co_return;
    }
    Task<> move = dropped->MoveToPositionOverTime(moved.WorkerCurrentPosition, moved.FinalPos.ToVec3XZ());
    if (move.running()) co_await until([&] { return !move.running(); });
    if (stillLandsAt(dropped, moved.FinalPos)) Land(*dropped, moved);
}

void WorkerControllerBase::Land(WorkerInstanceBase& worker, const WorkerMovedFromUserInputEvent& moved) {
    if (!moved.Spawned) worker.TriggerAnimation(WorkerAnimationParameters::LAND);
    CurrentWorkerBehaviour->RefreshTarget(worker);
    worker.UpdateTargetPosEvent(true);
    publish(SaveGameEvent{.HasPlayed = !moved.Spawned, .Source = "OnWorkerMovedFromUserInput"});
}
