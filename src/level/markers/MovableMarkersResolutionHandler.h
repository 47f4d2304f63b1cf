#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "presentation/api/InputBlocks.h"

class DareDirisFactory;
class IGridStateInfoProvider;
class ITargetInfoProvider;
class MovableMarkerInstanceBase;
class MovableMarkerModelBase;
class PetWumbleFactory;
class WorkerFactory;
class WorkerMergeResolutionHandler;
struct OnMarkerDestinationPositionUpdatedEvent;
struct OnMarkerDroppedByPlayerEvent;

// The marker (a worker, the pet or a bomb) that the player is holding, and what happens if it is dropped now.
struct MarkerDrag {
    Ref<MovableMarkerInstanceBase> Marker;
    GridVector Origin, Landing;
    Ref<MovableMarkerInstanceBase> Partner;   // the marker on the landing cell to merge with, if any
    Ref<MovableMarkerInstanceBase> GivesWay;  // the marker that has to leave the landing cell, if any
    GridVector Aside;                         // the cell that GivesWay moves to
    Vec3 Finger;                              // the ground position that the finger points to
    bool IsOnLevel = false;  // whether the finger is over the level, not over the HUD or outside the window
    bool IsTap = true;       // true until the marker is dragged
};

// Plans where the dragged marker (a worker, the pet or a bomb) will land. The marker's model reports the finger's
// position, and previews the landing. If another marker has to make way, that marker's model moves aside at once, but
// its cell only changes on the drop.
class MovableMarkersResolutionHandler : public LivingObject {
public:
    MovableMarkersResolutionHandler();
    bool IsDragging() const;
    const MarkerDrag& Drag() const { return _drag; }
    // Returns the marker of the same level that the dragged one would land on, or null. The two may still be locked
    // against merging.
    MovableMarkerInstanceBase* EqualBelow() const;
    // Returns the cell that the marker would dig at if it were dropped now.
    std::optional<GridVector> PlannedWorkCell() const;
    bool FindsWorkAfterTap(const MovableMarkerInstanceBase& worker) const;

    // Above 0 while the tutorial asks for a merge. A drop anywhere on the cell behind a marker of the same level then
    // counts as a drop on that marker.
    static inline PerGame<InputBlockerCount> OnlyMerges;
    // Above 0 while the tutorial asks the player to blow up an obstacle. A drop on a worker then counts as a drop on
    // the obstacle that the worker is digging at.
    static inline PerGame<InputBlockerCount> OnlyBlasts;

private:
    void OnDestinationUpdated(const OnMarkerDestinationPositionUpdatedEvent& update);
    void OnDropped(const OnMarkerDroppedByPlayerEvent& drop);
    void Plan(GridVector cell);
    void ShowOnItsCell(const Ref<MovableMarkerInstanceBase>& marker) const;
    void Land();
    void End();
    bool TakesPickup() const;
    bool IsInVain(GridVector cell) const;
    void TellWhyInVain(GridVector cell);
    void Begin(const MovableMarkerModelBase& model);
    GridVector FindLanding(GridVector cell) const;
    bool StaysAndDigsAt(GridVector cell) const;
    GridVector WorkDirection() const;

    bool ChangesPlaces(const MovableMarkerInstanceBase& occupant) const;
    std::optional<GridVector> FindRoomFor(const MovableMarkerInstanceBase& occupant) const;

    MovableMarkerInstanceBase* GetMarkerInstance(MovableMarkerTypes type, int id) const;
    bool CanMerge(const MovableMarkerInstanceBase& marker, const MovableMarkerInstanceBase& occupant) const;
    bool IsBlocked(GridVector cell) const;
    bool IsInSight(GridVector cell) const;
    bool CanBeMeant(GridVector cell) const;
    bool StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const;
    // Returns the cell that the player is aiming at while the finger is over `cell`.
    GridVector FindMeantCell(GridVector cell) const;
    GridVector FindMeantBlast(GridVector cell) const;
    std::optional<GridVector> FindWorkAfterTap() const;
    bool HasWorkAt(GridVector cell, const MovableMarkerInstanceBase& marker) const;

    std::optional<GridVector> FindNearest(GridVector start, FunctionRef<bool(GridVector)> isFree) const;

    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<ITargetInfoProvider> _targetInfoProvider;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Inject<Scope> _scope;

    MarkerDrag _drag;  // `Marker` is null while the player holds nothing
    std::optional<GridVector> _originalTarget, _meantCell;
};
