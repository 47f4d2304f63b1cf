#pragma once
#include "core/save/data/WorkforceData.h"
#include "engine/base/name_hash.h"
#include "engine/base/scope.h"
#include "level/api/IWorker.h"
#include "level/markers/MovableMarkerInstanceBase.h"

class ITimeService;
class WorkerFactoryBase;
class WorkerModelBase;

// A worker or the pet. It stands on a cell and digs at a neighbouring obstacle. If there is none, it eventually falls
// asleep.
class WorkerInstanceBase : public MovableMarkerInstanceBase, public IWorker {
public:
    WorkerInstanceBase(const Saved<WorkerData>& stateData, WorkerModelBase* model, WorkerFactoryBase& factory);

    virtual WorkerTypes WorkerType() const = 0;
    WorkerFactoryBase& WorkerFactory() const { return _factory; }

    // These functions read and write the save record.

    int Id() const override { return _stateData->Id; }
    int LevelIndex() const override { return _stateData->LevelIndex; }
    bool Locked() const override { return _stateData->Locked; }
    GridVector Pos() const override { return _stateData->Pos; }
    std::optional<GridVector> TargetPos() const override { return _stateData->TargetPos; }
    std::optional<GridVector> TargetObstaclePos() const override { return TargetPos(); }
    int64_t LastWorkTimeTicks() const override { return _stateData->LastWorkTimeTicks; }
    void SetLastWorkTimeTicks(int64_t ticks) override { _stateData->LastWorkTimeTicks = ticks; }

    // These functions return the damage per second (DPS). Splash damage hits the obstacle behind the target.

    double GetDPSForLevel(int levelIndex) const override;
    double GetSplashDPSForLevel(int levelIndex) const override;
    double BaseDirectDPS() const;  // Returns the direct damage without bonuses.
    // Returns the splash damage, including bonuses for direct damage but not those for splash damage.
    double BaseSplashDPS() const;
    double TotalDirectDPS() const override { return GetDPSForLevel(LevelIndex()); }
    double TotalSplashDPS() const override { return GetSplashDPSForLevel(LevelIndex()); }
    double DebugDirectDPSMultiplier = 1, DebugSplashDPSMultiplier = 1;

    // These functions change the worker's cell and target, and notify obstacles of a new target.

    void SetGridPosition(GridVector pos) override { _stateData->Pos = pos; }
    void SetTargetPos(std::optional<GridVector> newTarget, bool userInput);
    void SetPositionAndTarget(GridVector pos, std::optional<GridVector> target, bool userInput);
    void UpdateTargetPosEvent(bool userInput) override;
    void ResetTarget() override { SetTargetPos({}, false); }
    GridVector AskWhereToLand(GridVector cell) override;
    void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) override;

    void AdjustLevel(int delta);
    void RefreshLevel(bool levelUp = false);

    // These functions control the worker's animations and effects.

    void UpdateWorkAnim();  // Plays the work animation if the worker has a target, otherwise the idle one.
    void StandIdle();
    void TriggerAnimation(NameHash trigger) override;
    void SetMergeHovering(bool hovering) override;
    void SetMergeAble(bool mergeable) override;
    void OnCelebrate();
    void ResetCelebration();

    // The time (in ticks) at which the idle worker falls asleep; empty if none is set.
    std::optional<int64_t> StartIdleTimeTicks;
    void ResetSleepTimer();
    virtual void SetFallAsleep(bool skipIntro);

protected:
    float LerpSpeed() const override;
    void LookForWork() override;

private:
    WorkerModelBase* WorkerModel() const;
    void OnPickedUp();
    void OnPutDown(MovableMarkerInstanceBase* partner);
    Task<> RefreshLevelWithDelayRandomly();
    void AnnounceTarget(std::optional<GridVector> oldTarget, std::optional<bool> userInput);

    Saved<WorkerData> _stateData;
    WorkerFactoryBase& _factory;
    Inject<ITimeService> _timeService;
};
