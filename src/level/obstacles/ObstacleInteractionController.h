#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IGridStateInfoProvider;
class IWorkerInfoProviderBase;
class ObstacleFactory;
class ObstacleInstance;
class SystemUnlockingService;
struct GridVector;
struct ObstacleTappedEvent;

// Lets the player tap the obstacles that workers reach. A tap on an obstacle that is attacked offers time skips.
class ObstacleInteractionController : public LivingObject {
public:
    ObstacleInteractionController();

private:
    void UpdateAllObstacles();
    void UpdateNeighbours(GridVector cell);
    void UpdateObstacleState(ObstacleInstance& obstacle, const std::vector<GridVector>& workerPositions);
    void OnObstacleTapped(const ObstacleTappedEvent& tap);
    Task<> Beckon(GridVector cell);

    Inject<Scope> _scope;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<SystemUnlockingService> _systemUnlockingService;
    std::vector<IWorkerInfoProviderBase*> _workerFamilies;
    bool _hasExistingWorkers = false;
    Task<> _beckoning;
};
