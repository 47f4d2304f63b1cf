#include "level/markers/MovableMarkersResolutionHandler.h"

#include <utility>

#include "engine/input/pointer.h"
#include "hud/api/HudMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/MarkerMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/input/InputService.h"

MovableMarkersResolutionHandler::MovableMarkersResolutionHandler() {
    on(&MovableMarkersResolutionHandler::OnDestinationUpdated);
    on(&MovableMarkersResolutionHandler::OnDropped);
}

bool MovableMarkersResolutionHandler::IsDragging() const {
    return _drag.Marker && _drag.Marker->Model() && _drag.Marker->Model()->IsDragging();
}

MovableMarkerInstanceBase* MovableMarkersResolutionHandler::GetMarkerInstance(MovableMarkerTypes type, int id) const {
    if (type == MovableMarkerTypes::Worker) return _workerFactory->TryGetWorkerWithId(id);
    if (type == MovableMarkerTypes::PetWumble) return _petWumbleFactory->TryGetWorkerWithId(id);
    return _dareDirisFactory->TryGetDareDiriWithId(id);
}

bool MovableMarkersResolutionHandler::CanMerge(const MovableMarkerInstanceBase& marker,
                                               const MovableMarkerInstanceBase& occupant) const {
    const auto* worker = dynamic_cast<const WorkerInstanceBase*>(&marker);
    const auto* other = dynamic_cast<const WorkerInstanceBase*>(&occupant);
    if (worker && other) return _mergeHandler->CanMergeWorkers(*worker, *other);
    return !worker && !other && _dareDirisFactory->CanMergeDareDiris(marker.Id(), occupant.Id());
}

bool MovableMarkersResolutionHandler::IsBlocked(GridVector cell) const {
    return !_gridStateInfoProvider->IsClearPathBetweenGridPositions(_drag.Origin, cell);
}

// Returns false if the cell is off-screen or hidden by the HUD or a popup.
bool MovableMarkersResolutionHandler::IsInSight(GridVector cell) const {
    const auto* visibility = _scope->find<CrewVisibilityKeeper>();
    return !visibility || visibility->IsInSight(cell);
}

// Cells that are off-screen or hidden can only be targeted while the finger is over the level, not over the HUD.
bool MovableMarkersResolutionHandler::CanBeMeant(GridVector cell) const { return _drag.IsOnLevel || IsInSight(cell); }

// Returns the nearest free cell, preferably a visible one. Falls back to hidden cells, because a popup may cover the
// whole level.
std::optional<GridVector> MovableMarkersResolutionHandler::FindNearest(GridVector start,
                                                                       FunctionRef<bool(GridVector)> isFree) const {
    const auto isSeen = [&](GridVector cell) { return isFree(cell) && IsInSight(cell); };
    if (const auto near = _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, isSeen, true)) return near;
    if (const auto seen = _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, isSeen)) return seen;
    return _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, isFree);
}

// Returns whether the marker stays on its own cell because the finger is over a blocked neighbouring cell. The marker
// then digs there if it can.
bool MovableMarkersResolutionHandler::StaysAndDigsAt(GridVector cell) const {
    return _drag.Marker->MarkerType() != MovableMarkerTypes::DareDiri &&
           GridVector::AreAdjacentGridPositions(cell, _drag.Origin) && IsBlocked(cell);
}

GridVector MovableMarkersResolutionHandler::FindLanding(GridVector cell) const {
    const auto hasRoom = [&](GridVector place) { return _gridStateInfoProvider->HasRoom(place, _drag.Marker.get()); };
    if (cell == _drag.Origin || StaysAndDigsAt(cell)) return _drag.Origin;
    if (_drag.Marker->MarkerType() == MovableMarkerTypes::DareDiri) {
        // The bomb (Dare Diri) explodes on that cell.
        if (_dareDirisFactory->TryGetTargetAt(_drag.Origin, cell) && CanBeMeant(cell)) return cell;
    } else if (_targetInfoProvider->IsViableTargetAt(cell)) {
        const auto reachesIt = [&](GridVector place) {
            return hasRoom(place) && _targetInfoProvider->TryGetSideOfTarget(cell, place);
        };
        if (const auto beside = FindNearest(cell, reachesIt)) return *beside;
    }
    return FindNearest(cell, hasRoom).value_or(_drag.Origin);
}

void MovableMarkersResolutionHandler::Begin(const MovableMarkerModelBase& model) {
    End();
    _drag.Marker = GetMarkerInstance(model.MarkerType(), model.ID());
    if (!_drag.Marker) return;
    _drag.Origin = _drag.Landing = _drag.Marker->Pos();
    _originalTarget = _drag.Marker->TargetObstaclePos();
}

bool MovableMarkersResolutionHandler::StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const {
    return occupant && !IsBlocked(cell) && CanBeMeant(cell);
}

// Returns the obstacle cell that the player is aiming the bomb at while the finger is over `cell`. Checks `cell`
// itself, then the target of a worker on it, then the cell in front, whose obstacle may cover `cell` on screen. If none
// can be blown up, returns the bomb's own cell, so that no other marker makes way.
GridVector MovableMarkersResolutionHandler::FindMeantBlast(GridVector cell) const {
    const auto* digger = _gridStateInfoProvider->TryGetMarkerAt(cell, _drag.Marker.get());
    for (const GridVector sweet :
         {cell, digger ? digger->TargetObstaclePos().value_or(cell) : cell, cell - GridVector{0, 1}}) {
        if (_dareDirisFactory->TryGetTargetAt(_drag.Origin, sweet)) return sweet;
    }
    return _drag.Origin;
}

// Returns the cell that the player is aiming at while the finger is over `cell`. This may be the cell in front: on
// screen, a worker's cap or the top of an obstacle covers part of the cell behind it.
GridVector MovableMarkersResolutionHandler::FindMeantCell(GridVector cell) const {
    if (*OnlyBlasts > 0) return FindMeantBlast(cell);
    constexpr float farthestCap = 0.85f;  // how far behind a worker's middle the tip of its cap appears on screen
    const GridVector front = cell - GridVector{0, 1};
    if (*OnlyMerges == 0 && _drag.Finger.z - front.ToVec3XZ().z > farthestCap) return cell;
    const auto isEqual = [&](GridVector place) {
        const auto* occupant = _gridStateInfoProvider->TryGetMarkerAt(place, _drag.Marker.get());
        return occupant && CanMerge(*_drag.Marker, *occupant) && StandsInReach(occupant, place);
    };
    if (isEqual(front) && !(isEqual(cell) && IsInSight(cell))) return front;
    if (_drag.Marker->MarkerType() != MovableMarkerTypes::DareDiri || !IsBlocked(cell)) return cell;
    const auto isInReach = [&](GridVector place) { return _dareDirisFactory->TryGetTargetAt(_drag.Origin, place); };
    return isInReach(front) && !isInReach(cell) ? front : cell;
}

void MovableMarkersResolutionHandler::OnDestinationUpdated(const OnMarkerDestinationPositionUpdatedEvent& update) {
    const MovableMarkerModelBase& model = *update.MarkerMovedModelInstance;
    if (!_drag.Marker || _drag.Marker->Model() != &model) Begin(model);
    if (!_drag.Marker) return;
    _drag.Finger = update.Finger;
    const auto* visibility = _scope->find<CrewVisibilityKeeper>();
    const bool isOnLevel = visibility && visibility->IsLevelSeenAt(Pointer::current().position());
    const bool hasCrossedHud = std::exchange(_drag.IsOnLevel, isOnLevel) != isOnLevel;
    _drag.IsTap &= !model.IsDragging();
    // A tap targets the marker's own cell, even if its model is still moving there.
    const GridVector cell = _drag.IsTap ? _drag.Origin : FindMeantCell(update.DestinationGridPos);
    // The partner may have left the grid or changed its level.
    const bool hasLostPartner = _drag.Partner && !CanMerge(*_drag.Marker, *_drag.Partner);
    if (_meantCell != cell || hasLostPartner || hasCrossedHud) Plan(cell);
}

void MovableMarkersResolutionHandler::Plan(GridVector cell) {
    _meantCell = cell;
    const Ref<MovableMarkerInstanceBase> before = std::exchange(_drag.GivesWay, {});
    MovableMarkerInstanceBase* occupant = _gridStateInfoProvider->TryGetMarkerAt(cell, _drag.Marker.get());
    if (!StandsInReach(occupant, cell)) occupant = nullptr;
    const bool merges = occupant && CanMerge(*_drag.Marker, *occupant) && _drag.Marker->WillMergeWith(occupant);
    const auto aside = occupant && !merges && IsInSight(cell) ? FindRoomFor(*occupant) : std::nullopt;
    _drag.Partner = merges ? occupant : nullptr;
    _drag.GivesWay = aside ? occupant : nullptr;
    _drag.Aside = aside.value_or(cell);
    _drag.Landing = merges || aside ? cell : FindLanding(cell);
    if (before != _drag.GivesWay) ShowOnItsCell(before);
    if (aside) run(occupant->MoveToPositionOverTime(*aside));
}

// Moves the model back to its marker's cell, unless the marker has left the grid, as the pet does when it goes home.
void MovableMarkersResolutionHandler::ShowOnItsCell(const Ref<MovableMarkerInstanceBase>& marker) const {
    if (marker && _gridStateInfoProvider->IsGridPositionWithinBounds(marker->Pos()))
        run(marker->MoveToPositionOverTime(marker->Pos()));
}

MovableMarkerInstanceBase* MovableMarkersResolutionHandler::EqualBelow() const {
    const bool isEqual = _drag.Marker && _drag.GivesWay && CanMerge(*_drag.Marker, *_drag.GivesWay);
    return isEqual ? _drag.GivesWay.get() : _drag.Partner.get();
}

void MovableMarkersResolutionHandler::End() {
    ShowOnItsCell(_drag.GivesWay);
    _drag = {};
    _meantCell = {};
}

// Returns whether the dragged marker and the occupant swap cells. They do if both dig at the same cell, or if they have
// the same level but are locked against merging.
bool MovableMarkersResolutionHandler::ChangesPlaces(const MovableMarkerInstanceBase& occupant) const {
    return (_originalTarget && occupant.TargetObstaclePos() == _originalTarget) || CanMerge(*_drag.Marker, occupant);
}

std::optional<GridVector> MovableMarkersResolutionHandler::FindRoomFor(
    const MovableMarkerInstanceBase& occupant) const {
    if (ChangesPlaces(occupant)) return _drag.Origin;
    return FindNearest(occupant.Pos(), [&](GridVector cell) {
        return cell == _drag.Origin ||
               (cell != occupant.Pos() && _gridStateInfoProvider->HasRoomToMakeWay(cell, &occupant));
    });
}

// Returns the preferred digging direction after landing. A marker that pushes another one aside takes over its
// direction. A marker that is put back on its own cell keeps its target. Otherwise the marker digs at the obstacle
// under the finger, or towards the finger.
GridVector MovableMarkersResolutionHandler::WorkDirection() const {
    const GridVector cell = _meantCell.value_or(_drag.Landing);
    if (_drag.GivesWay) return _drag.GivesWay->TargetDirection;
    if (_originalTarget && cell == _drag.Origin && cell == _drag.Landing) return *_originalTarget - cell;
    if (const auto side = _targetInfoProvider->TryGetSideOfTarget(cell, _drag.Landing)) return *side - _drag.Landing;
    const Vec3 way = _drag.Finger - _drag.Landing.ToVec3XZ();
    return length(way) > 1e-5f ? ToGridVector(normalized(way)) : GridVector();
}

std::optional<GridVector> MovableMarkersResolutionHandler::PlannedWorkCell() const {
    return _targetInfoProvider->TryGetAdjacentTargetForPosition(_drag.Landing, WorkDirection());
}

void MovableMarkersResolutionHandler::OnDropped(const OnMarkerDroppedByPlayerEvent& drop) {
    if (!_drag.Marker) return;
    const GridVector cell = _meantCell.value_or(drop.DestinationGridPos);
    Plan(cell);  // What is on the cell may have changed since the previous plan.
    if (const auto work = FindWorkAfterTap()) _drag.Landing = *work;
    const GridVector placement = StaysAndDigsAt(cell) ? cell : _drag.Landing;
    publish(OnMarkerPlacedByPlayerEvent{_drag.Marker->Id(), _drag.Marker->MarkerType(), placement});
    if (_drag.Marker) Land();
    End();
}

// If a worker with nothing to dig is tapped, returns the nearest free cell beside an obstacle. Prefers visible cells.
std::optional<GridVector> MovableMarkersResolutionHandler::FindWorkAfterTap() const {
    if (!_drag.IsTap || _drag.Marker->MarkerType() == MovableMarkerTypes::DareDiri) return {};
    if (HasWorkAt(_drag.Origin, *_drag.Marker)) return {};
    return FindNearest(_drag.Origin, [this](GridVector cell) { return HasWorkAt(cell, *_drag.Marker); });
}

bool MovableMarkersResolutionHandler::FindsWorkAfterTap(const MovableMarkerInstanceBase& worker) const {
    const auto hasWork = [&](GridVector cell) { return HasWorkAt(cell, worker); };
    return hasWork(worker.Pos()) || FindNearest(worker.Pos(), hasWork);
}

bool MovableMarkersResolutionHandler::HasWorkAt(GridVector cell, const MovableMarkerInstanceBase& marker) const {
    return _targetInfoProvider->TryGetAdjacentTargetForPosition(cell, GridVector::zero) &&
           _gridStateInfoProvider->HasRoomToMakeWay(cell, &marker);
}

// Returns whether the tap collects a pickup that is hidden behind the worker.
bool MovableMarkersResolutionHandler::TakesPickup() const {
    const auto* input = _scope->find<InputService>();
    return input && input->SearchForTargetTouchable(input->GetSearchRay(), PickupTypes);
}

// Returns whether the drop or tap fails, for example because an obstacle is out of reach. The player is then told why.
bool MovableMarkersResolutionHandler::IsInVain(GridVector cell) const {
    const bool isBomb = _drag.Marker->MarkerType() == MovableMarkerTypes::DareDiri;
    if (_drag.IsTap) return !isBomb && !PlannedWorkCell() && !TakesPickup();
    const bool isBesideQuarry = cell.x < 0 || cell.x >= LevelGridShape::Columns;
    if (_drag.Partner || _drag.Landing == cell || isBesideQuarry || !IsBlocked(cell)) return false;
    return isBomb || !PlannedWorkCell();
}

void MovableMarkersResolutionHandler::TellWhyInVain(GridVector cell) {
    static constexpr Vec3 above{0, 3, 0};
    const auto isBesideIt = [&](GridVector place) {  // after a tap, any obstacle will do
        const auto side = _drag.IsTap ? _targetInfoProvider->TryGetAdjacentTargetForPosition(place, GridVector::zero)
                                      : _targetInfoProvider->TryGetSideOfTarget(cell, place);
        return side.has_value();
    };
    const char* why = _gridStateInfoProvider->TryGetNearestPassableGridPosition(cell, isBesideIt)
                          ? "Drop_NoRoom"  // the cells beside the obstacle are taken
                      : _targetInfoProvider->TryGetObstacleGroupCount(cell) ? "Drop_OutOfReach"
                                                                            : "Drop_NothingToDig";
    publish(TriggerGenericFlyoutEvent{
        .FlyoutType = FlyoutTypes::Ability, .Position = cell.ToVec3XZ() + above, .Loc = LocID(why)});
}

// Carries out the plan. If another marker has to make way, the two swap their preferred digging directions.
void MovableMarkersResolutionHandler::Land() {
    const GridVector better = _drag.Marker->AskWhereToLand(_drag.Landing);
    if (better != _drag.Landing)
        Plan(better);
    else if (IsInVain(*_meantCell))
        TellWhyInVain(*_meantCell);
    const GridVector before = std::exchange(_drag.Marker->TargetDirection, WorkDirection());
    const MarkerDrag drag = std::exchange(_drag, {});
    if (drag.GivesWay) {
        drag.GivesWay->TargetDirection = before;
        drag.GivesWay->StepTo(drag.Aside, drag.Aside == drag.Origin ? drag.Landing : drag.Aside);
    }
    drag.Marker->Land(drag.Finger, drag.Landing, drag.Partner.get());
}
