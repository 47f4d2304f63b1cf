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

// Sent when an obstacle has broken. A gate under it calls OnDestroyObstacle when it opens, to remove the rest of the
// obstacle.
struct ObstacleCompleteEvent {
    GridVector idPos;
    Callback<> OnDestroyObstacle;
    bool PlayTransition = false;  // whether the player sees the obstacle break
    bool IsLoad = false;          // true if the obstacle was already broken in the save
};
// Sent right after ObstacleCompleteEvent. IsAStructure tells whether the obstacle lay over a gate or a building.
struct ObstacleDestroyedEvent {
    GridVector idPos;
    const ObstacleGridObject* instance = nullptr;
    std::vector<GridVector> occupyingPositions;
    bool PlayTransition = false;  // whether the player sees the obstacle break
    bool IsLoad = false;          // true if the obstacle was already broken in the save
    bool IsFinalGate = false;

    ObstacleKinds Kind() const { return instance ? instance->Kind() : ObstacleKinds::Obstacle; }
    bool IsAStructure() const { return instance && instance->IsAStructure(); }
};
struct ObstacleRewardGivenEvent {};

// After the player was away, ObstacleController works off the missed time in steps, and sends this when a step begins.
// Listeners catch up with what they would have done by `From`. A listener for which something changes within the step
// moves `Until` back to that moment, so that a new step begins there.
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
