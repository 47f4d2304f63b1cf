#pragma once
#include <optional>

#include "core/shared/GridVector.h"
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

// A worker turned to another obstacle, or its damage to the same one changed.
struct WorkerTargetAssignmentChangedEvent {
    std::optional<GridVector> newObstaclePos, oldObstaclePos;
    std::optional<bool> userInput, canSplash;
};
struct ObstacleOnHitEvent {
    GridVector ObstaclePosId, WorkerPos;
};

struct EggEvolutionStartedEvent {};  // a merge reaches a new kind of worker
