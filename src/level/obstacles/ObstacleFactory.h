#pragma once
#include <memory>
#include <typeinfo>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/obstacles/ObstacleInstance.h"

class ConfigService;
class IGridStateInfoProvider;
class IPlayerDataService;
class IWorkerInfoProviderBase;
class SceneObject;
struct LevelLayout;
struct ObstacleSetData;
struct ObstacleSettings;
struct RequestObstacleVisualsEvent;
struct WorkerTargetAssignmentChangedEvent;

// Creates the level's obstacles from its layout, restores their saved state, adds up the damage they take, and breaks
// them. Broken obstacles stay in memory until the level ends.
class ObstacleFactory : public LivingObject, public ITargetInfoProvider {
public:
    ObstacleFactory();
    ~ObstacleFactory() override;

    // `gridObject` and `levelLayout` must outlive the obstacle. `object` is the obstacle's scene object, and may have
    // an ObstacleModel.
    ObstacleInstance* CreateInstance(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout,
                                     SceneObject* object = nullptr);
    void AddObstacleToSaveData(ObstacleInstance& obstacle);
    bool HasSaveData() const { return bool(_obstacleSetData); }
    Event<> OnObstaclesUpdated;  // called when the save is loaded
    const ObstacleSettings& Settings() const { return *_obstacleSettings; }

    // Returns the obstacle that covers the cell, or null.
    ObstacleInstance* TryGetAtPosition(GridVector cell) const;
    ObstacleInstance* TryGetAtPositionIncludingDestroyedObstacles(GridVector cell) const;
    const std::vector<ObstacleInstance*>& RemainingObstaclesByList() const { return _remaining; }
    double GetLowestObstacleHealth() const;  // Returns the lowest MaxHealth, including broken obstacles.
    int TotalCurrentObstacles() const;       // Returns the number of cells still covered by obstacles.
    bool IsObstacleActive(GridVector cell) const override { return TryGetAtPosition(cell); }
    bool IsObstacleDestroyed(GridVector idPos) const;
    const std::vector<GridVector>& DestroyedIds() const;
    bool HasRemainingPremiumRewards() const;
    bool IsFinalGateObstacleAlive() const override;
    int TotalDestroyedBasicObstacles = 0;  // number broken so far in this level

    // Recalculates the damage that workers and abilities do to this obstacle.
    void RefreshObstacleDPS(ObstacleInstance& obstacle);
    void RefreshAllObstacleDamage();  // Recalculates the damage to all remaining obstacles.
    void RefreshAllObstacles();       // Recalculates break times after a change of the damage multiplier.
    bool DisableMinTimersForObstacles = false, ForceMinTimersForObstacles = false;

    // Breaks the obstacle: drops its reward and marks it as destroyed in the save. ObstacleController calls this for
    // obstacles that have no health left.
    void BreakObstacle(ObstacleInstance& obstacle, bool playTransition);
    // Sets the health of the obstacle on this cell to 0, so that it breaks in the next update.
    void DestroyObstacle(GridVector cell) override;

    // These members find and describe the obstacles that workers can dig at.

    bool ForceTargetGateObstacles = false;  // whether workers prefer gates to other targets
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

    // These functions are for debugging. ClearAllObstacles breaks all obstacles of a kind, or only those before the
    // next gate. ClearLastGate breaks the obstacle that covers the last gate.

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
    std::vector<Cell> _cells;  // the cells of all obstacles, sorted for binary search
    Saved<ObstacleSetData> _obstacleSetData;
};
