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

// Makes obstacles tappable while workers can reach them. Tapping an obstacle that is being dug can open the time skip
// popup.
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
