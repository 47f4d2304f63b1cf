#include "level/workers/WorkerController.h"

#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "level/api/LevelMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/StatMessages.h"

WorkerController::WorkerController() : WorkerControllerBase(*Inject<WorkerFactory>()) {
    on([this](const LevelLoadedEvent&) {
        _isLevelLoaded = true;
        GiveWorkerWhenStuck();
        PlaceStoredWorkers();
    });
    on([this](const WorkerCountChangedEvent&) {
        GiveWorkerWhenStuck();
        PlaceStoredWorkers();
    });
    on([this](const StatsUpdatedEvent&) { PlaceStoredWorkers(); });
    on([this](const CardsUpdatedEvent&) { PlaceStoredWorkers(); });
    on(&WorkerController::PurchaseWorker);
    on(&WorkerController::GiveFreeWorker);
}

// The player has already paid. If no worker can be created, the gold is refunded.
void WorkerController::PurchaseWorker(const PurchaseWorkerEvent& purchase) {
    if (purchase.WorkerType != WorkerTypes::Normal) return;
    const auto cell = _grid->TryGetAvailableSpawnLocation({}, purchase.ForceSpawn);
    const int level = purchase.SpawnLevel.value_or(_workers->GetSpawnLevel());
    if (cell && _workers->CreateNewWorkerInstance(level, RewardBoxTypes::NormalBox, *cell, -1, false)) return;
    if (purchase.CostForPurchase > 0)
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold,
                                   .Amount = purchase.CostForPurchase,
                                   .CollectionMethod = CollectionMethodTypes::None});
}

// A worker needs a free cell and, if it comes in a box, room in the crew. Otherwise, it is stored until there is room.
void WorkerController::GiveFreeWorker(const GiveFreeWorkerEvent& gift) {
    if (gift.WorkerType != WorkerTypes::Normal) return;
    const bool comesAtOnce = gift.BoxType == RewardBoxTypes::None;
    std::optional<GridVector> cell = gift.SpawnPos;
    if (!_grid->CheckSpawnPosition(gift.SpawnPos)) cell = _grid->TryGetAvailableSpawnLocation({}, comesAtOnce);
    if (cell && (comesAtOnce || _grid->HasFreeSpawnSlots())) {
        _workers->CreateNewWorkerInstance(gift.Level, gift.BoxType, *cell, gift.NewWorkerID, true);
    } else {
        _workers->CurrentWorkforceData()->StoredWorkerDataList.push_back({gift.Level});
        publish(WorkerWaitsForRoomEvent());
        publish(SaveGameEvent());
    }
}

// Call this whenever there may be room for stored workers, for example after a merge.
void WorkerController::PlaceStoredWorkers() {
    if (!_isLevelLoaded || _placing.running() || _workers->CurrentWorkforceData()->StoredWorkerDataList.empty()) return;
    _placing = PlaceThoseWhoFit();
}

// Waits a frame first, so that a merge in progress can finish.
Task<> WorkerController::PlaceThoseWhoFit() {
    co_await nextFrame();
    std::vector<StoredWorkerData>& stored = _workers->CurrentWorkforceData()->StoredWorkerDataList;
    bool hasPlaced = false;
    while (!stored.empty()) {
        const auto cell = _grid->TryGetAvailableSpawnLocation();
        if (!cell) break;
        const int level = stored.front().LevelIndex;
        stored.erase(stored.begin());
        _workers->CreateNewWorkerInstance(level, RewardBoxTypes::NormalBox, *cell, -1, true);
        hasPlaced = true;
    }
    if (hasPlaced) publish(SaveGameEvent());
}

// If the crew is full and no workers can be merged, the player is stuck. Spawns an extra worker at the level of the
// weakest one, so that those two can merge.
void WorkerController::GiveWorkerWhenStuck() {
    if (!_isLevelLoaded || _grid->HasFreeSpawnSlots() || _workers->TotalActiveWorkers() == 0) return;
    const int petLevel = _petWumbleFactory->IsPetWumbleActive() ? _petWumbleFactory->CurrentSpawnerLevelIndex() : -1;
    if (_workers->HasAnyToMerge(petLevel)) return;
    publish(PurchaseWorkerEvent{.ForceSpawn = true, .SpawnLevel = _workers->GetLowestActiveWorkerLevelIndex()});
}
