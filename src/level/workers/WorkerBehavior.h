#pragma once
#include "engine/base/scope.h"

class ITargetInfoProvider;
class WorkerFactoryBase;
class WorkerInstanceBase;

// Decides what workers dig at, and whether they go there by themselves.
class WorkerBehavior : public LivingObject {
public:
    virtual void RefreshTargets(WorkerFactoryBase& workerFactory) = 0;
    virtual void RefreshTarget(WorkerInstanceBase& worker) = 0;
};

// Lets workers dig where the player has put them.
class ManualWorkerBehavior : public WorkerBehavior {
public:
    ~ManualWorkerBehavior() override { end(); }
    void RefreshTargets(WorkerFactoryBase& workerFactory) override;
    void RefreshTarget(WorkerInstanceBase& worker) override;

private:
    Inject<ITargetInfoProvider> _targetInfoProvider;
};
