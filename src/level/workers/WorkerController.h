#pragma once
#include "level/workers/WorkerControllerBase.h"

class IGridStateInfoProvider;
class PetWumbleFactory;
class WorkerFactory;

// Runs the ordinary workers: brings in those that are bought or given, and sees to it that the player can always go on
// merging.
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
