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
class MovableMarkerInstanceBase : public Living {
public:
    explicit MovableMarkerInstanceBase(MovableMarkerModelBase* model);

    virtual std::string AnalyticNameIdentifier() const = 0;
    virtual std::string AnalyticStyleIdentifier() const = 0;
    virtual MovableMarkerTypes MarkerType() const = 0;
    virtual int Id() const = 0;
    virtual int LevelIndex() const = 0;
    virtual bool Locked() const = 0;                // still in its box
    virtual bool IsActive() const { return true; }  // on the grid; the pet is not always
    virtual GridVector Pos() const = 0;
    virtual std::optional<GridVector> TargetObstaclePos() const = 0;
    virtual double GetDPSForLevel(int levelIndex) const = 0;
    virtual double GetSplashDPSForLevel(int levelIndex) const = 0;
    static constexpr int HighestNewLevel = 99;
    bool IsMaxLevel() const { return LevelIndex() > HighestNewLevel; }

    // One with LockMerging neither takes part in merges nor rises by them.
    MovableMarkerStatus Status() const { return _status; }
    void AddStatus(MovableMarkerStatus status) { _status |= status; }
    void RemoveStatus(MovableMarkerStatus status) { _status = _status & ~status; }
    bool WillMergeWith(const MovableMarkerInstanceBase* equal) const {
        return equal && !Contains(_status | equal->_status, MovableMarkerStatus::LockMerging);
    }

    virtual void SetGridPosition(GridVector pos) = 0;
    // Moves it without the player's hand. It looks for work on its new cell, and its model follows. It takes or
    // sets off what lies there, or on the announced cell if there is one.
    void StepTo(GridVector cell, std::optional<GridVector> announced = {});
    void LeaveTakenCell(const IGridStateInfoProvider& grid);  // when the level starts
    virtual void ResetTarget() = 0;
    virtual void SetMergeHovering(bool hovering) = 0;  // another one that would merge with it is held over it
    GridVector TargetDirection;                        // where it would rather work, from its cell
    // The player drops it. Whoever knows better where it should land says so, and it lands; on a cell where its equal
    // stands the two merge.
    virtual GridVector AskWhereToLand(GridVector cell) = 0;
    virtual void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) = 0;

    // While the player holds it, buttons do not react. The one under the finger that lets go has not been pressed.
    void BlockInput();
    void UnBlockInput() { _buttons = {}; }

    // Its model.
    MovableMarkerModelBase* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void SetModelPosition(GridVector pos);  // ends a move
    // From the cell where it stands, wherever it is seen. False without a model.
    bool IsClearPathToGridPosition(GridVector destinationPos) const;
    void SetCanBeTouchedByPlayer(bool canBeTouched);
    virtual void SetMergeAble(bool mergeable);
    virtual void TriggerAnimation(NameHash trigger);
    virtual void DestroyModel();

    // Moves only the model. A new move ends the one before, where it is; that task is done then too.
    Task<> MoveToPositionOverTime(GridVector targetPos);
    Task<> MoveToPositionOverTime(Vec3 startPos, Vec3 targetPos, bool force0Y = true,
                                  std::optional<float> seconds = {});

protected:
    virtual float LerpSpeed() const = 0;  // seconds of a move
    virtual void LookForWork() {}

private:
    Ref<MovableMarkerModelBase> _model;
    MovableMarkerStatus _status = MovableMarkerStatus::None;
    InputBlockerHolder _buttons;
    int _moves = 0;
};
