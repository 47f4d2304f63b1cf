#pragma once
#include <optional>
#include <string>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/base/name_hash.h"
#include "engine/base/task.h"
#include "presentation/api/InputBlocks.h"

class IGridStateInfoProvider;
class MovableMarkerModelBase;

ENUM(MovableMarkerStatus, None = 0, LockMerging = 1)
FLAGS(MovableMarkerStatus)

// Base class of everything that the player can drag around the grid: workers, the pet and bombs (Dare Diris). The state
// is in a save record. The model that shows it may be null.
class MovableMarkerInstanceBase : public LivingObject {
public:
    explicit MovableMarkerInstanceBase(MovableMarkerModelBase* model);

    virtual std::string AnalyticNameIdentifier() const = 0;
    virtual std::string AnalyticStyleIdentifier() const = 0;
    virtual MovableMarkerTypes MarkerType() const = 0;
    virtual int Id() const = 0;
    virtual int LevelIndex() const = 0;
    virtual bool Locked() const = 0;  // Returns whether the marker is still in its box.
    // Returns whether the marker is on the grid. This is false while the pet is away.
    virtual bool IsActive() const { return true; }
    virtual GridVector Pos() const = 0;
    virtual std::optional<GridVector> TargetObstaclePos() const = 0;
    virtual double GetDPSForLevel(int levelIndex) const = 0;
    virtual double GetSplashDPSForLevel(int levelIndex) const = 0;
    static constexpr int HighestNewLevel = 99;
    bool IsMaxLevel() const { return LevelIndex() > HighestNewLevel; }

    // A marker with the status LockMerging cannot be merged.
    MovableMarkerStatus Status() const { return _status; }
    void AddStatus(MovableMarkerStatus status) { _status |= status; }
    void RemoveStatus(MovableMarkerStatus status) { _status = _status & ~status; }
    bool WillMergeWith(const MovableMarkerInstanceBase* equal) const {
        return equal && !Contains(_status | equal->_status, MovableMarkerStatus::LockMerging);
    }

    virtual void SetGridPosition(GridVector pos) = 0;
    // Moves the marker to another cell without a drag. A worker then looks for work there. Also collects any currency
    // and triggers any ground effects on `announced`, which defaults to `cell`.
    void StepTo(GridVector cell, std::optional<GridVector> announced = {});
    // Moves the marker if its cell is taken or outside the grid. Called at the start of the level.
    void LeaveTakenCell(const IGridStateInfoProvider& grid);
    virtual void ResetTarget() = 0;
    // Previews a merge while the player holds a matching marker over this one.
    virtual void SetMergeHovering(bool hovering) = 0;
    GridVector TargetDirection;  // preferred digging direction

    // These functions are called when the player drops the marker. AskWhereToLand lets listeners replace the target
    // cell, and returns the final one. Land puts the marker there, and merges it with `partner` if there is one.

    virtual GridVector AskWhereToLand(GridVector cell) = 0;
    virtual void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) = 0;

    // Blocks button taps while the player drags the marker; see InputService::CanTap.
    void BlockInput();
    void UnBlockInput() { _buttons = {}; }

    // These functions control the marker's model.

    MovableMarkerModelBase* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void SetModelPosition(GridVector pos);  // Moves the model instantly, and cancels any animated move.
    // Returns whether the marker can be moved from its cell to `destinationPos`. Returns false if there is no model.
    bool IsClearPathToGridPosition(GridVector destinationPos) const;
    void SetCanBeTouchedByPlayer(bool canBeTouched);
    virtual void SetMergeAble(bool mergeable);
    virtual void TriggerAnimation(NameHash trigger);
    virtual void DestroyModel();

    // Animates the model to a position; the marker's cell does not change. A new move cancels the previous one and ends
    // its task.
    Task<> MoveToPositionOverTime(GridVector targetPos);
    Task<> MoveToPositionOverTime(Vec3 startPos, Vec3 targetPos, bool force0Y = true,
                                  std::optional<float> seconds = {});

protected:
    virtual float LerpSpeed() const = 0;  // Returns the duration of a move, in seconds.
    virtual void LookForWork() {}

private:
    Ref<MovableMarkerModelBase> _model;
    MovableMarkerStatus _status = MovableMarkerStatus::None;
    InputBlockerHolder _buttons;
    int _moves = 0;
};
