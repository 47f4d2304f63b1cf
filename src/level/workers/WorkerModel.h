#pragma once
#include "level/workers/WorkerModelBase.h"

class WorkerFactory;

// The model of an ordinary worker, as opposed to the pet.
class WorkerModel : public WorkerModelBase {
public:
    WorkerTypes WorkerType() const override { return WorkerTypes::Normal; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::Worker; }
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::Worker; }

protected:
    WorkerFactoryBase& WorkerFactory() const override;

private:
    Inject<class WorkerFactory> _workerFactory;
};
