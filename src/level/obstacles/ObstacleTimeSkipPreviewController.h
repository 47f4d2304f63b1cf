#pragma once
#include <optional>

#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class ObstacleFactory;
struct ObstaclePreviewTimeSkipEvent;

// While the player chooses time skips, shows on each attacked obstacle how much health they would leave.
class ObstacleTimeSkipPreviewController : public LivingObject {
public:
    ObstacleTimeSkipPreviewController();

private:
    void OnPreviewTimeSkipAmount(const ObstaclePreviewTimeSkipEvent& message);
    void UpdateObstaclePreview(bool start);

    Inject<ObstacleFactory> _obstacleFactory;
    std::optional<TimeSpan> _previewSkipTicks;
};
