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

// An obstacle has broken. What stands under it takes its place, and calls back when the rest of the obstacle may go.
struct ObstacleCompleteEvent {
    GridVector idPos;
    Callback<> OnDestroyObstacle;
    bool PlayTransition = false;  // the player sees it break
    bool IsLoad = false;          // it was broken before
};
// Right after ObstacleCompleteEvent. IsAStructure tells whether the obstacle lay over a gate or a building.
struct ObstacleDestroyedEvent {
    GridVector idPos;
    const ObstacleGridObject* instance = nullptr;
    std::vector<GridVector> occupyingPositions;
    bool PlayTransition = false;  // it breaks before the player's eyes
    bool IsLoad = false;          // it broke long ago, and the level begins without it
    bool IsFinalGate = false;

    ObstacleKinds Kind() const { return instance ? instance->Kind() : ObstacleKinds::Obstacle; }
    bool IsAStructure() const { return instance && instance->IsAStructure(); }
};
struct ObstacleRewardGivenEvent {};

// Time that no frame saw is worked off in parts, and one of them begins. Whoever would have acted before this part does
// so now. Whoever needs a new part to begin at some moment moves Until back to that moment.
struct UnseenWorkEvent {
    DateTime From;
    mutable DateTime Until;
};

// For analytics, which adds what is left out.
struct ObstacleModifiedAnalyticEvent {
    Ref<ObstacleInstance> ObstacleInstance;
    std::string ObstacleStatus, RewardType;
    std::optional<double> RewardAmount;
};

struct DebugObstacleValueChangedEvent {
    std::optional<bool> DisableMinTimersForObstacles, ForceMinTimersForObstacles;
};
