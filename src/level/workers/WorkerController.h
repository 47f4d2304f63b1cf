#pragma once
#include "level/workers/WorkerControllerBase.h"

class PetWumbleFactory;
class WorkerFactory;

// Runs the ordinary workers, and sees to it that the player can always go on merging.
class WorkerController : public WorkerControllerBase {
public:
    WorkerController();
    ~WorkerController() override { end(); }

private:
    void GiveWorkerWhenStuck();

    bool _isLevelLoaded = false;
    Inject<IGridStateInfoProvider> _grid;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<WorkerFactory> _workers;
};
