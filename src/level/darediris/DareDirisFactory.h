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

// Makes, merges and removes the dare diris of the level, and knows how many there may be and how much damage they do.
// It has an instance for each dare diri that is out of its box.
class DareDirisFactory : public LivingObject, public IGridBaseOccupiedGroup {
public:
    DareDirisFactory();
    ~DareDirisFactory() override;
    const GlobalDareDiriSettings& Settings() const { return _settings; }
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes variation) const;
    void PreSpawnAssets();

    // These functions give access to the dare diris that the player can move.

    int TotalActiveBombs() const { return int(_bombs.size()); }
    DareDiriInstance& operator[](int index) const { return *_bombs[size_t(index)]; }
    DareDiriInstance* TryGetDareDiriWithId(int id) const;
    DareDiriInstance* TryGetDareDiriAtPosition(GridVector cell, const LivingObject* except = nullptr) const;

    // These functions deal with new dare diris. A new dare diri comes in a box, or at once if it has none.

    bool CanSpawnDareDiri() const;
    float GetDareDiriBonusBoxReplacementSpawnChance() const;
    void CreateDareDiriInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos,
                                DareDiriVariationTypes variation);
    // Adds a dare diri of the best worker's level, in a box.
    void SpawnNewDareDiri(GridVector spawnPos, DareDiriVariationTypes variation);

    // These functions tell how much damage dare diris do, and to which obstacles.

    double GetBaseDamageAtLevel(int levelIndex) const;    // Returns the damage per second of a worker, without bonuses.
    double GetWorkerDamageAtLevel(int levelIndex) const;  // Returns the same damage with all bonuses.
    float GetDamageMultiplier() const;
    double GetExplosiveDamageAtLevel(int levelIndex) const;
    bool CanTargetObstacle(GridVector from, const ObstacleInstance& obstacle) const;
    // Returns null if a dare diri at `from` has no target on the cell.
    ObstacleInstance* TryGetTargetAt(GridVector from, GridVector cell) const;

    // These functions deal with the merging of dare diris.

    static bool CanMergeDareDiris(const DareDiriInstance& first, const DareDiriInstance& second);
    bool CanMergeDareDiris(int firstId, int secondId) const;
    bool TryMergeDareDiris(DareDiriInstance& dragged, DareDiriInstance& standing);
    void SelectAllMergeableDareDiris(int id, bool select);

    // These functions are the three steps of an explosion. After LightFuse, no lookup finds the bomb, but the save
    // still has it, and blossoms and abilities keep off its target. Spend frees the target and removes the bomb from
    // the save, so a new bomb may get its id. OnExplode destroys the bomb.

    void LightFuse(DareDiriInstance& bomb, ObstacleInstance& target);
    void Spend(DareDiriInstance& bomb);
    void OnExplode(DareDiriInstance& bomb);

    void RemoveDareDiri(int id);
    void RemoveAllDareDiris();  // Removes all dare diris, but keeps their records.

    GroupType GetGroupType() const override { return GroupType::DareDiris; }
    // Without `checkAll`, only the dare diri with this id counts.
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
