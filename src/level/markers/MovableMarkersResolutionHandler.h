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
    Ref<MovableMarkerInstanceBase> Partner;   // the equal on the landing cell; the two merge
    Ref<MovableMarkerInstanceBase> GivesWay;  // the marker that stands on the landing cell, and has to make way
    GridVector Aside;                         // the cell to which GivesWay goes
    Vec3 Finger;                              // the place on the ground that the finger means
    bool IsOnLevel = false;                   // the finger is on the level, not on the HUD or beside the window
    bool IsTap = true;                        // the marker has not been dragged so far
};

// Plans where the marker that the player drags will land. Models report the finger and show the plan, so a marker that
// has to give way is already seen aside. But it keeps its cell until the drop carries the plan out.
class MovableMarkersResolutionHandler : public Living {
public:
    MovableMarkersResolutionHandler();
    bool IsDragging() const;  // Tells whether the player drags a marker.
    const MarkerDrag& Drag() const { return _drag; }
    // Returns the equal below the marker, even if it gives way instead of merging.
    MovableMarkerInstanceBase* EqualBelow() const;
    std::optional<GridVector> Work() const;  // Returns the cell at which the marker would dig if it were let go now.
    bool FindsWorkAfterTap(const MovableMarkerInstanceBase& worker) const;

    // Held while a lesson asks for a merge. A finger just behind an equal then means that equal.
    static inline PerGame<BlockCount> OnlyMerges;
    // Held while a lesson asks for a blast. A finger on somebody who digs then means his sweet.
    static inline PerGame<BlockCount> OnlyBlasts;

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
    GridVector WorkDirection() const;  // Returns the preferred direction from the landing cell.

    bool ChangesPlaces(const MovableMarkerInstanceBase& occupant) const;
    std::optional<GridVector> FindRoomFor(const MovableMarkerInstanceBase& occupant) const;

    MovableMarkerInstanceBase* GetMarkerInstance(MovableMarkerTypes type, int id) const;
    bool CanMerge(const MovableMarkerInstanceBase& marker, const MovableMarkerInstanceBase& occupant) const;
    bool IsBlocked(GridVector cell) const;
    bool IsInSight(GridVector cell) const;
    bool CanBeMeant(GridVector cell) const;  // Tells whether the finger can mean the thing on this cell.
    bool StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const;
    GridVector FindMeantCell(GridVector cell) const;  // Returns the cell that a finger over this one means.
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
