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

// The marker that the player drags, and what happens if he lets it go now.
struct MarkerDrag {
    Ref<MovableMarkerInstanceBase> Marker;
    GridVector Origin, Landing;
    Ref<MovableMarkerInstanceBase> Partner;   // the marker on the landing cell with which this one merges, if any
    Ref<MovableMarkerInstanceBase> GivesWay;  // the marker that stands on the landing cell, and has to make way
    GridVector Aside;                         // the cell to which GivesWay goes
    Vec3 Finger;                              // the place on the ground to which the finger points
    bool IsOnLevel = false;                   // the finger is on the level, not on the HUD or beside the window
    bool IsTap = true;                        // the marker has not been dragged so far
};

// Plans where the marker that the player drags will land. Models report where the finger is, and show the plan. If
// another marker has to make way, its model moves aside at once, but its cell changes only when the player lets go.
class MovableMarkersResolutionHandler : public LivingObject {
public:
    MovableMarkersResolutionHandler();
    bool IsDragging() const;  // Tells whether the player drags a marker.
    const MarkerDrag& Drag() const { return _drag; }
    // Returns the marker of the same level on which the dragged marker would land, or null. A lock may keep the two
    // from merging.
    MovableMarkerInstanceBase* EqualBelow() const;
    // Returns the cell at which the marker would dig if it were let go now.
    std::optional<GridVector> PlannedWorkCell() const;
    bool FindsWorkAfterTap(const MovableMarkerInstanceBase& worker) const;

    // Held while a lesson asks for a merge. A finger just behind a marker of the same level then counts as a finger on
    // it.
    static inline PerGame<InputBlockerCount> OnlyMerges;
    // Held while a lesson asks the player to blast an obstacle. A finger on a worker then counts as a finger on the
    // obstacle at which he digs.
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
    GridVector WorkDirection() const;  // Returns the direction in which the marker prefers to dig.

    bool ChangesPlaces(const MovableMarkerInstanceBase& occupant) const;
    std::optional<GridVector> FindRoomFor(const MovableMarkerInstanceBase& occupant) const;

    MovableMarkerInstanceBase* GetMarkerInstance(MovableMarkerTypes type, int id) const;
    bool CanMerge(const MovableMarkerInstanceBase& marker, const MovableMarkerInstanceBase& occupant) const;
    bool IsBlocked(GridVector cell) const;
    bool IsInSight(GridVector cell) const;
    bool CanBeMeant(GridVector cell) const;  // Tells whether the player can mean this cell.
    bool StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const;
    // Returns the cell that the player means while his finger is over `cell`.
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

    MarkerDrag _drag;  // `Marker` is null while the player holds none
    std::optional<GridVector> _originalTarget, _meantCell;
};
