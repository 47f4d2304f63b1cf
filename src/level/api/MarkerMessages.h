#pragma once
#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

class MovableMarkerModelBase;

// The finger that holds a marker points to a cell, maybe another one than before.
struct OnMarkerDestinationPositionUpdatedEvent {
    MovableMarkerModelBase* MarkerMovedModelInstance = nullptr;
    GridVector PreviousDestinationGridPos, DestinationGridPos;
    Vec3 Finger;  // on the ground
};
// It is let go, and not yet put anywhere.
struct OnMarkerDroppedByPlayerEvent {
    MovableMarkerModelBase* MarkerMovedInstance = nullptr;
    GridVector OriginalPosition, DestinationGridPos;
};

// The player put a marker down on what may lie there.
struct OnMarkerPlacedByPlayerEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector PlacementPos;
};
// A marker made way for the one that the player holds, or steps aside so that something can be seen.
struct MarkerDisplacedEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector Pos;
};
