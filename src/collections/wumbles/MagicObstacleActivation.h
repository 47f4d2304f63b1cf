#pragma once
#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class MetaObstacleFactory;
class MetaWumbleInstance;
struct MetaObstacleInstance;

// Lets a Wumble clear its magic obstacle: it has its moment in the activation popup, and then the obstacle breaks.
// Nothing is saved meanwhile, so a restart finds the obstacle either standing or gone.
class MagicObstacleActivation : public Living {
public:
    bool CanActivateObstacle(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble) const;
    void Activate(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble);  // if it can
    bool IsRunning() const { return _isRunning; }

private:
    Task<> ProcessActivationSequenceAsync(GridVector cell, ElementId wumble);
    Task<> PlayActivationMoment(ElementId wumble);

    Inject<MetaObstacleFactory> _metaObstacles;
    bool _isRunning = false, _isMomentOver = false;
};
