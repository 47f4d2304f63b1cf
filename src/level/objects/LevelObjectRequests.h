#pragma once
#include <string>

#include "core/shared/GridVector.h"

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
