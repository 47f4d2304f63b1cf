#pragma once
#include <memory>

#include "core/save/data/WorkforceData.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/base/scope.h"
#include "level/api/IBoughtWorkerLevel.h"
#include "level/api/IWorker.h"
#include "level/grid/IGridBaseOccupiedGroup.h"
#include "level/workers/WorkerInstanceBase.h"

class CheckPointStatService;
class ICardInfo;
class IGridStateInfoProvider;
class ITimeService;
class IWorkerSettings;
class LevelKit;
class TreatBoxService;
struct CharacterVisualsScriptableBase;
struct MovableMarkerSettingsBase;
struct ReleaseWorkerEvent;

// Makes and removes the ordinary workers, or the pet, and knows what they cost and how much damage they do. This class
// has an instance for each worker that is out of its box.
class WorkerFactoryBase : public LivingObject,
                          public IWorkerInfoProviderBase,
                          public IGridBaseOccupiedGroup,
                          public IBoughtWorkerLevel {
public:
    // If `settings` is null, there are no workers to buy.
    WorkerFactoryBase(const IWorkerSettings* settings, const MovableMarkerSettingsBase& globalSettings,
                      const CharacterVisualsScriptableBase* visuals);
    ~WorkerFactoryBase() override;

    // These functions give access to the workers that are out of their boxes, in the order in which they came.

    int TotalActiveWorkers() const override { return int(_workers.size()); }
    WorkerInstanceBase& operator[](int index) const override { return *_workers[size_t(index)]; }
    WorkerInstanceBase* TryGetWorkerWithId(int id) const;
    WorkerInstanceBase* TryGetWorkerAtPosition(GridVector cell, const LivingObject* except = nullptr) const;
    WorkerInstanceBase* GetHighestLevelWorker() const;
    std::vector<WorkerInstanceBase*> GetWorkersTargetingPosition(const std::vector<GridVector>& cells) const;
    int GetHighestActiveWorkerLevelIndex() const;  // Returns 0 without active workers.
    int GetLowestActiveWorkerLevelIndex() const;   // Returns the largest int without active workers.

    // Returns the records of all workers, including those in boxes.
    virtual std::vector<Saved<WorkerData>> GetWorkforce() const = 0;
    int GetTotalActiveWorkersAtIndex(int levelIndex) const;  // Counts the ordinary workers that have this level.
    int GetNextFreeId() const;
    bool HasAnyToMerge(int petWumbleLevelIndex) const;  // `petWumbleLevelIndex` is -1 while no pet is active.
    // Tells whether all workers outside boxes have different levels, while others are still in boxes.
    bool HidesPairsInBoxes() const;
    const Saved<WorkforceData>& CurrentWorkforceData() const { return _workforceData; }

    // Makes a worker. It comes in a box, or at once without one. Workers that are not free make the next ones dearer.
    // Returns false if there is no such level.
    bool CreateNewWorkerInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos, int workerId,
                                 bool isFree);
    // Returns the new worker.
    virtual WorkerInstanceBase* SpawnNewWorker(const Saved<WorkerData>& record);
    bool TryRemoveWorkerWithId(int id);
    virtual void RemoveEntireWorkforce();
    void PreSpawnAssets();
    void PreLoadWorkerVisual(int levelIndex) const;

    // These functions tell what the next worker costs, and which level it has.

    double GetNextWorkerCost() const;
    int GetSpawnLevel() const;
    int CurrentSpawnerLevelIndex() const override { return GetSpawnLevel(); }
    float GetNormalisedSpawnerProgressToNextLevel() const { return SpawnerProgress(0); }
    float GetNormalisedSpawnerProgressToNextLevelAtNextUpgrade() const { return SpawnerProgress(1); }

    // These functions tell how much damage the workers do per second.

    bool ForceWorkerMaxDamage = false;
    double GetWorkerDirectDPSAtLevel(int levelIndex) const;
    virtual double GetWorkerSplashMultiplierAtLevel(int) const { return 0; }
    double GetWorkerCritChanceMultiplier() const;
    double GetWorkerCritDamageMultiplier() const;
    virtual double GetTotalDirectDPSWithAllBonusesAdded(double baseDps) const;
    virtual double GetTotalSplashDPSWithAllBonusesAdded(double baseDps) const { return baseDps; }

    // Highlights the workers that can merge with this worker, or removes the highlights.
    void SelectAllMergeableWorkers(int workerId, bool select);
    void SelectAllMergeableWorkersWithLevel(int levelIndex, bool select, int ignoredId = -1);

    bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const override;
    MovableMarkerInstanceBase* TryGetMarkerAt(GridVector cell, const LivingObject* except) const override {
        return TryGetWorkerAtPosition(cell, except);
    }

    const MovableMarkerSettingsBase& GlobalSettings() const { return _globalSettings; }
    const CharacterVisualsScriptableBase* CharacterVisuals() const { return _allCharacterVisuals; }
    virtual float WorkerSleepAnimationIdleInterval() const = 0;

protected:
    virtual RewardTypes SpawnBoxRewardType() const = 0;
    virtual Saved<WorkerData> AddNewWorker(int id, int levelIndex) = 0;
    virtual void RemoveRecord(int id) = 0;
    virtual std::unique_ptr<WorkerInstanceBase> MakeInstance(const Saved<WorkerData>& record,
                                                             WorkerModelBase* model) = 0;
    virtual void RegisterStateData();  // called when the save is loaded
    // Called when the player picks up a worker, and when he lets it go.
    virtual void ShowMergePartners(WorkerTypes heldType, int heldId, bool show);

    Inject<ITimeService> _timeService;
    Saved<WorkforceData> _workforceData;

private:
    WorkerInstanceBase& Spawn(const Saved<WorkerData>& record);
    void ReleaseWorker(const ReleaseWorkerEvent& release);
    void RefreshWorkerTargets();
    float SpawnerProgress(int bought) const;
    double Modify(double value, TreatBoxStatTypes treatBox, CheckPointStatTypes checkPoint) const;

    const IWorkerSettings* _settings;
    const MovableMarkerSettingsBase& _globalSettings;
    const CharacterVisualsScriptableBase* _allCharacterVisuals;
    std::vector<std::unique_ptr<WorkerInstanceBase>> _workers;
    Inject<Scope> _scope;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<LevelKit> _levelKit;
    Inject<TreatBoxService> _treatBoxService;
    Inject<CheckPointStatService> _checkPointStatService;
    Inject<ICardInfo> _cardInfo;
};
