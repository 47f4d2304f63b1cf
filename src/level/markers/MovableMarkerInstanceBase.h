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

// The state of something that the player drags about the grid: a worker, the pet or a dare diri. It is kept in a save
// record, and shown by a model, which may be missing.
class MovableMarkerInstanceBase : public LivingObject {
public:
    explicit MovableMarkerInstanceBase(MovableMarkerModelBase* model);

    virtual std::string AnalyticNameIdentifier() const = 0;
    virtual std::string AnalyticStyleIdentifier() const = 0;
    virtual MovableMarkerTypes MarkerType() const = 0;
    virtual int Id() const = 0;
    virtual int LevelIndex() const = 0;
    virtual bool Locked() const = 0;  // Tells whether the marker is still in its box.
    // Tells whether the marker is on the grid. The pet is not always there.
    virtual bool IsActive() const { return true; }
    virtual GridVector Pos() const = 0;
    virtual std::optional<GridVector> TargetObstaclePos() const = 0;
    virtual double GetDPSForLevel(int levelIndex) const = 0;
    virtual double GetSplashDPSForLevel(int levelIndex) const = 0;
    static constexpr int HighestNewLevel = 99;
    bool IsMaxLevel() const { return LevelIndex() > HighestNewLevel; }

    // A marker with LockMerging takes no part in merges.
    MovableMarkerStatus Status() const { return _status; }
    void AddStatus(MovableMarkerStatus status) { _status |= status; }
    void RemoveStatus(MovableMarkerStatus status) { _status = _status & ~status; }
    bool WillMergeWith(const MovableMarkerInstanceBase* equal) const {
        return equal && !Contains(_status | equal->_status, MovableMarkerStatus::LockMerging);
    }

    virtual void SetGridPosition(GridVector pos) = 0;
    // Moves the marker to another cell without a drag. Its model follows, and a worker looks for work there. Currency
    // on `announced` is collected, and abilities there are set off. If `announced` is empty, this happens on `cell`.
    void StepTo(GridVector cell, std::optional<GridVector> announced = {});
    void LeaveTakenCell(const IGridStateInfoProvider& grid);  // Called when the level starts.
    virtual void ResetTarget() = 0;
    // Shows whether the player holds a marker over this one that would merge with it.
    virtual void SetMergeHovering(bool hovering) = 0;
    GridVector TargetDirection;  // the direction in which the marker prefers to dig

    // These functions are called when the player drops the marker. AskWhereToLand lets others choose a better cell than
    // `cell`, and returns the chosen one. Land puts the marker there. If there is a `partner`, the two merge.

    virtual GridVector AskWhereToLand(GridVector cell) = 0;
    virtual void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) = 0;

    // While the player holds the marker, buttons do not react. So he cannot press a button by letting the marker go
    // over it.
    void BlockInput();
    void UnBlockInput() { _buttons = {}; }

    // These functions deal with the model of the marker.

    MovableMarkerModelBase* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void SetModelPosition(GridVector pos);  // Puts the model on this cell at once, and ends its move.
    // Tells whether the marker can be moved from its cell to `destinationPos`. The present place of its model does not
    // matter. Returns false without a model.
    bool IsClearPathToGridPosition(GridVector destinationPos) const;
    void SetCanBeTouchedByPlayer(bool canBeTouched);
    virtual void SetMergeAble(bool mergeable);
    virtual void TriggerAnimation(NameHash trigger);
    virtual void DestroyModel();

    // Moves only the model. A new move ends the previous one, and its task.
    Task<> MoveToPositionOverTime(GridVector targetPos);
    Task<> MoveToPositionOverTime(Vec3 startPos, Vec3 targetPos, bool force0Y = true,
                                  std::optional<float> seconds = {});

protected:
    virtual float LerpSpeed() const = 0;  // Returns the seconds that a move takes.
    virtual void LookForWork() {}

private:
    Ref<MovableMarkerModelBase> _model;
    MovableMarkerStatus _status = MovableMarkerStatus::None;
    InputBlockerHolder _buttons;
    int _moves = 0;
};
