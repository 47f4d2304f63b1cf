#pragma once
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// What stands in the level does not know everybody who may change it. It asks, and whoever has something to say
// answers.

struct RequestObstacleBonusDamageEvent {
    GridVector IdPos;
    double DirectDps = 0, SplashDps = 0;
};
struct RequestedObstacleBonusDamageEvent {  // all of them count
    GridVector IdPos;
    double Damage = 0;  // per second
};

// Abilities mark obstacles. A flag that was added twice has to be removed twice.
struct RequestAddObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};
struct RequestRemoveObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};

// How something looks. The answers are shown by falling priority, down to the first one that is a Base.
ENUM(DisplayType, Base, Additive)
struct RequestObstacleVisualsEvent {
    GridVector IdPos;
    Vec3 WorldPosition;
};
struct RequestedObstacleVisualsEvent {
    int Priority = 0;
    std::string VisualAddress;
    DisplayType Type = DisplayType::Base;
};
struct RequestLevelObjectVisualsEvent {  // of what lies on the ground
    int Id = 0;
    GridVector IdPos;
    Vec3 WorldPosition;
};
struct RequestedLevelObjectVisualsEvent {
    int Priority = 0;
    std::string VisualAddress;
    DisplayType Type = DisplayType::Base;
};
struct RefreshLevelObjectEvent {
    GridVector TargetPos;
};

// What a tap does.
struct RequestLevelObjectInteractionEvent {
    int Id = 0;
    GridVector IdPos;
    Vec3 WorldPosition;
};
struct RequestedLevelObjectInteractionEvent {  // the highest counts
    int Priority = 0;
    Callback<> Callback;
};
struct ObstacleTappedEvent {
    GridVector IdPos;
    Vec3 Position;
};
