#include "level/obstacles/ObstacleInteractionController.h"

#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleUtility.h"
#include "presentation/input/InputService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "ui/api/PopupMessages.h"

ObstacleInteractionController::ObstacleInteractionController()
    : _workerFamilies(_scope->all<IWorkerInfoProviderBase>()) {
    on([this](const LevelLoadedEvent&) { UpdateAllObstacles(); });
    on([this](const WorkerSpawnedEvent&) {
        if (!_hasExistingWorkers) UpdateAllObstacles();
    });
    on([this](const ObstacleCompleteEvent& broken) { UpdateNeighbours(broken.idPos); });
    on([this](const GateOpenedEvent&) { UpdateAllObstacles(); });
    on(&ObstacleInteractionController::OnObstacleTapped);
    on([this](const StayedForRewardEvent& stayed) { _beckoning = Beckon(stayed.Place); });
}

// Shakes an obstacle as if it were hit, to show the player where a reward is hidden. First waits for the camera to get
// there.
Task<> ObstacleInteractionController::Beckon(GridVector cell) {
    constexpr double secondsToArrive = 0.8, secondsBetween = 0.6;
    constexpr int times = 5;
    co_await seconds(secondsToArrive);
    for (int i = 0; i < times && _obstacleFactory->TryGetAtPosition(cell); ++i) {
        publish(ObstacleOnHitEvent{.ObstaclePosId = cell});
        co_await seconds(secondsBetween);
    }
}

void ObstacleInteractionController::UpdateAllObstacles() {
    const std::vector<GridVector> workers = GetAllWorkerPositions(_workerFamilies);
    _hasExistingWorkers = !workers.empty();
    for (ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        UpdateObstacleState(*obstacle, workers);
    }
    for (const GridVector cell : _obstacleFactory->DestroyedIds()) {
        auto* opened = _obstacleFactory->TryGetAtPositionIncludingDestroyedObstacles(cell);
        if (opened && opened->IsAStructure()) opened->SetInteractable(false);
    }
}

void ObstacleInteractionController::UpdateNeighbours(GridVector cell) {
    if (auto* broken = _obstacleFactory->TryGetAtPositionIncludingDestroyedObstacles(cell)) {
        broken->SetInteractable(false);
    } else {
        logError(
            "[ObstacleInteractionController] Obstacle at {} was destroyed but was unable to find the obstacle instace "
            "related to it for update",
            cell.ToString());
    }
    const std::vector<GridVector> workers = GetAllWorkerPositions(_workerFamilies);
    _hasExistingWorkers = !workers.empty();
    for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS) {
        if (auto* obstacle = _obstacleFactory->TryGetAtPosition(cell + side)) UpdateObstacleState(*obstacle, workers);
    }
}

void ObstacleInteractionController::UpdateObstacleState(ObstacleInstance& obstacle,
                                                        const std::vector<GridVector>& workerPositions) {
    obstacle.SetInteractable(_hasExistingWorkers && !obstacle.HasNoHealthRemaining() &&
                             IsObstacleAccessible(obstacle, workerPositions, *_gridStateInfoProvider, true));
}

void ObstacleInteractionController::OnObstacleTapped(const ObstacleTappedEvent& tap) {
    ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPositionIncludingDestroyedObstacles(tap.IdPos);
    if (!obstacle) {
        return logError(
            "[ObstacleInteractionController] Unable to find the Obstacle object that corresponds to the ID {}",
            tap.IdPos.ToString());
    }
    const bool canBeSkipped = _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::Consumables) &&
                              _obstacleFactory->TryGetAtPosition(tap.IdPos) && !obstacle->HoldsTreatBox() &&
                              obstacle->IsBeingAttacked();
    // Floating views count as buttons, which are disabled while the tutorial asks the player to touch something in the
    // level.
    const bool canPressView = Contains(InputService::AllowedTouchableTypes(), WorldSpaceTouchableTypes::UI);
    if (canBeSkipped)
        publish(UIShowInventoryUsePopupEvent{.TargetPos = tap.IdPos, .InitialItemArchetype = ItemArchetype::TimeSkip});
    else {
        if (canPressView) obstacle->PressFloatingView();
        // Shake the obstacle.
        if (!obstacle->IsAStructure()) publish(ObstacleOnHitEvent{.ObstaclePosId = tap.IdPos});
    }
}
