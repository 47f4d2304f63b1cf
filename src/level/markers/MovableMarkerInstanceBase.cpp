#include "level/markers/MovableMarkerInstanceBase.h"

#include "level/api/MarkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/input/InputService.h"

MovableMarkerInstanceBase::MovableMarkerInstanceBase(MovableMarkerModelBase* model) : _model(model) {
    if (!model) return;
    // A drag starts from the marker's cell, even if its model is still moving there.
    model->OnTouched = callback([this] { SetModelPosition(Pos()); });
}

void MovableMarkerInstanceBase::BlockInput() { _buttons = InputBlockerHolder(*InputService::BlockButtonInputs); }

void MovableMarkerInstanceBase::StepTo(GridVector cell, std::optional<GridVector> announced) {
    SetGridPosition(cell);
    ResetTarget();
    LookForWork();
    run(MoveToPositionOverTime(cell));
    publish(MarkerDisplacedEvent{Id(), MarkerType(), announced.value_or(cell)});
}

// Moves the marker to another cell if its own is taken or outside the grid. Two markers may share a cell in saves from
// an earlier version.
void MovableMarkerInstanceBase::LeaveTakenCell(const IGridStateInfoProvider& grid) {
    const bool isOnGrid = grid.IsGridPositionWithinBounds(Pos());
    const bool isFirst = grid.TryGetMarkerAt(Pos()) == this && !grid.IsOccupiedBy(GroupType::Boxes, Pos());
    if (isOnGrid && isFirst && grid.IsGridPositionEmpty(Pos())) return;
    const auto room = grid.TryGetRoomNear(isOnGrid ? Pos() : GridVector::zero);
    if (!room) return;
    SetGridPosition(*room);
    SetModelPosition(*room);
    ResetTarget();
}

Vec3 MovableMarkerInstanceBase::ModelWorldPosition() const { return _model ? _model->object().position() : Vec3(); }

void MovableMarkerInstanceBase::SetModelPosition(GridVector pos) {
    ++_moves;
    if (_model) _model->object().setPosition(pos.ToVec3XZ());
}

bool MovableMarkerInstanceBase::IsClearPathToGridPosition(GridVector destinationPos) const {
    return _model && _model->IsClearPath(Pos(), destinationPos);
}

void MovableMarkerInstanceBase::SetCanBeTouchedByPlayer(bool canBeTouched) {
    if (_model) _model->SetCanBeTouchedByPlayer(canBeTouched);
}

void MovableMarkerInstanceBase::SetMergeAble(bool mergeable) {
    if (_model) _model->SetMergeAble(mergeable);
}

void MovableMarkerInstanceBase::TriggerAnimation(NameHash trigger) {
    if (_model) _model->TriggerAnimation(trigger);
}

void MovableMarkerInstanceBase::DestroyModel() {
    UnBlockInput();
    if (!_model) return;
    MovableMarkerModelBase* model = _model.get();
    _model = {};
    model->Clear();
    AddressableFactory::ReturnPooledAsset(model);
}

Task<> MovableMarkerInstanceBase::MoveToPositionOverTime(GridVector targetPos) {
    return MoveToPositionOverTime(ModelWorldPosition(), targetPos.ToVec3XZ());
}

Task<> MovableMarkerInstanceBase::MoveToPositionOverTime(Vec3 startPos, Vec3 targetPos, bool force0Y,
                                                         std::optional<float> seconds) {
    if (!_model) co_return;
    const int move = ++_moves;
    if (force0Y) targetPos.y = 0;
    const Vec3 offset = targetPos - startPos;
    if (dot(offset, offset) < 1e-10f) {
        _model->object().setPosition(targetPos);
        co_return;
    }
    const float duration = seconds.value_or(LerpSpeed());
    for (float elapsed = 0;;) {
        elapsed += float(Game::current().frameTime());
        if (elapsed >= duration) break;
        _model->object().setPosition(startPos + offset * clamp(elapsed / duration, 0.f, 1.f));
        co_await nextFrame();
        if (!_model || move != _moves) co_return;
    }
    _model->object().setPosition(targetPos);
}
