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
// Sent when a new dare diri (bomb) enters play: when it is released from its box, or spawned without one.
struct DareDiriSpawnedEvent {};
struct DareDiriCountChangedEvent {};

// Messages about dare diris, the bombs that the player drags onto obstacles.

struct DareDiriPickedUpByPlayerEvent {
    int DareDiriID = 0;
};
struct DareDiriReleasedFromPlayerTouchEvent {
    int DareDiriId = 0;
    bool WillBeMerged = false;
};

// Sent when the player drops a dare diri. A listener can override DesiredPosition by passing another cell to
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
    GridVector FinalPos;                  // the cell where the dare diri lands or explodes
    bool Spawned = false;                 // true if the dare diri has just spawned, and was not dragged
    DareDiriInstance* Partner = nullptr;  // the dare diri to merge with, or null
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
struct DareDiriExplosionTargetSet {  // Sent when a dare diri is about to explode on an obstacle.
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
struct DareDiriExplodedOnTargetEvent {
    int DareDiriId = 0;
    GridVector ObstaclePos;
};
