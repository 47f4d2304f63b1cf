#include "level/obstacles/ObstacleTimeSkipPreviewController.h"

#include "engine/base/game.h"
#include "level/obstacles/ObstacleFactory.h"
#include "rewards/api/TimeSkipMessages.h"

ObstacleTimeSkipPreviewController::ObstacleTimeSkipPreviewController() {
    on(&ObstacleTimeSkipPreviewController::OnPreviewTimeSkipAmount);
    // Update the preview late in the frame, after the obstacles have updated their health bars.
    on(Game::current().phase(Phase::LateUpdate), [this] {
        if (_previewSkipTicks) UpdateObstaclePreview(false);
    });
}

void ObstacleTimeSkipPreviewController::OnPreviewTimeSkipAmount(const ObstaclePreviewTimeSkipEvent& message) {
    _previewSkipTicks = message.IsActive ? std::optional(TimeSpan{message.SkippedTicks}) : std::nullopt;
    UpdateObstaclePreview(true);
}

void ObstacleTimeSkipPreviewController::UpdateObstaclePreview(bool start) {
    for (ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        if (obstacle->IsBeingAttacked() || !_previewSkipTicks) obstacle->PreviewConsumedTime(_previewSkipTicks, start);
    }
}
