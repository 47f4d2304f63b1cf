#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/base/callback.h"

class WorkerInstanceBase;

// What happens to workers and the pet.

struct PurchaseWorkerEvent {
    double CostForPurchase = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    bool ForceSpawn = false;
    std::optional<int> SpawnLevel;  // without one, that of the launcher
};
struct CannotSpawnWorkerEvent {  // too expensive, or no room
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct GiveFreeWorkerEvent {
    int NewWorkerID = -1;  // the next free one
    int Level = 0;
    RewardBoxTypes BoxType = RewardBoxTypes::NormalBox;
    GridVector SpawnPos;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct WorkerWaitsForRoomEvent {};  // a given one, as the crew is full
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

// The player put a worker down, or a new one came.
struct WorkerMovedFromUserInputEvent {
    int Id = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    Vec3 WorkerCurrentPosition;
    GridVector UserInputGridPos;  // under the finger
    GridVector FinalPos;          // where it is to stand
    bool Spawned = false;
    WorkerInstanceBase* Partner = nullptr;  // stands there, and they merge
};
// Right before WorkerMovedFromUserInputEvent. Who knows a better cell than the desired one calls the function.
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
    int upgradedWorkerLevelIndex = 0;  // the new one
};
struct WorkerCountChangedEvent {};  // or their levels
struct MergeWorkersAnalyticEvent {
    const WorkerInstanceBase* Subject = nullptr;  // the dropped one
    WorkerTypes SubjectWorkerType = WorkerTypes::Normal;
    const WorkerInstanceBase* Target = nullptr;
    WorkerTypes TargetWorkerType = WorkerTypes::Normal;
};

struct UpdateWorkerTargetEvent {  // a worker that has nothing to dig at looks for work
    int WorkerID = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
};
struct StartWorkOnObstacleEvent {
    GridVector ObstaclePos;
    int WorkerId = 0;
};
// A worker turned to another obstacle, or its damage to the same one changed.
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

struct EggEvolutionStartedEvent {};  // a merge reaches a new kind of worker
