#pragma once
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

struct GiveDareDiriEvent {
    int Level = 0;
    RewardBoxTypes BoxType = RewardBoxTypes::None;
    GridVector SpawnPos;
};

// What the player does with dare diris, and what they do then.

struct DareDiriPickedUpByPlayerEvent {
    int DareDiriID = 0;
};
struct DareDiriReleasedFromPlayerTouchEvent {
    int DareDiriId = 0;
    bool WillBeMerged = false;
};

struct DareDiriHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriStopHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
};
struct DareDiriExplosionTargetSet {  // dropped on it
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriExplodedOnTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
