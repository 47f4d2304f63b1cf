#pragma once
#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class MetaObstacleFactory;
class MetaWumbleInstance;
struct MetaObstacleInstance;

// Lets a Wumble clear its magic obstacle: first a popup presents the Wumble, and then the obstacle breaks. A SaveLock
// is kept meanwhile, so a restart finds the obstacle either standing or gone.
class MagicObstacleActivation : public LivingObject {
public:
    bool CanActivateObstacle(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble) const;
    // Lets the Wumble clear the obstacle, if it can and no other activation runs.
    void Activate(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble);
    bool IsRunning() const { return _isRunning; }

private:
    Task<> ProcessActivationSequenceAsync(GridVector cell, ElementId wumble);
    Task<> PlayActivationMoment(ElementId wumble);

    Inject<MetaObstacleFactory> _metaObstacles;
    bool _isRunning = false, _isMomentOver = false;
};
