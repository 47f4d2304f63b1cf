#pragma once
#include <optional>

#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class ObstacleFactory;
struct ObstaclePreviewTimeSkipEvent;

// While the player chooses time skips, lets every obstacle that is being dug show what they would leave of it.
class ObstacleTimeSkipPreviewController : public Living {
public:
    ObstacleTimeSkipPreviewController();

private:
    void OnPreviewTimeSkipAmount(const ObstaclePreviewTimeSkipEvent& message);
    void UpdateObstaclePreview(bool start);

    Inject<ObstacleFactory> _obstacleFactory;
    std::optional<TimeSpan> _previewSkipTicks;
};
