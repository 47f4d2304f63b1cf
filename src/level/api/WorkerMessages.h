#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/base/callback.h"

class WorkerInstanceBase;

// Messages about workers and the pet.

struct PurchaseWorkerEvent {
    double CostForPurchase = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    bool ForceSpawn = false;
    std::optional<int> SpawnLevel;  // if empty, the worker gets the level that bought workers have now
};
struct CannotSpawnWorkerEvent {  // Sent when the player tries to hire a worker, but lacks gold or room.
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct GiveFreeWorkerEvent {
    int NewWorkerID = -1;  // -1: the next free id
    int Level = 0;
    RewardBoxTypes BoxType = RewardBoxTypes::NormalBox;
    GridVector SpawnPos;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct WorkerWaitsForRoomEvent {};  // Sent when a worker that was given has to wait for room.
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

// Sent when the player has put a worker down, and when a new worker comes.
struct WorkerMovedFromUserInputEvent {
    int Id = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    Vec3 WorkerCurrentPosition;
    GridVector UserInputGridPos;  // the cell under the finger
    GridVector FinalPos;          // the cell on which the worker is to stand
    bool Spawned = false;
    WorkerInstanceBase* Partner = nullptr;  // the worker with which this one merges, if any
};
// Sent right before WorkerMovedFromUserInputEvent. To choose another cell than DesiredPosition, a listener passes that
// cell to PositionOverWriterFunc.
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

struct UpdateWorkerTargetEvent {  // Lets a worker that has nothing to dig at look for work.
    int WorkerID = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct StartWorkOnObstacleEvent {
    GridVector ObstaclePos;
    int WorkerId = 0;
};
// Sent when a worker has turned to another obstacle, or its damage to the same obstacle has changed.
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

struct EggEvolutionStartedEvent {};  // Sent when a merge gives a new kind of worker, which hatches from an egg.
