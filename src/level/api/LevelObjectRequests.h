#pragma once
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// Things in the level do not know which abilities and events may change them. So they send a request, and whoever wants
// to change them answers.

struct RequestObstacleBonusDamageEvent {
    GridVector IdPos;
    double DirectDps = 0, SplashDps = 0;
};
struct RequestedObstacleBonusDamageEvent {  // the damage of all answers is added up
    GridVector IdPos;
    double Damage = 0;  // per second
};

// Abilities mark obstacles with flags. A flag that was added twice has to be removed twice.
struct RequestAddObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};
struct RequestRemoveObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};

// These messages ask which models show an object. The answers are sorted by priority, the highest first. Their models
// are shown up to and including the first one of type Base.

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
struct RequestLevelObjectVisualsEvent {  // Asks how currency, a chest or a treat box on the ground looks.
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

// Asks what a tap on something on the ground does.
struct RequestLevelObjectInteractionEvent {
    int Id = 0;
    GridVector IdPos;
    Vec3 WorldPosition;
};
struct RequestedLevelObjectInteractionEvent {  // The answer with the highest priority counts.
    int Priority = 0;
    Callback<> Callback;
};
struct ObstacleTappedEvent {
    GridVector IdPos;
    Vec3 Position;
};
