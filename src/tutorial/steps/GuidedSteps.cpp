// Tutorial steps in which the player must do one particular thing in the level.
#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "engine/input/pointer.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/LevelGridShape.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/input/InputService.h"
#include "tutorial/steps/FTUEStep.h"
#include "tutorial/targets/LevelChoices.h"
#include "tutorial/targets/WorldTargets.h"

namespace {
int MoverIdOf(const WorkerMovementPreprocessorEvent& drop) { return drop.WorkerId; }
int MoverIdOf(const DareDiriMovementPreprocessorEvent& drop) { return drop.DareDiriId; }
int MoverIdOf(const StartWorkOnObstacleEvent& work) { return work.WorkerId; }
int MoverIdOf(const DareDiriExplosionTargetSet& aim) { return aim.DareDiriId; }

// Waits until the player has dragged a worker, the pet or a bomb (dare diri) to a valid cell. An object that is dropped
// elsewhere returns to its cell. The hand points at one worker, but the player may drag any worker. After `MostDrops`
// drops, taps included, the step ends and moves the dropped object to where the hand points, if possible.
template <class Done, class Drop>
class DragStep : public FTUEStep_WaitForEvent<Done> {
protected:
    virtual bool MayLandOn(GridVector cell) const = 0;
    virtual bool IsDoneOn(GridVector cell) const { return MayLandOn(cell); }
    virtual const char* NowhereToGo() const = 0;  // returns why there is no valid cell, or null if there is one

    Task<> Guide(FTUEDraggableTarget* target) {
        _target = target;
        _mover = target ? target->GetMarker() : nullptr;
        if (_mover) {
            _moverId = _mover->Id();
            _origin = _mover->Pos();
            _isWorker = _mover->MarkerType() == MovableMarkerTypes::Worker;
            if (!_isWorker) *InputService::PriorityTouchable = _mover->Model();
        }
        auto keepInPlace = [this, drops = 0](const Drop& drop) mutable {
            const auto origin = this->_hasMetConditions ? std::nullopt : OriginOf(MoverIdOf(drop));
            if (!origin) return;
            _moverId = MoverIdOf(drop);
            if (++drops == MostDrops) {
                this->CancelStep();
                drop.PositionOverWriterFunc(WhereTheHandLeads(*origin));
            } else if (!MayLandOn(drop.DesiredPosition)) {
                drop.PositionOverWriterFunc(*origin);
            }
            for (const auto& target : this->TargetsHandler.Targets)
                target->ChooseAgain();  // after a failed drop, another target may be better
        };
        const MessageListener<Drop, decltype(keepInPlace)> listening(keepInPlace);
        co_await FTUEStep_WaitForEvent<Done>::Run();
    }
    std::optional<GridVector> OriginOf(int moverId) const {  // empty if this step ignores the marker
        if (!_isWorker) return IsMover(moverId) ? std::optional(_origin) : std::nullopt;
        const WorkerInstanceBase* worker = _workers->TryGetWorkerWithId(moverId);
        return worker ? std::optional(worker->Pos()) : std::nullopt;
    }
    // Returns the cell where the hand's swipe ends or, if that is `origin` or invalid, the cell where it starts. If
    // neither cell will do, returns `origin`.
    GridVector WhereTheHandLeads(GridVector origin) const {
        const auto& targets = this->TargetsHandler.Targets;
        for (size_t i = std::min<size_t>(targets.size(), 2); i-- > 0;) {
            const SceneObject* end = targets[i]->Found();
            const GridVector cell = end ? ToGridVector(end->position()) : origin;
            if (cell != origin && IsDoneOn(cell)) return cell;
        }
        return origin;
    }
    bool IsMover(int id) const { return id == _moverId; }
    const char* Hindrance() override {
        if (!_mover || !_mover->IsActive()) return "its target is gone";
        if (const char* reason = NowhereToGo()) return reason;
        if (const char* reason = this->HindranceToTouch(_target)) return reason;
        // The player follows the hand, so its swipe must end in view and on a valid cell.
        const auto& targets = this->TargetsHandler.Targets;
        if (targets.size() < 2) return nullptr;
        const auto end = targets[1]->ScreenPosition();
        if (!end || !IsOnScreen(*end)) return "where the hand leads is gone or out of view";
        return IsDoneOn(ToGridVector(targets[1]->Found()->position())) ? nullptr : "the hand leads to the wrong place";
    }

    Ref<MovableMarkerInstanceBase> _mover;
    InjectFromLevel<WorkerFactory> _workers;

private:
    static constexpr int MostDrops = 4;

    FTUEDraggableTarget* _target = nullptr;
    bool _isWorker = false;
    int _moverId = -1;  // ID of the most recently dropped marker; before the first drop, that of _mover
    GridVector _origin;
};

// The base class of steps in which the player drags something to an obstacle within its reach.
template <class Done, class Drop>
class DragToObstacleStep : public DragStep<Done, Drop> {
protected:
    virtual bool IsInReach(const ObstacleInstance& obstacle) const = 0;
    bool HasEventMetConditions(const Done& done) const override { return this->IsMover(MoverIdOf(done)); }
    bool IsPossibleToComplete() const override { return _obstacles->TotalCurrentObstacles() > 0; }
    const char* NowhereToGo() const override {
        const auto isInReach = [this](const ObstacleInstance* obstacle) { return IsInReach(*obstacle); };
        const bool hasAny = std::ranges::any_of(_obstacles->RemainingObstaclesByList(), isInReach);
        return hasAny ? nullptr : "no obstacle is in reach";
    }
    bool ReachesObstacleAt(GridVector cell) const {
        const ObstacleInstance* obstacle = _obstacles->TryGetAtPosition(cell);
        return obstacle && IsInReach(*obstacle);
    }

private:
    InjectFromLevel<ObstacleFactory> _obstacles;
};

// The player drags a worker or the pet to an obstacle.
class FTUEStep_GetWorkerToTargetObstacle
    : public DragToObstacleStep<StartWorkOnObstacleEvent, WorkerMovementPreprocessorEvent> {
public:
    FTUEStep_GetWorkerToTargetObstacle() {
        _worldSpaceTouchableTypes = InTheLight | WorldSpaceTouchableTypes::PetWumble;
    }

protected:
    // Merging two workers also ends the step: a player who can do that knows more than the lesson teaches.
    Task<> Run() override {
        auto merge = [this](const WorkerReleasedFromPlayerTouchEvent& drop) { _hasMetConditions |= drop.WillBeMerged; };
        const MessageListener<WorkerReleasedFromPlayerTouchEvent, decltype(merge)> listening(merge);
        co_await Guide(dynamic_cast<FTUEDraggableTarget*>(TargetsHandler.FirstTarget()));
    }
    // A worker may have the same ID as the pet. So if the player must drag the pet, this also checks that the pet
    // itself has a target.
    bool HasEventMetConditions(const StartWorkOnObstacleEvent& work) const override {
        const bool isPet = _mover && _mover->MarkerType() == MovableMarkerTypes::PetWumble;
        return DragToObstacleStep::HasEventMetConditions(work) && (!isPet || _mover->TargetObstaclePos());
    }
    bool IsPossibleToComplete() const override {
        return DragToObstacleStep::IsPossibleToComplete() && !(_onlyWhenAllAreIdle && AnyoneWorks());
    }
    bool IsInReach(const ObstacleInstance& obstacle) const override {
        return std::ranges::any_of(obstacle.OccupyingGridPositions(), [this](GridVector cell) {
            return std::ranges::any_of(LevelGridShape::ADJACENT_SEARCH_DIRECTIONS,
                                       [&](GridVector side) { return _mover->IsClearPathToGridPosition(cell + side); });
        });
    }
    bool MayLandOn(GridVector cell) const override {
        return ReachesObstacleAt(cell) ||
               std::ranges::any_of(LevelGridShape::ADJACENT_SEARCH_DIRECTIONS,
                                   [&](GridVector side) { return ReachesObstacleAt(cell + side); });
    }

    bool _onlyWhenAllAreIdle = false;

private:
    bool AnyoneWorks() const {
        for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
            if ((*_workers)[i].TargetPos()) return true;
        }
        return false;
    }
};

class FTUEStep_GetDareDiriToTargetObstacle
    : public DragToObstacleStep<DareDiriExplosionTargetSet, DareDiriMovementPreprocessorEvent> {
public:
    FTUEStep_GetDareDiriToTargetObstacle() { _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::Bomb; }

protected:
    Task<> Run() override {
        FTUEDraggableTarget* lowest = TargetsHandler.GetTargetOfType<FTUETarget_LowestLevelDareDiri>();
        FTUEDraggableTarget* target =
            lowest ? lowest : TargetsHandler.GetTargetOfType<FTUETarget_HighestLevelDareDiriOnScreen>();
        const MovableMarkerInstanceBase* bomb = target ? target->GetMarker() : nullptr;
        if (!bomb) co_return logWarning("No DareDiriInstance could be found on the field. FTUE must exit!");
        if (!lowest && !IsInViewOfCamera(bomb->ModelWorldPosition()))
            co_return logWarning("DareDiriInstance is not in viewport! skipping step.");
        const InputBlockerHolder onlyBlasts(*MovableMarkersResolutionHandler::OnlyBlasts);
        co_await Guide(target);
    }
    bool IsInReach(const ObstacleInstance& obstacle) const override {
        return _bombs->CanTargetObstacle(_mover->Pos(), obstacle);
    }
    bool MayLandOn(GridVector cell) const override { return _bombs->TryGetTargetAt(_mover->Pos(), cell); }

private:
    InjectFromLevel<DareDirisFactory> _bombs;
};

// The player drops a worker on another worker of the same level.
class FTUEStep_MergeWorkers : public DragStep<WorkerReleasedFromPlayerTouchEvent, WorkerMovementPreprocessorEvent> {
public:
    FTUEStep_MergeWorkers() { _worldSpaceTouchableTypes = InTheLight; }

protected:
    bool IsPossibleToComplete() const override {
        if (_onlyFirst && _workers->GetHighestActiveWorkerLevelIndex() > _workers->GetSpawnLevel()) return false;
        for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
            if (HasPartner(*_workers, (*_workers)[i])) return true;
        }
        return false;
    }
    Task<> Run() override {
        const InputBlockerHolder onlyMerges(*MovableMarkersResolutionHandler::OnlyMerges);
        co_await Guide(dynamic_cast<FTUEDraggableTarget*>(TargetsHandler.FirstTarget()));
    }
    bool MayLandOn(GridVector) const override { return false; }  // a worker that is not merged returns to its cell
    bool IsDoneOn(GridVector cell) const override {
        const WorkerInstanceBase* other = _workers->TryGetWorkerAtPosition(cell);
        return other && other->LevelIndex() == _mover->LevelIndex();
    }
    const char* NowhereToGo() const override {
        return HasPartner(*_workers, *_mover) ? nullptr : "the worker has no partner";
    }
    bool HasEventMetConditions(const WorkerReleasedFromPlayerTouchEvent& release) const override {
        return release.WillBeMerged;
    }

    bool _onlyFirst = false;  // whether to skip the step once any worker is above the level of new workers
};

// The hand points at one box, but the player may open any box with the same kind of reward.
class FTUEStep_OpenBox : public FTUEStep {
public:
    FTUEStep_OpenBox() {
        _worldSpaceTouchableTypes =
            InTheLight | WorldSpaceTouchableTypes::BonusBox | WorldSpaceTouchableTypes::TimerBox;
    }

protected:
    bool IsPossibleToComplete() const override { return FindBox(*_boxes, _boxType, _boxRewardType); }
    const char* Hindrance() override { return HindranceToTouch(TargetsHandler.FirstTarget()); }
    Task<> Run() override {
        switch (_boxRewardType) {
            case RewardTypes::Worker: return WaitForAny<ReleaseWorkerEvent>();
            case RewardTypes::DareDiri: return WaitForAny<ReleaseDareDiriEvent>();
            case RewardTypes::Bonus: return WaitForAny<GiveBonusBoxRewardEvent>();
            default: return WaitForAny<LevelCurrencyClaimedEvent>();
        }
    }

    RewardBoxTypes _boxType = RewardBoxTypes::BonusBox;
    RewardTypes _boxRewardType = RewardTypes::Worker;

private:
    template <class Message>
    Task<> WaitForAny() {
        co_await nextMessage<Message>(std::numeric_limits<double>::infinity());
    }

    InjectFromLevel<BoxFactory> _boxes;
};
}  // namespace

CONTENT(FTUEStep_GetWorkerToTargetObstacle, BASE(FTUEStep), _onlyWhenAllAreIdle)
CONTENT(FTUEStep_GetDareDiriToTargetObstacle, BASE(FTUEStep))
CONTENT(FTUEStep_MergeWorkers, BASE(FTUEStep), _onlyFirst)
CONTENT(FTUEStep_OpenBox, BASE(FTUEStep), _boxType, _boxRewardType)
