#pragma once
#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

class MovableMarkerModelBase;

// These messages tell how markers move. A marker is a worker, the pet or a dare diri: whatever the player can drag.

// Sent when the player touches a marker, in each frame while he drags it, and when he lets it go. The two cells may be
// the same.
struct OnMarkerDestinationPositionUpdatedEvent {
    MovableMarkerModelBase* MarkerMovedModelInstance = nullptr;
    GridVector PreviousDestinationGridPos, DestinationGridPos;
    Vec3 Finger;  // the place on the ground to which the finger points
};
// Sent when the player lets a marker go. MovableMarkersResolutionHandler then chooses its new cell.
struct OnMarkerDroppedByPlayerEvent {
    MovableMarkerModelBase* MarkerMovedInstance = nullptr;
    GridVector OriginalPosition, DestinationGridPos;
};

// Sent when the player has put a marker down. Whatever lies on `PlacementPos` is collected, like gold, or set off, like
// some abilities.
struct OnMarkerPlacedByPlayerEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector PlacementPos;
};
// Sent when a marker moves without being dragged, for example to make way for another one. Currency on `Pos` is
// collected, and abilities there are set off.
struct MarkerDisplacedEvent {
    int Id = 0;
    MovableMarkerTypes MarkerType{};
    GridVector Pos;
};
