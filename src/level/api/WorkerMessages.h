#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/base/callback.h"

class WorkerInstanceBase;

struct PurchaseWorkerEvent {
    double CostForPurchase = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    bool ForceSpawn = false;
    std::optional<int> SpawnLevel;  // if empty, the worker gets the current level of bought workers
};
struct CannotSpawnWorkerEvent {  // Sent when the player tries to hire a worker without enough gold or room.
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct GiveFreeWorkerEvent {
    int NewWorkerID = -1;  // -1: the next free id
    int Level = 0;
    RewardBoxTypes BoxType = RewardBoxTypes::NormalBox;
    GridVector SpawnPos;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct WorkerWaitsForRoomEvent {};  // Sent when there is no room yet for a worker that the player got for free.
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

// Sent when the player drops a worker, and when a new worker spawns.
struct WorkerMovedFromUserInputEvent {
    int Id = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    Vec3 WorkerCurrentPosition;
    GridVector UserInputGridPos;  // the cell under the finger
    GridVector FinalPos;          // the cell where the worker should land
    bool Spawned = false;
    WorkerInstanceBase* Partner = nullptr;  // the worker to merge with, or null
};
// Sent when the player drops a worker, right before WorkerMovedFromUserInputEvent. A listener can override
// DesiredPosition by passing another cell to PositionOverWriterFunc.
struct WorkerMovementPreprocessorEvent {
    int WorkerId = 0;
    GridVector DesiredPosition;
    Callback<GridVector> PositionOverWriterFunc;
};

struct WorkersMergedEvent {
    int absorbedWorkerId = 0;
    WorkerTypes absorbedWorkerType = WorkerTypes::Normal;
    int upgradedWorkerId = 0;
    WorkerTypes upgradedWorkerType = WorkerTypes::Normal;
    int upgradedWorkerLevelIndex = 0;  // the level after the merge
};
struct WorkerCountChangedEvent {};  // Sent when the number of workers or their levels have changed.
struct MergeWorkersAnalyticEvent {
    const WorkerInstanceBase* Subject = nullptr;  // the worker that was dropped
    WorkerTypes SubjectWorkerType = WorkerTypes::Normal;
    const WorkerInstanceBase* Target = nullptr;
    WorkerTypes TargetWorkerType = WorkerTypes::Normal;
};

struct UpdateWorkerTargetEvent {  // Makes a worker without a valid target look for one.
    int WorkerID = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct StartWorkOnObstacleEvent {
    GridVector ObstaclePos;
    int WorkerId = 0;
};
// Sent when a worker's target, or the worker's damage to it, may have changed.
struct WorkerTargetAssignmentChangedEvent {
    std::optional<GridVector> newObstaclePos, oldObstaclePos;
    std::optional<bool> userInput, canSplash;
};
struct ObstacleOnHitEvent {
    GridVector ObstaclePosId, WorkerPos;
};

struct DebugWorkerValueChangedEvent {
    std::optional<bool> ForceMaxDamage;
};

struct EggEvolutionStartedEvent {};  // Sent when a worker levels up into a new kind, which hatches from an egg.
