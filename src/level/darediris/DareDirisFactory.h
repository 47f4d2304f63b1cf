#pragma once
#include <memory>

#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/grid/IGridBaseOccupiedGroup.h"

class ConfigService;
class ICardInfo;
class IGridStateInfoProvider;
class ITimeService;
class LevelKit;
class ObstacleFactory;
class ObstacleInstance;
class SystemUnlockingService;
class WorkerFactory;
class WorkerMergeResolutionHandler;
struct DareDiriVisual;
struct GlobalDareDiriSettings;
struct LevelThemeVisuals;

// Creates, merges and removes the level's dare diris (bombs), and calculates their damage and spawn limits. Bombs that
// are still in a box have a save record but no instance.
class DareDirisFactory : public LivingObject, public IGridBaseOccupiedGroup {
public:
    DareDirisFactory();
    ~DareDirisFactory() override;
    const GlobalDareDiriSettings& Settings() const { return _settings; }
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes variation) const;
    void PreSpawnAssets();

    // These functions look up the bombs that the player can move.

    int TotalActiveBombs() const { return int(_bombs.size()); }
    DareDiriInstance& operator[](int index) const { return *_bombs[size_t(index)]; }
    DareDiriInstance* TryGetDareDiriWithId(int id) const;
    DareDiriInstance* TryGetDareDiriAtPosition(GridVector cell, const LivingObject* except = nullptr) const;

    // These functions are for spawning new bombs, either in a box or directly on the grid.

    bool CanSpawnDareDiri() const;
    float GetDareDiriBonusBoxReplacementSpawnChance() const;
    void CreateDareDiriInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos,
                                DareDiriVariationTypes variation);
    // Spawns a bomb in a box. The bomb has the level of the highest-level worker.
    void SpawnNewDareDiri(GridVector spawnPos, DareDiriVariationTypes variation);

    // These functions calculate the damage of bombs and find their targets.

    double GetBaseDamageAtLevel(int levelIndex) const;    // Returns a worker's damage per second, without bonuses.
    double GetWorkerDamageAtLevel(int levelIndex) const;  // Returns a worker's damage per second, with all bonuses.
    float GetDamageMultiplier() const;
    double GetExplosiveDamageAtLevel(int levelIndex) const;
    bool CanTargetObstacle(GridVector from, const ObstacleInstance& obstacle) const;
    // Returns the obstacle on `cell`, or null if there is none that a bomb at `from` can target.
    ObstacleInstance* TryGetTargetAt(GridVector from, GridVector cell) const;

    // Bombs can only be merged if they have the same level, below the maximum.

    static bool CanMergeDareDiris(const DareDiriInstance& first, const DareDiriInstance& second);
    bool CanMergeDareDiris(int firstId, int secondId) const;
    bool TryMergeDareDiris(DareDiriInstance& dragged, DareDiriInstance& standing);
    void SelectAllMergeableDareDiris(int id, bool select);

    // These functions are the three steps of an explosion:
    //  - LightFuse reserves the target, which blossoms and abilities then avoid. Lookups no longer find the bomb, but
    //    it stays in the save.
    //  - Spend releases the target and removes the bomb from the save. Its ID can then be reused.
    //  - OnExplode destroys the bomb.

    void LightFuse(DareDiriInstance& bomb, ObstacleInstance& target);
    void Spend(DareDiriInstance& bomb);
    void OnExplode(DareDiriInstance& bomb);

    void RemoveDareDiri(int id);
    void RemoveAllDareDiris();  // Removes all bombs that the player can move. They stay in the save.

    GroupType GetGroupType() const override { return GroupType::DareDiris; }
    // Without `checkAll`, checks only the bomb with this ID.
    bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const override;
    int TotalOccupiedBaseSlots() const override { return 0; }
    MovableMarkerInstanceBase* TryGetMarkerAt(GridVector cell, const LivingObject* except) const override {
        return TryGetDareDiriAtPosition(cell, except);
    }

private:
    using Instances = std::vector<std::unique_ptr<DareDiriInstance>>;
    void Load(const Saved<DareDirisMapData>& section);
    DareDiriInstance& MakeInstance(const Saved<DareDiriData>& record);
    void BringIntoPlay(const Saved<DareDiriData>& record);
    void ReleaseFromBox(int id);
    Saved<DareDiriData> FindRecord(int id) const;
    bool IsAboutToBurstAt(GridVector cell) const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<ICardInfo> _cardInfo;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<ITimeService> _timeService;
    Inject<LevelKit> _levelKit;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<WorkerFactory> _workerFactory;
    Inject<WorkerMergeResolutionHandler> _workerMerges;
    const GlobalDareDiriSettings& _settings;
    Saved<DareDirisMapData> _mapData;
    Instances _bombs, _exploding;
};
