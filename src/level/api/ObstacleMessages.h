#pragma once
#include <optional>
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "level/api/ObstacleGridObject.h"

class ObstacleInstance;

struct ObstacleDamagedEvent {
    GridVector idPos;
    const ObstacleGridObject* instance = nullptr;
    double HealthStart = 0, HealthEnd = 0, MaxHealth = 0;
    int LevelIndex = 0;
};

// Sent when an obstacle breaks. If the obstacle covers a gate, the gate calls OnDestroyObstacle when it opens, to free
// the obstacle's cells.
struct ObstacleCompleteEvent {
    GridVector idPos;
    Callback<> OnDestroyObstacle;
    bool PlayTransition = false;  // whether the player sees the obstacle break
    bool IsLoad = false;          // true if the obstacle was already broken in the save
};
// Sent right after ObstacleCompleteEvent.
struct ObstacleDestroyedEvent {
    GridVector idPos;
    const ObstacleGridObject* instance = nullptr;
    std::vector<GridVector> occupyingPositions;
    bool PlayTransition = false;  // whether the player sees the obstacle break
    bool IsLoad = false;          // true if the obstacle was already broken in the save
    bool IsFinalGate = false;

    ObstacleKinds Kind() const { return instance ? instance->Kind() : ObstacleKinds::Obstacle; }
    // Returns whether the obstacle covered a gate or a building.
    bool IsAStructure() const { return instance && instance->IsAStructure(); }
};
struct ObstacleRewardGivenEvent {};

// When the player returns, ObstacleController simulates the missed time in steps, and sends this at the start of each
// step. If something changes for a listener during the step, the listener moves `Until` back to that moment, so that a
// new step starts there.
struct OfflineWorkStepEvent {
    DateTime From;
    mutable DateTime Until;
};

// Sent for analytics, which fills in the fields that are left empty.
struct ObstacleModifiedAnalyticEvent {
    Ref<ObstacleInstance> ObstacleInstance;
    std::string ObstacleStatus, RewardType;
    std::optional<double> RewardAmount;
};

struct DebugObstacleValueChangedEvent {
    std::optional<bool> DisableMinTimersForObstacles, ForceMinTimersForObstacles;
};
