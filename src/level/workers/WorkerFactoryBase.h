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

// Creates and removes the ordinary workers or the pet, and calculates their price and damage. A worker that is still in
// its box has a save record, but no instance.
class WorkerFactoryBase : public LivingObject,
                          public IWorkerInfoProviderBase,
                          public IGridBaseOccupiedGroup,
                          public IBoughtWorkerLevel {
public:
    // If `settings` is null, workers cannot be bought.
    WorkerFactoryBase(const IWorkerSettings* settings, const MovableMarkerSettingsBase& globalSettings,
                      const CharacterVisualsScriptableBase* visuals);
    ~WorkerFactoryBase() override;

    // These functions ignore workers that are still in their boxes. Workers are indexed in order of arrival.

    int TotalActiveWorkers() const override { return int(_workers.size()); }
    WorkerInstanceBase& operator[](int index) const override { return *_workers[size_t(index)]; }
    WorkerInstanceBase* TryGetWorkerWithId(int id) const;
    WorkerInstanceBase* TryGetWorkerAtPosition(GridVector cell, const LivingObject* except = nullptr) const;
    WorkerInstanceBase* GetHighestLevelWorker() const;
    std::vector<WorkerInstanceBase*> GetWorkersTargetingPosition(const std::vector<GridVector>& cells) const;
    int GetHighestActiveWorkerLevelIndex() const;  // Returns 0 if there are no active workers.
    int GetLowestActiveWorkerLevelIndex() const;   // Returns INT_MAX if there are no active workers.

    // Returns the save records of all workers, including those in boxes.
    virtual std::vector<Saved<WorkerData>> GetWorkforce() const = 0;
    // Counts the ordinary workers of this level, including those in boxes.
    int GetTotalActiveWorkersAtIndex(int levelIndex) const;
    int GetNextFreeId() const;
    // Returns whether any ordinary worker has the same level as another, or as the pet. Includes workers in boxes. Pass
    // the pet's level, or -1 if the pet is inactive.
    bool HasAnyToMerge(int petWumbleLevelIndex) const;
    // Returns true if no two workers outside boxes have the same level, but other workers are still in boxes.
    bool HidesPairsInBoxes() const;
    const Saved<WorkforceData>& CurrentWorkforceData() const { return _workforceData; }

    // Creates a worker, in a box unless `boxType` is None. If `isFree` is false, the next worker costs more. Returns
    // false if the level is out of range.
    bool CreateNewWorkerInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos, int workerId,
                                 bool isFree);
    // Spawns the worker that is described by a save record.
    virtual WorkerInstanceBase* SpawnNewWorker(const Saved<WorkerData>& record);
    bool TryRemoveWorkerWithId(int id);
    virtual void RemoveEntireWorkforce();
    void PreSpawnAssets();
    void PreLoadWorkerVisual(int levelIndex) const;

    // These functions return the price and level of the next worker, and the progress towards a higher level.

    double GetNextWorkerCost() const;
    int GetSpawnLevel() const;
    int CurrentSpawnerLevelIndex() const override { return GetSpawnLevel(); }
    float GetNormalisedSpawnerProgressToNextLevel() const { return SpawnerProgress(0); }
    float GetNormalisedSpawnerProgressToNextLevelAtNextUpgrade() const { return SpawnerProgress(1); }

    // These members determine the workers' damage per second (DPS).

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
    // Turns the highlight on or off for the workers that can merge with the one that the player holds.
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
