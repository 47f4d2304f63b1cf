#pragma once
#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

class MovableMarkerModelBase;

// Sent when the player touches a marker (a worker, the pet or a bomb), in every frame while dragging it, and when
// releasing it. The previous and the current cell may be the same.
struct OnMarkerDestinationPositionUpdatedEvent {
    MovableMarkerModelBase* MarkerMovedModelInstance = nullptr;
    GridVector PreviousDestinationGridPos, DestinationGridPos;
    Vec3 Finger;  // the point on the ground that the finger points at
};
// Sent when the player drops a marker. MovableMarkersResolutionHandler then chooses the marker's new cell.
struct OnMarkerDroppedByPlayerEvent {
    MovableMarkerModelBase* MarkerMovedInstance = nullptr;
    GridVector OriginalPosition, DestinationGridPos;
};

// Sent when the player has put a marker down. Pickups at `PlacementPos` are collected, and some abilities there are
// triggered.
struct OnMarkerPlacedByPlayerEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector PlacementPos;
};
// Sent when a marker moves without being dragged, for example to make room for another marker. Currency at `Pos` is
// collected, and some abilities there are triggered.
struct MarkerDisplacedEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector Pos;
};
