#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class DareDirisFactory;
class IGridStateInfoProvider;
class MovableMarkerInstanceBase;
class MovableMarkerModelBase;
class PetWumbleFactory;
class WorkerFactory;
class WorkerMergeResolutionHandler;
struct OnMarkerDestinationPositionUpdatedEvent;
struct OnMarkerDroppedByPlayerEvent;

// Decides where the marker that the player drags will land. One that stands in the way and cannot merge with it steps
// aside, and comes back when the finger moves on.
class MovableMarkersResolutionHandler : public Living {
public:
    MovableMarkersResolutionHandler();
    bool IsDragging() const;  // the player, any marker

private:
    void OnDestinationUpdated(const OnMarkerDestinationPositionUpdatedEvent& update);
    void OnDropped(const OnMarkerDroppedByPlayerEvent& drop);

    void PushAside(MovableMarkerInstanceBase& occupant);
    void PutBack();
    void MoveOccupant(MovableMarkerInstanceBase& occupant, GridVector to, GridVector announced);

    MovableMarkerInstanceBase* GetMarkerInstance(MovableMarkerTypes type, int id) const;
    // Whom a marker would meet on a cell, whether it can merge with them or not.
    MovableMarkerInstanceBase* FindOccupant(const MovableMarkerInstanceBase& marker, GridVector cell) const;
    bool CanMerge(const MovableMarkerInstanceBase& marker, const MovableMarkerInstanceBase& occupant) const;
    bool IsBlocked(GridVector cell) const;

    // The nearest cell where a marker can be put and meets nobody.
    struct Search {
        bool avoidPickups = false;  // chests and treat boxes
        std::optional<GridVector> accepted, refused;
    };
    std::optional<GridVector> FindNearestPassablePos(const MovableMarkerInstanceBase& marker, GridVector start,
                                                     const Search& search) const;

    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;

    // The drag that goes on, if there is one.
    Ref<MovableMarkerModelBase> _model;
    Ref<MovableMarkerInstanceBase> _marker;
    GridVector _origin;
    std::optional<GridVector> _originalTarget;
    bool _willMerge = false;
    Ref<MovableMarkerInstanceBase> _pushed;
    GridVector _pushedFrom;
};
