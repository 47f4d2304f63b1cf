#include "level/workers/WorkerBehavior.h"

#include "level/api/ITargetInfoProvider.h"
#include "level/workers/WorkerFactoryBase.h"

void ManualWorkerBehavior::RefreshTargets(WorkerFactoryBase& workerFactory) {
    for (int i = 0; i < workerFactory.TotalActiveWorkers(); ++i) RefreshTarget(workerFactory[i]);
}

void ManualWorkerBehavior::RefreshTarget(WorkerInstanceBase& worker) {
    worker.SetTargetPos(_targetInfoProvider->TryGetAdjacentTargetForPosition(worker.Pos(), worker.TargetDirection),
                        true);
}
