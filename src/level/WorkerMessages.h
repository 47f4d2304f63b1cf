#pragma once
#include "core/shared/LevelObjectTypes.h"

// What happens to workers and the pet.

struct PurchaseWorkerEvent {
    double CostForPurchase = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    bool ForceSpawn = false;
    int SpawnLevel = 0;
};
struct CannotSpawnWorkerEvent {  // too expensive, or no room
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct WorkerSpawnedEvent {
    WorkerTypes WorkerType = WorkerTypes::Normal;
    int WorkerLevel = 0;
    bool Despawning = false;
};

struct WorkerPickedUpByPlayerEvent {
    int WorkerId = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct WorkerReleasedFromPlayerTouchEvent {
    int WorkerId = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    bool WillBeMerged = false;
};

struct EggEvolutionStartedEvent {};  // a merge reaches a new kind of worker
