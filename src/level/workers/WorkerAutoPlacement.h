#pragma once
#include <optional>
#include <vector>

#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class Crew;
class IApplicationService;
class IGridStateInfoProvider;
class MovableMarkersResolutionHandler;
class ObstacleFactory;
class ObstacleInstance;
class WorkerInstanceBase;
class WorkerMergeResolutionHandler;
struct VizeDozidSaveData;

// A free cell, and the obstacle at which a worker could dig from there.
struct PlacementTargetingTileInfo {
    GridVector NewPosition, NewTarget;
    const ObstacleInstance* Obstacle = nullptr;
};

// Arranges the workers while the king, Vize Dozid, helps to dig. Workers of the same level merge, idle workers walk to
// the best free places, and strong workers without a place relieve weaker ones. These moves happen one after another.
// While a worker walks, only its model moves. Its cell changes at the end, if the move still makes sense then.
class WorkerAutoPlacement : public LivingObject {
public:
    WorkerAutoPlacement();
    void TryAutoRepositionWumbles();
    bool IsArranging() const { return _arranging.running(); }

    std::vector<PlacementTargetingTileInfo> GetAllAvailableTargets() const;
    std::optional<PlacementTargetingTileInfo> GetBestFreePlace() const;

private:
    using Worker = Ref<WorkerInstanceBase>;
    using Workers = std::vector<Worker>;

    Task<> Arrange();
    void ArrangeAtOnce();
    Task<> AutoRepositionWumbles();
    Task<> AutoMergeAllWorkers(Workers workers);
    Task<> AutoMergeWorker(Worker mover, Worker partner);
    Task<> RepositionSpecificWorker(Worker worker);
    Task<> SwapHighestWorkers(Workers workers);
    Task<> SwapWumbles(Worker idle, Worker busy);
    Task<> Walk(Worker worker, GridVector to);
    Task<> WaitForTheFinger();

    bool IsOn() const;
    Workers Participants() const;
    Worker WeakestBelow(const WorkerInstanceBase& idle, const Workers& workers) const;
    bool IsFree(GridVector cell, GridVector target) const;

    Inject<IApplicationService> _applicationService;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Crew> _crew;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Inject<MovableMarkersResolutionHandler> _markers;
    Saved<VizeDozidSaveData> _vizeDozidSaveData;
    Task<> _arranging;
    bool _isRequested = false;  // whether another round was requested since the present one began
    bool _isUnseen = false;     // whether the walks take no time
    bool _hasCaughtUp = false;  // whether the time away is settled; until then, workers stay where the save has them
    bool _isWon = false;
};
