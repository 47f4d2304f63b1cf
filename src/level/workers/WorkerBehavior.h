#pragma once
#include "engine/base/scope.h"

class ITargetInfoProvider;
class WorkerFactoryBase;
class WorkerInstanceBase;

// Chooses which obstacles workers dig at. May also move the workers there.
class WorkerBehavior : public LivingObject {
public:
    virtual void RefreshTargets(WorkerFactoryBase& workerFactory) = 0;
    virtual void RefreshTarget(WorkerInstanceBase& worker) = 0;
};

// Workers stay where the player has put them, and dig at a neighbouring obstacle.
class ManualWorkerBehavior : public WorkerBehavior {
public:
    ~ManualWorkerBehavior() override { end(); }
    void RefreshTargets(WorkerFactoryBase& workerFactory) override;
    void RefreshTarget(WorkerInstanceBase& worker) override;

private:
    Inject<ITargetInfoProvider> _targetInfoProvider;
};
