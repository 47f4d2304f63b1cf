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

// A free cell, and an obstacle that a worker could dig at from there.
struct PlacementTargetingTileInfo {
    GridVector NewPosition, NewTarget;
    const ObstacleInstance* Obstacle = nullptr;
};

// Arranges the workers automatically while the king (Vize Dozid) helps to dig. Merges workers of the same level, sends
// idle workers to the best free cells, and swaps strong idle workers with weaker busy ones.
//
// During a move, only the worker's model walks. Its cell changes on arrival, if the move is still valid.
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
    bool _isRequested = false;  // whether to run another pass after the current one
    bool _isInstant = false;    // whether workers move instantly instead of walking
    bool _hasCaughtUp = false;  // set when offline progress is applied; until then, workers keep their saved cells
    bool _isWon = false;
};
