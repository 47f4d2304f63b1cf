#include <algorithm>

#include "ads/api/IVizeDozidService.h"
#include "core/save/CampaignProgress.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "level/api/IWorker.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"

// The part of ObstacleController that applies time skips and offline time to the obstacles.

// Extra time added to each skip, so that no obstacle is left with a sliver of health.
static constexpr int64_t SkipMargin = TicksPerSecond / 10;

template <class Visit>
static void eachWorker(const std::vector<IWorkerInfoProviderBase*>& families, Visit visit) {
    for (const IWorkerInfoProviderBase* family : families) {
        for (int i = 0; i < family->TotalActiveWorkers(); ++i) visit((*family)[i]);
    }
}

void ObstacleController::TriggerTimeSkip(const TriggerTimeSkipEvent& skip) {
    if (!_obstacleFactory->HasSaveData()) return;
    AnnounceTargets();
    ApplySkippedTime(skip.TimeSkipMethod, SecondsToTicks(skip.SecondsToSkip));
}

void ObstacleController::AnnounceTargets() {
    eachWorker(_workerFamilies, [](IWorker& worker) { worker.UpdateTargetPosEvent(false); });
}

// Returns the time until which obstacles take damage: now, or the end of the level's event if that is earlier.
int64_t ObstacleController::LastMomentOfWork() const {
    return _campaignProgress->LastMomentUntil(_timeService->Now()).Ticks();
}

// Returns the time up to which all damage has been applied. Right after the level has been loaded, this comes from the
// workers' save records.
int64_t ObstacleController::WorkedUntilTicks() const {
    if (_workedUntilTicks) return _workedUntilTicks;
    int64_t last = 0;
    for (const IWorkerInfoProviderBase* family : _workerFamilies)
        last = std::max(last, family->GetLastWorkerAttackedTicks());
    return last ? last : LastMomentOfWork();
}

void ObstacleController::MarkTimeAsWorked() {
    _workedUntilTicks = LastMomentOfWork();
    eachWorker(_workerFamilies, [this](IWorker& worker) {
        if (worker.TargetPos()) worker.SetLastWorkTimeTicks(_workedUntilTicks);
    });
}

void ObstacleController::ApplySkippedTime(TimeSkipMethodTypes method, int64_t skippedTicks) {
    const bool isReal = method == TimeSkipMethodTypes::Offline;
    const int64_t from = WorkedUntilTicks(), to = LimitTicks(__int128(LastMomentOfWork()) + skippedTicks);
    MarkTimeAsWorked();  // Do this first, so that the same time is not simulated twice.
    if (from < to) WorkOff(from, to, {.isReal = isReal, .isShown = !isReal});
}

void ObstacleController::WorkOff(int64_t from, int64_t to, Unseen how) {
    for (int64_t at = from, end = to + SkipMargin; at < end;) {
        if (how.isReal) _replayedTicks = std::min(at, to);
        const int64_t farewell = how.isReal ? LetHelpersLeave(at) : INT64_MAX;
        const OfflineWorkStepEvent step{DateTime(at), DateTime(end)};
        if (how.isReal) publish(step);
        AnnounceTargets();
        const int64_t ticks = std::min(TicksUntilNextBreak(step.Until.Ticks() - at), farewell);
        at += ticks;
        if (how.isReal) _replayedTicks = std::min(at, to);
        TakeTimeAway(ticks, how.isShown);
    }
    _replayedTicks.reset();
}

// Sends the king and the pet home if their time is up by `at`. Returns the number of ticks until the next of them
// leaves.
int64_t ObstacleController::LetHelpersLeave(int64_t at) {
    const auto ticksLeft = [at](DateTime end) { return end.Ticks() > at ? end.Ticks() - at : INT64_MAX; };
    if (_vizeDozidService->GetExpireTime().Ticks() <= at) _vizeDozidService->DisableDizur();
    _jubbleBoneRaceService->SendPetHomeInTime(DateTime(at));
    return std::min(ticksLeft(_vizeDozidService->GetExpireTime()),
                    ticksLeft(_jubbleBoneRaceService->GetPetExpireTime()));
}

DateTime ObstacleController::TimeOfWork() const {
    return _replayedTicks ? DateTime(*_replayedTicks) : _timeService->Now();
}

int64_t ObstacleController::TicksUntilNextBreak(int64_t atMost) {
    _obstacleFactory->RefreshAllObstacleDamage();
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        // Skip obstacles that take no damage or have no health left: they must not end the step.
        if (!obstacle->IsTargetable() || obstacle->CurrentTotalDPSApplied() <= 0 || obstacle->HealthLeft() <= 0)
            continue;
        const std::optional<TimeSpan> left = obstacle->TimeTillDestroy();
        if (left && left->Ticks >= 1) atMost = std::min(atMost, left->Ticks);
    }
    return atMost;
}

void ObstacleController::TakeTimeAway(int64_t ticks, bool playTransition) {
    const double seconds = TicksToSeconds(ticks);
    struct Work {
        ObstacleInstance* obstacle;
        double damage;
    };
    std::vector<Work> works;
    for (ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        if (obstacle->CurrentTotalDPSApplied() <= 0) continue;
        const double direct = seconds * (obstacle->CurrentDirectDPSApplied() + obstacle->CurrentBonusDPSApplied());
        const double splash = std::max(SplashDamageTo(*obstacle, seconds), 0.0);
        works.push_back({obstacle, (direct + splash) * obstacle->DPSDamageMultiplier()});
    }
    std::vector<ObstacleInstance*> broken;
    for (const auto [obstacle, damage] : works) {
        const std::optional<TimeSpan> left = obstacle->TimeTillDestroy();
        obstacle->ForceApplyDamage(left && left->Ticks <= ticks ? obstacle->HealthLeft() : damage, playTransition);
        if (obstacle->HasNoHealthRemaining()) broken.push_back(obstacle);
    }
    Break(broken, playTransition);
}

// Only the pet does splash damage. The splash damage ends when the pet's own target breaks.
double ObstacleController::SplashDamageTo(const ObstacleInstance& obstacle, double seconds) const {
    double damage = 0;
    for (const auto& [cell, dps] : obstacle.SplashDmgDPSDependencies()) {
        const ObstacleInstance* source = _obstacleFactory->TryGetAtPosition(cell);
        if (!source || !source->IsTargetable()) continue;
        const double own = seconds * (source->CurrentBonusDPSApplied() + source->CurrentDirectDPSApplied());
        const double share = source->HealthLeft() > own ? 1 : source->HealthLeft() / own;
        damage += seconds * (dps + source->CurrentBonusDPSApplied()) * share;
    }
    return damage;
}
