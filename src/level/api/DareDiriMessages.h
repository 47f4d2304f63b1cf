#pragma once
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "engine/base/callback.h"
#include "engine/math/math.h"

class DareDiriInstance;

struct GiveDareDiriEvent {
    int Level = 0;
    RewardBoxTypes BoxType = RewardBoxTypes::None;
    GridVector SpawnPos;
};
struct DareDiriSpawnedEvent {};  // on the grid: out of its box, or without one
struct DareDiriCountChangedEvent {};

// What the player does with dare diris, and what they do then.

struct DareDiriPickedUpByPlayerEvent {
    int DareDiriID = 0;
};
struct DareDiriReleasedFromPlayerTouchEvent {
    int DareDiriId = 0;
    bool WillBeMerged = false;
};

// The player lets one go. Who knows a better cell for it than the desired one calls the function.
struct DareDiriMovementPreprocessorEvent {
    int DareDiriId = 0;
    GridVector DesiredPosition;
    Callback<GridVector> PositionOverWriterFunc;
};
struct DareDiriMovedFromUserInputEvent {
    int Id = 0;
    Vec3 CurrentPosition;
    GridVector UserInputGridPos;          // under the finger
    GridVector FinalPos;                  // where it stands from now on, or goes off
    bool Spawned = false;                 // it has just come, and nobody moved it
    DareDiriInstance* Partner = nullptr;  // stands there, and they merge
};

struct DareDirisMergedEvent {
    int AbsorbedDareDiriId = 0, UpgradedDareDiriId = 0;
};
struct MergeDareDirisAnalyticEvent {
    const DareDiriInstance* Subject = nullptr;  // the dropped one
    const DareDiriInstance* Target = nullptr;
};

struct DareDiriHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriStopHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
};
struct DareDiriExplosionTargetSet {  // it was dropped on this obstacle
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriExplodedOnTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
