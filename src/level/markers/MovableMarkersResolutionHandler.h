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

// What the player drags, and what happens if it is let go now.
struct MarkerDrag {
    Ref<MovableMarkerInstanceBase> Marker;
    GridVector Origin, Landing;
    Ref<MovableMarkerInstanceBase> Partner;   // its equal, where it lands
    Ref<MovableMarkerInstanceBase> GivesWay;  // or who stands there,
    GridVector Aside;                         // and goes there
    Vec3 Finger;                              // on the ground
    bool IsOnLevel = false;                   // the finger, and not on the HUD or beside the window
    bool IsTap = true;                        // so far
};

// Plans where the marker that the player drags will land, always from how all stood when it was taken. Models report
// the finger, and show the plan: one that has to give way is already seen aside. The drop carries it out.
class MovableMarkersResolutionHandler : public Living {
public:
    MovableMarkersResolutionHandler();
    bool IsDragging() const;  // the player, any marker
    const MarkerDrag& Drag() const { return _drag; }
    MovableMarkerInstanceBase* EqualBelow() const;  // also one that must not merge now, and gives way instead
    std::optional<GridVector> Work() const;         // the cell that it would dig at if it were let go now
    bool FindsWorkAfterTap(const MovableMarkerInstanceBase& worker) const;

    static inline PerGame<BlockCount>
        OnlyMerges;  // held while a lesson wants one: a finger just behind an equal means it
    static inline PerGame<BlockCount>
        OnlyBlasts;  // the same for a dare diri: a finger on somebody who digs means his sweet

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
    GridVector WorkDirection() const;  // from where it lands

    bool ChangesPlaces(const MovableMarkerInstanceBase& occupant) const;
    std::optional<GridVector> FindRoomFor(const MovableMarkerInstanceBase& occupant) const;

    MovableMarkerInstanceBase* GetMarkerInstance(MovableMarkerTypes type, int id) const;
    bool CanMerge(const MovableMarkerInstanceBase& marker, const MovableMarkerInstanceBase& occupant) const;
    bool IsBlocked(GridVector cell) const;
    bool IsInSight(GridVector cell) const;
    bool CanBeMeant(GridVector cell) const;  // what is there, by the finger
    bool StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const;
    GridVector FindMeantCell(GridVector cell) const;  // by a finger over this one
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

    MarkerDrag _drag;  // without a marker when there is none
    std::optional<GridVector> _originalTarget, _meantCell;
};
