#pragma once
#include <optional>

#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class ObstacleFactory;
struct ObstaclePreviewTimeSkipEvent;

// While the player selects time skips, previews their effect on the health of each obstacle that is being dug.
class ObstacleTimeSkipPreviewController : public LivingObject {
public:
    ObstacleTimeSkipPreviewController();

private:
    void OnPreviewTimeSkipAmount(const ObstaclePreviewTimeSkipEvent& message);
    void UpdateObstaclePreview(bool start);

    Inject<ObstacleFactory> _obstacleFactory;
    std::optional<TimeSpan> _previewSkipTicks;
};
