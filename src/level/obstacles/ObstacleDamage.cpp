#include <algorithm>

#include "level/api/IWorker.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"

// The part of ObstacleFactory that calculates how much damage per second each obstacle takes from workers and
// abilities.

void ObstacleFactory::RefreshObstacleDPS(ObstacleInstance& obstacle) {
    const std::vector<GridVector>& cells = obstacle.OccupyingGridPositions();
    double direct = 0, splashTotal = 0;
    std::vector<SplashDamage> splash;
    for (const IWorkerInfoProviderBase* family : _workerFamilies) {
        for (int i = 0; i < family->TotalActiveWorkers(); ++i) {
            const IWorker& worker = (*family)[i];
            const std::optional<GridVector> target = worker.TargetPos();
            if (target && std::ranges::find(cells, *target) != cells.end()) direct += worker.TotalDirectDPS();
        }
        for (const IWorker* worker : family->GetWorkersApplyingSplashDMGToPosition(cells)) {
            const std::optional<GridVector> source = worker->TargetPos();
            if (!source || !IsViableTargetAt(*source)) continue;
            const double dps = worker->TotalSplashDPS();
            splashTotal += dps;
            const auto known = std::ranges::find(splash, *source, &SplashDamage::Source);
            if (known == splash.end())
                splash.push_back({*source, dps});
            else
                known->DPS = dps;
        }
    }
    const double bonus = GatherBonusDamage(obstacle, direct, splashTotal);
    const bool damaged = splashTotal > 0 || direct > 0 || bonus > 0;
    if (damaged && !obstacle.StateData()) AddObstacleToSaveData(obstacle);
    if (damaged)
        obstacle.UpdateAppliedDPS(direct, bonus, std::move(splash));
    else
        obstacle.UpdateAppliedDPS(0, 0, {});
}

double ObstacleFactory::GatherBonusDamage(ObstacleInstance& obstacle, double directDPS, double splashDPS) {
    double bonus = 0;
    obstacle.AlwaysCritOnHit = false;
    for (const auto& answer : askAll<RequestedObstacleBonusDamageEvent>(
             RequestObstacleBonusDamageEvent{obstacle.IdPos(), directDPS, splashDPS})) {
        if (answer.IdPos != obstacle.IdPos()) continue;
        bonus += answer.Damage;
        obstacle.AlwaysCritOnHit = true;
    }
    return bonus;
}

// Iterates over a copy of the list, in case an event handler breaks an obstacle during the loop.
void ObstacleFactory::RefreshAllObstacleDamage() {
    for (ObstacleInstance* obstacle : std::vector(_remaining)) RefreshObstacleDPS(*obstacle);
}

void ObstacleFactory::RefreshAllObstacles() {
    for (ObstacleInstance* obstacle : _remaining) obstacle->RefreshDPS();
}

void ObstacleFactory::OnWorkerAssignmentChanged(const WorkerTargetAssignmentChangedEvent& change) {
    const bool userInput = change.userInput.value_or(false);
    if (change.oldObstaclePos && change.oldObstaclePos != change.newObstaclePos) {
        RefreshUntargeted(*change.oldObstaclePos, userInput);
        for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS)
            RefreshUntargeted(*change.oldObstaclePos + side, userInput);
    }
    if (!change.newObstaclePos) return;
    RefreshTargeted(*change.newObstaclePos, userInput, true);
    if (!change.canSplash.value_or(false)) return;
    for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS)
        RefreshTargeted(*change.newObstaclePos + side, userInput, false);
}

void ObstacleFactory::RefreshUntargeted(GridVector cell, bool userInput) {
    ObstacleInstance* obstacle = TryGetAtPosition(cell);
    if (!obstacle || obstacle->CurrentTotalDPSApplied() <= 0) return;
    RefreshObstacleDPS(*obstacle);
    if (!userInput || obstacle->CurrentTotalDPSApplied() > 0) return;
    publish(ObstacleModifiedAnalyticEvent{.ObstacleInstance = obstacle});
}

void ObstacleFactory::RefreshTargeted(GridVector cell, bool userInput, bool direct) {
    ObstacleInstance* obstacle = TryGetAtPosition(cell);
    if (!obstacle) return;
    RefreshObstacleDPS(*obstacle);
    if (!userInput || obstacle->CurrentTotalDPSApplied() <= 0) return;
    publish(ObstacleModifiedAnalyticEvent{.ObstacleInstance = obstacle,
                                          .ObstacleStatus = direct ? "ASSIGNED" : "SPLASHDMG"});
}
