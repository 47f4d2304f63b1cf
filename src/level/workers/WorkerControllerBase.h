#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerBehavior.h"

class ITargetInfoProvider;
class ITimeService;
class WorkerMergeResolutionHandler;

// Runs the ordinary workers, or the pet: lets them dig and fall asleep, and puts them where the player drops them.
class WorkerControllerBase : public LivingObject {
public:
    explicit WorkerControllerBase(WorkerFactoryBase& workerFactory);

    std::unique_ptr<WorkerBehavior> CurrentWorkerBehaviour;
    void SetAutomated(bool automated);  // true: the workers choose their work by themselves
    void AutoMergeWorkers();            // Merges workers until there is nothing left to merge.

private:
    Task<> OnWorkerMovedFromUserInput(WorkerMovedFromUserInputEvent moved);
    void UpdateWorkers();
    void RetargetWorkersAt(const std::vector<GridVector>& destroyed);
    bool TryMergeAny();
    void Land(WorkerInstanceBase& worker, const WorkerMovedFromUserInputEvent& moved);

    WorkerFactoryBase& _workerFactory;
    Inject<ITargetInfoProvider> _targetInfoProvider;
    Inject<Scope> _scope;
    Inject<ITimeService> _timeService;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    bool _stopWorkerUpdating = false;  // whether the level is over
};
