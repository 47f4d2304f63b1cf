#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerBehavior.h"

class ITargetInfoProvider;
class ITimeService;
class WorkerMergeResolutionHandler;

// Controls the ordinary workers or the pet: updates their targets and animations, and places them where the player
// drops them.
class WorkerControllerBase : public LivingObject {
public:
    explicit WorkerControllerBase(WorkerFactoryBase& workerFactory);

    std::unique_ptr<WorkerBehavior> CurrentWorkerBehaviour;
    void SetAutomated(bool automated);  // If true, workers move to targets of their own choice.
    void AutoMergeWorkers();            // Merges workers until no two can merge.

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
    bool _stopWorkerUpdating = false;  // true during the celebration at the end of a level
};
