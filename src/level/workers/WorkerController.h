#pragma once
#include "level/workers/WorkerControllerBase.h"

class IGridStateInfoProvider;
class PetWumbleFactory;
class WorkerFactory;

// Controls the ordinary workers. Spawns bought and free workers, and an extra one if the crew is full and no two
// workers can merge.
class WorkerController : public WorkerControllerBase {
public:
    WorkerController();
    ~WorkerController() override { end(); }

private:
    void PurchaseWorker(const PurchaseWorkerEvent& purchase);
    void GiveFreeWorker(const GiveFreeWorkerEvent& gift);
    void PlaceStoredWorkers();
    Task<> PlaceThoseWhoFit();
    void GiveWorkerWhenStuck();

    bool _isLevelLoaded = false;
    Task<> _placing;
    Inject<IGridStateInfoProvider> _grid;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<WorkerFactory> _workers;
};
