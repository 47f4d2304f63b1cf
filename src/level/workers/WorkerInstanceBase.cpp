#include "level/workers/WorkerInstanceBase.h"

#include "ads/api/VizeDozidMessages.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeSpan.h"
#include "core/util/Random.h"
#include "level/api/WorkerMessages.h"
#include "level/markers/MovableMarkerSettingsBase.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerModelBase.h"

WorkerInstanceBase::WorkerInstanceBase(const Saved<WorkerData>& stateData, WorkerModelBase* model,
                                       WorkerFactoryBase& factory)
    : MovableMarkerInstanceBase(model), _stateData(stateData), _factory(factory) {
    on([this](const OnVizeDozidVisualsUpdatedEvent&) { run(RefreshLevelWithDelayRandomly()); });
    if (TargetPos()) TargetDirection = *TargetPos() - Pos();
    if (!model) return;
    model->OnPickedUp = callback(&WorkerInstanceBase::OnPickedUp);
    model->OnPutDown = callback(&WorkerInstanceBase::OnPutDown);
}

WorkerModelBase* WorkerInstanceBase::WorkerModel() const { return static_cast<WorkerModelBase*>(Model()); }

float WorkerInstanceBase::LerpSpeed() const { return _factory.GlobalSettings().LerpAnimationDuration; }

double WorkerInstanceBase::BaseDirectDPS() const { return _factory.GetWorkerDirectDPSAtLevel(LevelIndex()); }

double WorkerInstanceBase::BaseSplashDPS() const {
    return TotalDirectDPS() * _factory.GetWorkerSplashMultiplierAtLevel(LevelIndex());
}

double WorkerInstanceBase::GetDPSForLevel(int levelIndex) const {
    return _factory.GetTotalDirectDPSWithAllBonusesAdded(_factory.GetWorkerDirectDPSAtLevel(levelIndex)) *
           DebugDirectDPSMultiplier;
}

double WorkerInstanceBase::GetSplashDPSForLevel(int levelIndex) const {
    const double share = _factory.GetWorkerSplashMultiplierAtLevel(levelIndex);
    if (share <= 0) return 0;
    return _factory.GetTotalSplashDPSWithAllBonusesAdded(GetDPSForLevel(levelIndex) * share) * DebugSplashDPSMultiplier;
}

void WorkerInstanceBase::SetTargetPos(std::optional<GridVector> newTarget, bool userInput) {
    if (newTarget)
        StartIdleTimeTicks.reset();
    else
        ResetSleepTimer();
    const std::optional<GridVector> oldTarget = TargetPos();
    if (newTarget == oldTarget) return;
    _stateData->SetTargetPos(newTarget);
    if (newTarget) publish(StartWorkOnObstacleEvent{*newTarget, Id()});
    AnnounceTarget(oldTarget, userInput);
}

void WorkerInstanceBase::AnnounceTarget(std::optional<GridVector> oldTarget, std::optional<bool> userInput) {
    publish(WorkerTargetAssignmentChangedEvent{TargetPos(), oldTarget, userInput, TotalSplashDPS() > 0});
}

void WorkerInstanceBase::UpdateTargetPosEvent(bool userInput) { AnnounceTarget(TargetPos(), userInput); }

void WorkerInstanceBase::SetPositionAndTarget(GridVector pos, std::optional<GridVector> target, bool userInput) {
    SetGridPosition(pos);
    SetTargetPos(target, userInput);
    UpdateTargetPosEvent(userInput);
}

void WorkerInstanceBase::LookForWork() { publish(UpdateWorkerTargetEvent{Id(), WorkerType()}); }

void WorkerInstanceBase::AdjustLevel(int delta) {
    if (delta == 0) return;
    StartIdleTimeTicks.reset();
    _stateData->LevelIndex += delta;
    RefreshLevel(true);
    if (TargetPos()) AnnounceTarget(TargetPos(), {});
}

void WorkerInstanceBase::RefreshLevel(bool levelUp) {
    if (WorkerModelBase* model = WorkerModel()) model->RefreshLevel(LevelIndex(), levelUp);
}

// Waits up to 0.3 s first, so that the workers do not all change their appearance at once.
Task<> WorkerInstanceBase::RefreshLevelWithDelayRandomly() {
    co_await seconds(LooksRandom->NextInt(300) / 1000.0);
    RefreshLevel();
}

void WorkerInstanceBase::UpdateWorkAnim() {
    const std::optional<GridVector> target = TargetPos();
    if (!target) return StandIdle();
    StartIdleTimeTicks.reset();
    if (WorkerModelBase* model = WorkerModel()) model->UpdateWorkAnim(*target - Pos(), target);
}

void WorkerInstanceBase::StandIdle() {
    if (WorkerModelBase* model = WorkerModel()) model->UpdateWorkAnim({}, {});
}

void WorkerInstanceBase::ResetSleepTimer() {
    const float wait = LooksRandom->NextFloat() + _factory.WorkerSleepAnimationIdleInterval();
    StartIdleTimeTicks = _timeService->NowTicks() + Truncate<int64_t>(wait) * TicksPerSecond;
}

void WorkerInstanceBase::SetFallAsleep(bool skipIntro) {
    WorkerModelBase* model = WorkerModel();
    if (!model) return;
    StartIdleTimeTicks.reset();
    model->TriggerAnimation(skipIntro ? WorkerAnimationParameters::ASLEEP : WorkerAnimationParameters::SLEEP);
}

void WorkerInstanceBase::TriggerAnimation(NameHash trigger) {
    if (trigger == WorkerAnimationParameters::ASLEEP) return SetFallAsleep(true);
    MovableMarkerInstanceBase::TriggerAnimation(trigger);
}

void WorkerInstanceBase::SetMergeAble(bool mergeable) {
    if (mergeable)
        StartIdleTimeTicks.reset();
    else
        ResetSleepTimer();
    MovableMarkerInstanceBase::SetMergeAble(mergeable);
}

void WorkerInstanceBase::SetMergeHovering(bool hovering) {
    if (hovering)
        StartIdleTimeTicks.reset();
    else
        ResetSleepTimer();
    if (WorkerModelBase* model = WorkerModel()) model->SetMergeHovering(hovering);
}

void WorkerInstanceBase::OnCelebrate() {
    if (WorkerModelBase* model = WorkerModel()) model->TriggerCelebration();
}

void WorkerInstanceBase::ResetCelebration() {
    if (WorkerModelBase* model = WorkerModel()) model->ResetCelebration();
}

void WorkerInstanceBase::OnPickedUp() {
    SetTargetPos({}, false);
    publish(WorkerPickedUpByPlayerEvent{Id(), WorkerType()});
    BlockInput();
}

void WorkerInstanceBase::OnPutDown(MovableMarkerInstanceBase* partner) {
    const bool willMerge = WillMergeWith(partner);
    if (willMerge) {
        const auto* other = static_cast<WorkerInstanceBase*>(partner);
        publish(MergeWorkersAnalyticEvent{this, WorkerType(), other, other->WorkerType()});
    }
    SetTargetPos({}, false);
    publish(WorkerReleasedFromPlayerTouchEvent{Id(), WorkerType(), willMerge});
    UnBlockInput();
}

GridVector WorkerInstanceBase::AskWhereToLand(GridVector cell) {
    publish(WorkerMovementPreprocessorEvent{Id(), cell, callback([&cell](GridVector better) { cell = better; })});
    return cell;
}

void WorkerInstanceBase::Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) {
    SetModelPosition(cell);
    publish(WorkerMovedFromUserInputEvent{Id(), WorkerType(), finger, ToGridVector(finger), cell, false,
                                          static_cast<WorkerInstanceBase*>(partner)});
}
