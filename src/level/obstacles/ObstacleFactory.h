#pragma once
#include <memory>
#include <typeinfo>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/obstacles/ObstacleInstance.h"

struct ObstacleSetData;
class ConfigService;
class IGridStateInfoProvider;
class IPlayerDataService;
class IWorkerInfoProviderBase;
class SceneObject;
struct LevelLayout;
struct ObstacleSettings;
struct RequestObstacleVisualsEvent;
struct WorkerTargetAssignmentChangedEvent;

// The obstacles of the level. It makes them from the layout, gives them what the save says, sums up the damage of those
// who dig at them, and removes them when they break. Broken ones are kept until the level ends.
class ObstacleFactory : public Living, public ITargetInfoProvider {
public:
    ObstacleFactory();
    ~ObstacleFactory() override;

    // The obstacle refers to `gridObject` and `levelLayout` for as long as it lives: no temporary ones. `object` is
    // what was spawned for it; it may have an ObstacleModel.
    ObstacleInstance* CreateInstance(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout,
                                     SceneObject* object = nullptr);
    void AddObstacleToSaveData(ObstacleInstance& obstacle);
    bool HasSaveData() const { return bool(_obstacleSetData); }
    Event<> OnObstaclesUpdated;  // once the save is known
    const ObstacleSettings& Settings() const { return *_obstacleSettings; }

    // Lookups. A cell is any that the obstacle covers; null where there is none.
    ObstacleInstance* TryGetAtPosition(GridVector cell) const;
    ObstacleInstance* TryGetAtPositionIncludingDestroyedObstacles(GridVector cell) const;
    const std::vector<ObstacleInstance*>& RemainingObstaclesByList() const { return _remaining; }
    double GetLowestObstacleHealth() const;  // when whole; broken ones count too
    int TotalCurrentObstacles() const;       // cells that are still covered
    bool IsObstacleActive(GridVector cell) const override { return TryGetAtPosition(cell); }
    bool IsObstacleDestroyed(GridVector idPos) const;
    const std::vector<GridVector>& DestroyedIds() const;
    bool HasRemainingPremiumRewards() const;
    bool IsFinalGateObstacleAlive() const override;
    int TotalDestroyedBasicObstacles = 0;  // in this level

    // Damage.
    void RefreshObstacleDPS(ObstacleInstance& obstacle);  // asks everybody who damages it
    void RefreshAllObstacleDamage();                      // asks so for every obstacle
    void RefreshAllObstacles();                           // asks nobody: only the multiplier has changed
    bool DisableMinTimersForObstacles = false, ForceMinTimersForObstacles = false;

    // The end of an obstacle: it pays, is broken in the save, and leaves the grid. ObstacleController does this to all
    // that have no health left.
    void BreakObstacle(ObstacleInstance& obstacle, bool playTransition);
    void DestroyObstacle(GridVector cell) override;  // takes its health

    // Targets of workers.
    bool ForceTargetGateObstacles = false;  // gates come first
    bool IsViableTargetAt(GridVector cell) const override;
    bool IsViableDestructableTargetAt(GridVector cell) const;
    double GetObstacleHealthAt(GridVector cell) const;
    std::optional<GridVector> TryGetAdjacentTargetForPosition(GridVector workerPos,
                                                              GridVector targetDir) const override;
    std::optional<GridVector> TryGetSideOfTarget(GridVector target, GridVector workerPos) const override;
    std::optional<GridVector> TryGetLowestViableTargets(GridVector workerPos) const;
    std::vector<WorkPosition> GetAllAvailableWorkPositions() const override;
    SceneObject* TryGetObstacleAtTransform(GridVector cell) const override;
    bool ShouldAlwaysCritOnHit(GridVector cell) const override;
    std::optional<int> TryGetObstacleGroupCount(GridVector cell) const override;

    // For testers: break the next ones of a kind, up to the next gate if that is wanted.
    Task<> ClearAllObstacles(ObstacleKinds kind, bool onlyToNextCheckpoint);
    void ClearLastGate();

private:
    struct Cell {
        GridVector pos;
        ObstacleInstance* obstacle;
    };
    void AnswerVisuals(const RequestObstacleVisualsEvent& request);
    void PlayDestroyParticle(const ObstacleInstance& obstacle);
    void RegisterStateData();
    void ApplyDestroyedObstacles();
    void OnWorkerAssignmentChanged(const WorkerTargetAssignmentChangedEvent& change);
    void RefreshUntargeted(GridVector cell, bool userInput);
    void RefreshTargeted(GridVector cell, bool userInput, bool direct);
    double GatherBonusDamage(ObstacleInstance& obstacle, double directDPS, double splashDPS);

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<IPlayerDataService> _playerDataService;
    std::vector<IWorkerInfoProviderBase*> _workerFamilies;
    std::unique_ptr<ObstacleSettings> _defaultSettings;
    const ObstacleSettings* _obstacleSettings;
    std::vector<std::unique_ptr<ObstacleInstance>> _obstacles;
    std::vector<ObstacleInstance*> _remaining;
    std::vector<Cell> _cells;  // of all obstacles, in order
    Saved<ObstacleSetData> _obstacleSetData;
};
