#pragma once
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// Level objects do not know which abilities and events can modify them. They publish a request, and any system that
// wants to modify them answers it.

struct RequestObstacleBonusDamageEvent {
    GridVector IdPos;
    double DirectDps = 0, SplashDps = 0;
};
struct RequestedObstacleBonusDamageEvent {  // the damage of all answers is summed
    GridVector IdPos;
    double Damage = 0;  // per second
};

// Abilities tag obstacles with flags. A flag that was added twice has to be removed twice.
struct RequestAddObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};
struct RequestRemoveObstacleFlag {
    GridVector IdPos;
    std::string Flag;
};

// These messages request the models that make up an object's visuals. The Base model with the highest priority is
// shown, together with all Additive models of higher priority.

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
struct RequestLevelObjectVisualsEvent {  // Requests the visuals of currency, a chest or a treat box on the ground.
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

// Asks what to do when the player taps an object on the ground.
struct RequestLevelObjectInteractionEvent {
    int Id = 0;
    GridVector IdPos;
    Vec3 WorldPosition;
};
struct RequestedLevelObjectInteractionEvent {  // The answer with the highest priority wins.
    int Priority = 0;
    Callback<> Callback;
};
struct ObstacleTappedEvent {
    GridVector IdPos;
    Vec3 Position;
};
