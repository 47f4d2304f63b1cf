#include "level/markers/MovableMarkersResolutionHandler.h"

#include "level/api/MarkerMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

MovableMarkersResolutionHandler::MovableMarkersResolutionHandler() {
    on(&MovableMarkersResolutionHandler::OnDestinationUpdated);
    on(&MovableMarkersResolutionHandler::OnDropped);
}

bool MovableMarkersResolutionHandler::IsDragging() const { return _model && _model->IsDragging(); }

MovableMarkerInstanceBase* MovableMarkersResolutionHandler::GetMarkerInstance(MovableMarkerTypes type, int id) const {
    if (type == MovableMarkerTypes::Worker) return _workerFactory->TryGetWorkerWithId(id);
    if (type == MovableMarkerTypes::PetWumble) return _petWumbleFactory->TryGetWorkerWithId(id);
    return _dareDirisFactory->TryGetDareDiriWithId(id);
}

MovableMarkerInstanceBase* MovableMarkersResolutionHandler::FindOccupant(const MovableMarkerInstanceBase& marker,
                                                                         GridVector cell) const {
    WorkerInstanceBase* pet = _petWumbleFactory->TryGetWorkerAtPosition(cell);
    if (pet && pet->IsActive() && pet != &marker) return pet;
    WorkerInstanceBase* worker = _workerFactory->TryGetWorkerAtPosition(cell);
    if (worker && worker != &marker) return worker;
    MovableMarkerInstanceBase* bomb = _dareDirisFactory->TryGetDareDiriAtPosition(cell);
    return bomb != &marker ? bomb : nullptr;
}

bool MovableMarkersResolutionHandler::CanMerge(const MovableMarkerInstanceBase& marker,
                                               const MovableMarkerInstanceBase& occupant) const {
    const auto* worker = dynamic_cast<const WorkerInstanceBase*>(&marker);
    const auto* other = dynamic_cast<const WorkerInstanceBase*>(&occupant);
    if (worker && other) return _mergeHandler->CanMergeWorkers(*worker, *other);
    return !worker && !other && _dareDirisFactory->CanMergeDareDiris(marker.Id(), occupant.Id());
}

bool MovableMarkersResolutionHandler::IsBlocked(GridVector cell) const {
    return !_gridStateInfoProvider->IsClearPathBetweenGridPositions(_origin, cell);
}

std::optional<GridVector> MovableMarkersResolutionHandler::FindNearestPassablePos(
    const MovableMarkerInstanceBase& marker, GridVector start, const Search& search) const {
    const GroupType avoided =
        search.avoidPickups ? GroupType::Boxes | GroupType::LevelChests | GroupType::LevelTreatBoxes : GroupType::Boxes;
    const auto accept = [&](GridVector cell) {
        if (cell == search.refused) return false;
        if (cell == search.accepted) return true;
        return !_gridStateInfoProvider->IsOccupiedBy(avoided, cell) && !FindOccupant(marker, cell);
    };
    const auto near = _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, accept, true);
    return near ? near : _gridStateInfoProvider->TryGetNearestPassableGridPosition(start, accept);
}

void MovableMarkersResolutionHandler::OnDestinationUpdated(const OnMarkerDestinationPositionUpdatedEvent& update) {
    MovableMarkerModelBase* model = update.MarkerMovedModelInstance;
    if (model != _model.get() || !_marker) {
        MovableMarkerInstanceBase* marker = GetMarkerInstance(model->MarkerType(), model->ID());
        if (!marker) return;
        _model = model;
        _marker = marker;
        _origin = marker->Pos();
        _originalTarget = marker->TargetObstaclePos();
        _willMerge = false;
        _pushed = {};
    }
    if (update.DestinationGridPos == update.PreviousDestinationGridPos) return;
    PutBack();

    GridVector destination = update.DestinationGridPos;
    if (IsBlocked(destination)) {
        const bool isBeside = GridVector::AreAdjacentGridPositions(destination, _origin);
        const auto nearest = FindNearestPassablePos(*_marker, isBeside ? _origin : destination, {});
        _model->SetNearestValidPos(nearest.value_or(_origin));
        destination = nearest.value_or(destination);
    }
    MovableMarkerInstanceBase* occupant = FindOccupant(*_marker, destination);
    _willMerge = occupant && CanMerge(*_marker, *occupant);
    if (occupant && !_willMerge) PushAside(*occupant);
}

// The two also take over each other's preferred direction, so that they go on with each other's work.
void MovableMarkersResolutionHandler::MoveOccupant(MovableMarkerInstanceBase& occupant, GridVector to,
                                                   GridVector announced) {
    occupant.SetGridPosition(to);
    occupant.ResetTarget();
    const GridVector direction = _model->InputTargetDir;
    _model->InputTargetDir = occupant.TargetDir();
    _model->ForceCurrentInputTarget = true;
    occupant.SetTargetDirection(direction);
    if (const auto* worker = dynamic_cast<WorkerInstanceBase*>(&occupant))
        publish(UpdateWorkerTargetEvent{worker->Id(), worker->WorkerType()});
    run(occupant.MoveToPositionOverTime(to));
    publish(MarkerDisplacedEvent{occupant.Id(), occupant.MarkerType(), announced});
}

void MovableMarkersResolutionHandler::PushAside(MovableMarkerInstanceBase& occupant) {
    const GridVector from = occupant.Pos();
    const auto target = occupant.TargetObstaclePos();
    const bool changePlaces = target && target == _originalTarget;
    const GridVector to =
        changePlaces ? _origin : FindNearestPassablePos(occupant, from, {true, _origin, from}).value_or(from);
    _pushed = &occupant;
    _pushedFrom = from;
    MoveOccupant(occupant, to, changePlaces ? from : to);
}

void MovableMarkersResolutionHandler::PutBack() {
    const Ref<MovableMarkerInstanceBase> pushed = std::exchange(_pushed, {});
    // The launcher may have taken its cell meanwhile.
    if (pushed && !_gridStateInfoProvider->IsOccupiedBy(GroupType::Boxes, _pushedFrom))
        MoveOccupant(*pushed, _pushedFrom, _pushedFrom);
}

void MovableMarkersResolutionHandler::OnDropped(const OnMarkerDroppedByPlayerEvent& drop) {
    MovableMarkerModelBase& model = *drop.MarkerMovedInstance;
    GridVector placement = drop.DestinationGridPos;
    if (_marker && !_willMerge && placement != drop.OriginalPosition) {
        _origin = drop.OriginalPosition;
        const bool isBlocked = IsBlocked(placement);
        const bool isBomb = model.MarkerType() == MovableMarkerTypes::DareDiri;
        if (isBlocked && isBomb && _dareDirisFactory->TryGetTargetAt(_origin, placement)) {
            // It lands on the obstacle, and goes off.
        } else if (isBlocked && !isBomb && GridVector::AreAdjacentGridPositions(placement, _origin)) {
            model.SetDestinationPos(_origin);  // it stays, and digs there
        } else {
            const auto nearest = FindNearestPassablePos(*_marker, placement, {});
            model.SetDestinationPos(nearest.value_or(_origin));
            placement = nearest.value_or(placement);
        }
    }
    _pushed = {};
    _willMerge = false;
    _model = {};
    _marker = {};
    publish(OnMarkerPlacedByPlayerEvent{model.ID(), model.MarkerType(), placement});
}
