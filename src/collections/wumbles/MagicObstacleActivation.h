#pragma once
#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class MetaObstacleFactory;
class MetaWumbleInstance;
struct MetaObstacleInstance;

// Plays the sequence in which a Wumble clears its magic obstacle: a popup presents the Wumble, then the obstacle
// breaks. Holds a SaveLock until the popup is over.
class MagicObstacleActivation : public LivingObject {
public:
    bool CanActivateObstacle(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble) const;
    // Starts the sequence. Does nothing if the Wumble cannot clear the obstacle, or another activation is running.
    void Activate(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble);
    bool IsRunning() const { return _isRunning; }

private:
    Task<> ProcessActivationSequenceAsync(GridVector cell, ElementId wumble);
    Task<> PlayActivationMoment(ElementId wumble);

    Inject<MetaObstacleFactory> _metaObstacles;
    bool _isRunning = false, _isMomentOver = false;
};
