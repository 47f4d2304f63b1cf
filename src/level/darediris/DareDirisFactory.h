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

// The dare diris of the level: their records, and an instance for each that is out of its box. It makes, merges and
// removes them, and knows how many there may be and how much damage they do.
class DareDirisFactory : public Living, public IGridBaseOccupiedGroup {
public:
    DareDirisFactory();
    ~DareDirisFactory() override;
    const GlobalDareDiriSettings& Settings() const { return _settings; }
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes variation) const;
    void PreSpawnAssets();

    // Those that the player can move, in the order in which they came.
    int TotalActiveBombs() const { return int(_bombs.size()); }
    DareDiriInstance& operator[](int index) const { return *_bombs[size_t(index)]; }
    DareDiriInstance* TryGetDareDiriWithId(int id) const;
    DareDiriInstance* TryGetDareDiriAtPosition(GridVector cell, const Living* except = nullptr) const;

    // New ones. They come in a box, or at once without one.
    bool CanSpawnDareDiri() const;
    float GetDareDiriBonusBoxReplacementSpawnChance() const;
    void CreateDareDiriInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos,
                                DareDiriVariationTypes variation);
    void SpawnNewDareDiri(GridVector spawnPos, DareDiriVariationTypes variation);  // boxed, as good as the best worker

    // Damage.
    double GetBaseDamageAtLevel(int levelIndex) const;    // a worker's, per second
    double GetWorkerDamageAtLevel(int levelIndex) const;  // with all bonuses
    float GetDamageMultiplier() const;
    double GetExplosiveDamageAtLevel(int levelIndex) const;
    bool CanTargetObstacle(GridVector from, const ObstacleInstance& obstacle) const;
    ObstacleInstance* TryGetTargetAt(GridVector from, GridVector cell) const;  // what one from there can blow up here

    // Merging.
    static bool CanMergeDareDiris(const DareDiriInstance& first, const DareDiriInstance& second);
    bool CanMergeDareDiris(int firstId, int secondId) const;
    bool TryMergeDareDiris(DareDiriInstance& dragged, DareDiriInstance& standing);
    void SelectAllMergeableDareDiris(int id, bool select);

    // The three steps of an explosion. With its fuse lit a bomb is found no more, but stays in the save until it is
    // spent; from then on another one may have its id. Until then its target is claimed: nothing may grow there.
    void LightFuse(DareDiriInstance& bomb, ObstacleInstance& target);
    void Spend(DareDiriInstance& bomb);
    void OnExplode(DareDiriInstance& bomb);

    void RemoveDareDiri(int id);
    void RemoveAllDareDiris();  // their records stay

    GroupType GetGroupType() const override { return GroupType::DareDiris; }
    bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const override;  // or: by the one with this id
    int TotalOccupiedBaseSlots() const override { return 0; }
    MovableMarkerInstanceBase* TryGetMarkerAt(GridVector cell, const Living* except) const override {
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
