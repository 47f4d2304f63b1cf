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

// These messages tell what the player does with dare diris, the bombs that he drags to obstacles.

struct DareDiriPickedUpByPlayerEvent {
    int DareDiriID = 0;
};
struct DareDiriReleasedFromPlayerTouchEvent {
    int DareDiriId = 0;
    bool WillBeMerged = false;
};

// Sent when the player lets a dare diri go. To choose another cell than DesiredPosition, a listener passes that cell to
// PositionOverWriterFunc.
struct DareDiriMovementPreprocessorEvent {
    int DareDiriId = 0;
    GridVector DesiredPosition;
    Callback<GridVector> PositionOverWriterFunc;
};
struct DareDiriMovedFromUserInputEvent {
    int Id = 0;
    Vec3 CurrentPosition;
    GridVector UserInputGridPos;          // the cell under the finger
    GridVector FinalPos;                  // the cell where the dare diri now stands or explodes
    bool Spawned = false;                 // true if the dare diri is new, and the player has not moved it
    DareDiriInstance* Partner = nullptr;  // the dare diri with which this one merges, if any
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
