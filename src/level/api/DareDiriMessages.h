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
// Sent when a dare diri stands on the grid for the first time, whether it came in a box or not.
struct DareDiriSpawnedEvent {};
struct DareDiriCountChangedEvent {};

// Messages about what the player does with dare diris.

struct DareDiriPickedUpByPlayerEvent {
    int DareDiriID = 0;
};
struct DareDiriReleasedFromPlayerTouchEvent {
    int DareDiriId = 0;
    bool WillBeMerged = false;
};

// Sent when the player lets a dare diri go. A listener that knows a better cell for it than DesiredPosition passes that
// cell to the function.
struct DareDiriMovementPreprocessorEvent {
    int DareDiriId = 0;
    GridVector DesiredPosition;
    Callback<GridVector> PositionOverWriterFunc;
};
struct DareDiriMovedFromUserInputEvent {
    int Id = 0;
    Vec3 CurrentPosition;
    GridVector UserInputGridPos;          // the cell under the finger
    GridVector FinalPos;                  // the cell where it now stands or explodes
    bool Spawned = false;                 // true if the dare diri has just come, and nobody moved it
    DareDiriInstance* Partner = nullptr;  // the dare diri on that cell, with which it merges
};

struct DareDirisMergedEvent {
    int AbsorbedDareDiriId = 0, UpgradedDareDiriId = 0;
};
struct MergeDareDirisAnalyticEvent {
    const DareDiriInstance* Subject = nullptr;  // the dare diri that was dropped
    const DareDiriInstance* Target = nullptr;
};

struct DareDiriHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriStopHoveringOverApplicableTargetEvent {
    int DareDiriId = 0;
};
struct DareDiriExplosionTargetSet {  // Sent right before a dare diri explodes on an obstacle.
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriExplodedOnTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
