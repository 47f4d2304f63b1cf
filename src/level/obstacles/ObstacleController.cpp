#include "level/obstacles/ObstacleController.h"

#include <algorithm>
#include <utility>

#include "ads/api/VizeDozidMessages.h"
#include "core/application/IApplicationService.h"
#include "core/time/ITimeService.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/api/CelebrationMessages.h"

// The longest gap expected between two updates, even on a slow machine. The damage missed during a longer gap is
// simulated in steps.
static constexpr int64_t LongestFrames = 10 * TicksPerSecond;

ObstacleController::ObstacleController() : _workerFamilies(_scope->all<IWorkerInfoProviderBase>()) {
    on([this](const PlayEndLevelCelebrationEvent&) { _stopObstacleDestroying = true; });
    on([this](const ReturnedFromCelebrationEvent&) { _stopObstacleDestroying = false; });
    on(&ObstacleController::TriggerTimeSkip);
    on([this](const RefreshAllObstacleDamageEvent&) { _obstacleFactory->RefreshAllObstacles(); });
    on(_obstacleFactory->OnObstaclesUpdated, [this] {
        const Callback<> update = callback(&ObstacleController::UpdateObstacles);
        _timeService->RemoveBatchTick(update);  // avoid registering the update twice
        _timeService->AddBatchTick(update);
    });
    on(_applicationService->OnApplicationCatchUp, [this] { ApplySkippedTime(TimeSkipMethodTypes::Offline, 0); });
}

int64_t ObstacleController::GetTicksUntilNextDecisionPoint() const {
    int64_t ticks = INT64_MAX;
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        ticks = std::min(ticks, obstacle->GetTicksUntilNextGetCompletionTime(obstacle->CurrentTotalDPSApplied()));
    }
    return ticks;
}

void ObstacleController::UpdateObstacles() {
    if (_stopObstacleDestroying) return;
    const int64_t now = LastMomentOfWork(), from = std::exchange(_workedUntilTicks, now);
    if (from && now - from > LongestFrames) return WorkOff(from, now, {.isReal = true, .isShown = true});
    _obstaclesDestroyedThisFrame.clear();
    const auto& obstacles = _obstacleFactory->RemainingObstaclesByList();
    for (size_t i = 0; i < obstacles.size(); ++i) {
        obstacles[i]->Update(now);
        if (obstacles[i]->HasNoHealthRemaining()) _obstaclesDestroyedThisFrame.push_back(obstacles[i]);
    }
    if (_obstaclesDestroyedThisFrame.empty()) return;
    Break(_obstaclesDestroyedThisFrame, true);
    _obstacleFactory->RefreshAllObstacleDamage();
}

void ObstacleController::Break(const std::vector<ObstacleInstance*>& obstacles, bool playTransition) {
    for (ObstacleInstance* obstacle : obstacles) _obstacleFactory->BreakObstacle(*obstacle, playTransition);
}
