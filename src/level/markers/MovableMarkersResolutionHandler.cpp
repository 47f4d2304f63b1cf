#include "level/markers/MovableMarkersResolutionHandler.h"

#include <utility>

#include "hud/api/HudMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/MarkerMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGrid.h"
#include "level/markers/CrewInSight.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

MovableMarkersResolutionHandler::MovableMarkersResolutionHandler() {
    on(&MovableMarkersResolutionHandler::OnDestinationUpdated);
    on(&MovableMarkersResolutionHandler::OnDropped);
}

bool MovableMarkersResolutionHandler::IsDragging() const {
    return _drag.Marker && _drag.Marker->Model() && _drag.Marker->Model()->IsDragging();
}

GridVector MarkerDrag::Direction() const {
    const Vec3 way = Finger - Landing.ToVec3XZ();
    return length(way) > 1e-5f ? ToGridVector(normalized(way)) : GridVector();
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

// Nothing lands behind the HUD, where the player would look for it in vain.
bool MovableMarkersResolutionHandler::IsInSight(GridVector cell) const {
    const auto* sight = _scope->find<CrewInSight>();
    return !sight || sight->IsInSight(cell);
}

std::optional<GridVector> MovableMarkersResolutionHandler::FindNearestPassablePos(
    const MovableMarkerInstanceBase& marker, GridVector start, const Search& search) const {
    const auto accept = [&](GridVector cell) {
        if (cell == search.refused) return false;
        if (cell == search.accepted) return true;
        const bool hasRoom = search.makesWay ? _gridStateInfoProvider->HasRoomToMakeWay(cell, &marker)
                                             : _gridStateInfoProvider->HasRoom(cell, &marker);
        return hasRoom && IsInSight(cell);
    };
    const auto near = _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, accept, true);
    return near ? near : _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, accept);
}

// Over what blocks the way beside its own cell.
bool MovableMarkersResolutionHandler::StaysAndDigsAt(GridVector cell) const {
    return _drag.Marker->MarkerType() != MovableMarkerTypes::DareDiri &&
           GridVector::AreAdjacentGridPositions(cell, _drag.Origin) && IsBlocked(cell);
}

// Somebody may stand by now where it was taken: one that stepped aside, and whose own cell the launcher has filled.
GridVector MovableMarkersResolutionHandler::FindLanding(GridVector cell) const {
    const MovableMarkerInstanceBase& marker = *_drag.Marker;
    const bool isBomb = marker.MarkerType() == MovableMarkerTypes::DareDiri;
    if (isBomb && _dareDirisFactory->TryGetTargetAt(_drag.Origin, cell) && IsInSight(cell)) return cell;  // goes off
    const GridVector wanted = StaysAndDigsAt(cell) ? _drag.Origin : cell;
    if (wanted == _drag.Origin && _gridStateInfoProvider->HasRoom(wanted, &marker)) return wanted;
    return FindNearestPassablePos(marker, wanted, {}).value_or(_drag.Origin);
}

void MovableMarkersResolutionHandler::Begin(const MovableMarkerModelBase& model) {
    _drag = {};
    _takesOverWork = false;
    _pushed = {};
    _meantCell = {};
    _drag.Marker = GetMarkerInstance(model.MarkerType(), model.ID());
    if (!_drag.Marker) return;
    _drag.Origin = _drag.Landing = _drag.Marker->Pos();
    _originalTarget = _drag.Marker->TargetObstaclePos();
}

bool MovableMarkersResolutionHandler::StandsInReach(const MovableMarkerInstanceBase* occupant, GridVector cell) const {
    return occupant && !IsBlocked(cell) && IsInSight(cell);
}

// On a sweet, on somebody who digs at it, or on top of it. Else it stays, and nobody has to make way.
GridVector MovableMarkersResolutionHandler::FindMeantBlast(GridVector cell) const {
    const auto* digger = _gridStateInfoProvider->TryGetMarkerAt(cell, _drag.Marker.get());
    for (const GridVector sweet :
         {cell, digger ? digger->TargetObstaclePos().value_or(cell) : cell, cell - GridVector{0, 1}}) {
        if (_dareDirisFactory->TryGetTargetAt(_drag.Origin, sweet)) return sweet;
    }
    return _drag.Origin;
}

// A finger on the cap of an equal, or on top of a sweet, is over the ground of the cell behind it.
GridVector MovableMarkersResolutionHandler::FindMeantCell(GridVector cell) const {
    if (*OnlyBlasts > 0) return FindMeantBlast(cell);
    constexpr float farthestCap = 0.85f;  // behind the middle of the one who wears it
    const GridVector front = cell - GridVector{0, 1};
    if (*OnlyMerges == 0 && _drag.Finger.z - front.ToVec3XZ().z > farthestCap) return cell;
    if (_drag.Marker->MarkerType() == MovableMarkerTypes::DareDiri && IsBlocked(cell)) {
        const auto isInReach = [&](GridVector place) { return _dareDirisFactory->TryGetTargetAt(_drag.Origin, place); };
        return isInReach(front) && !isInReach(cell) ? front : cell;
    }
    const auto isEqual = [&](GridVector place) {
        const auto* occupant = _gridStateInfoProvider->TryGetMarkerAt(place, _drag.Marker.get());
        return occupant && CanMerge(*_drag.Marker, *occupant) && StandsInReach(occupant, place);
    };
    return isEqual(front) && !isEqual(cell) ? front : cell;
}

void MovableMarkersResolutionHandler::OnDestinationUpdated(const OnMarkerDestinationPositionUpdatedEvent& update) {
    const MovableMarkerModelBase& model = *update.MarkerMovedModelInstance;
    if (!_drag.Marker || _drag.Marker->Model() != &model) Begin(model);
    if (!_drag.Marker) return;
    _drag.Finger = update.Finger;
    const GridVector cell = FindMeantCell(update.DestinationGridPos);
    const bool hasLostPartner = _drag.Partner && !CanMerge(*_drag.Marker, *_drag.Partner);  // which has gone, or risen
    if (std::exchange(_meantCell, cell) == cell && !hasLostPartner) return;
    PutBack();
    _drag.Partner = {};
    MovableMarkerInstanceBase* occupant = _gridStateInfoProvider->TryGetMarkerAt(cell, _drag.Marker.get());
    if (!StandsInReach(occupant, cell)) occupant = nullptr;
    if (occupant && CanMerge(*_drag.Marker, *occupant))
        _drag.Partner = occupant;
    else if (occupant)
        PushAside(*occupant);
    _drag.Landing = _drag.Partner ? cell : FindLanding(cell);
}

// The two also take over each other's preferred direction, so that they go on with each other's work.
void MovableMarkersResolutionHandler::MoveOccupant(MovableMarkerInstanceBase& occupant, GridVector to,
                                                   GridVector announced) {
    std::swap(_drag.Marker->TargetDirection, occupant.TargetDirection);
    _takesOverWork = true;
    occupant.StepTo(to, announced);
}

void MovableMarkersResolutionHandler::PushAside(MovableMarkerInstanceBase& occupant) {
    const GridVector from = occupant.Pos();
    const auto target = occupant.TargetObstaclePos();
    const bool changePlaces = target && target == _originalTarget;
    const GridVector to =
        changePlaces ? _drag.Origin : FindNearestPassablePos(occupant, from, {true, _drag.Origin, from}).value_or(from);
    _pushed = &occupant;
    _pushedFrom = from;
    MoveOccupant(occupant, to, changePlaces ? from : to);
}

void MovableMarkersResolutionHandler::PutBack() {
    const Ref<MovableMarkerInstanceBase> pushed = std::exchange(_pushed, {});
    // Meanwhile the launcher may have filled its cell, and the pet may have gone home.
    if (pushed && pushed->IsActive() && _gridStateInfoProvider->HasRoom(_pushedFrom, pushed.get()))
        MoveOccupant(*pushed, _pushedFrom, _pushedFrom);
}

void MovableMarkersResolutionHandler::OnDropped(const OnMarkerDroppedByPlayerEvent& drop) {
    if (!_drag.Marker) return;
    const GridVector cell = _meantCell.value_or(drop.DestinationGridPos);
    // What it found there may have changed since.
    if (!_drag.Partner)
        _drag.Landing = FindLanding(cell);
    else if (!_drag.Marker->WillMergeWith(_drag.Partner.get()))
        MoveOccupant(*std::exchange(_drag.Partner, {}), _drag.Origin, _drag.Origin);
    const GridVector placement = StaysAndDigsAt(cell) ? cell : _drag.Landing;
    _pushed = {};
    if (!_takesOverWork) _drag.Marker->TargetDirection = _drag.Direction();
    publish(OnMarkerPlacedByPlayerEvent{_drag.Marker->Id(), _drag.Marker->MarkerType(), placement});
    if (_drag.Marker) Land();
    _drag = {};
}

// Dropped on a thing that it can't do anything about, and with nothing else to do where it lands.
bool MovableMarkersResolutionHandler::IsInVain(GridVector cell) const {
    const bool isBesideQuarry = cell.x < 0 || cell.x >= LevelGrid::Columns;
    if (_drag.Partner || _drag.Landing == cell || isBesideQuarry || !IsBlocked(cell)) return false;
    return _drag.Marker->MarkerType() == MovableMarkerTypes::DareDiri ||
           !_targetInfoProvider->TryGetAdjacentTargetForPosition(_drag.Landing, _drag.Direction());
}

void MovableMarkersResolutionHandler::TellWhyInVain(GridVector cell) {
    static constexpr Vec3 above{0, 3, 0};
    const bool isObstacle = _targetInfoProvider->TryGetObstacleGroupCount(cell).has_value();
    publish(TriggerGenericFlyoutEvent{.FlyoutType = FlyoutTypes::Ability,
                                      .Position = cell.ToVec3XZ() + above,
                                      .Loc = LocID(isObstacle ? "Drop_OutOfReach" : "Drop_NothingToDig")});
}

void MovableMarkersResolutionHandler::Land() {
    const GridVector better = _drag.Marker->AskWhereToLand(_drag.Landing);
    if (better != _drag.Landing) {
        _drag.Landing = FindLanding(better);
        _drag.Partner = {};
    } else if (_meantCell && IsInVain(*_meantCell)) {
        TellWhyInVain(*_meantCell);
    }
    const MarkerDrag drag = std::exchange(_drag, {});
    drag.Marker->Land(drag.Finger, drag.Landing, drag.Partner.get());
}
