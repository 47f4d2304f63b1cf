#include "level/workers/WorkerController.h"

#include "level/api/LevelMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"

WorkerController::WorkerController() : WorkerControllerBase(*Inject<WorkerFactory>()) {
    on([this](const LevelLoadedEvent&) {
        _isLevelLoaded = true;
        GiveWorkerWhenStuck();
    });
    on([this](const WorkerCountChangedEvent&) { GiveWorkerWhenStuck(); });
}

// A full base in which no two workers could merge would be the end: one more comes that makes a pair.
void WorkerController::GiveWorkerWhenStuck() {
    if (!_isLevelLoaded || _grid->HasFreeSpawnSlots() || _workers->TotalActiveWorkers() == 0) return;
    const int petLevel = _petWumbleFactory->IsPetWumbleActive() ? _petWumbleFactory->CurrentSpawnerLevelIndex() : -1;
    if (_workers->HasAnyToMerge(petLevel)) return;
    publish(PurchaseWorkerEvent{.ForceSpawn = true, .SpawnLevel = _workers->GetLowestActiveWorkerLevelIndex()});
}
