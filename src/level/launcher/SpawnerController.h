#pragma once
#include "core/config/ElementId.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "level/api/BoxMessages.h"
#include "level/launcher/BonusBoxPools.h"

class BoxFactory;
class CheckPointStatService;
class ConfigService;
class DareDirisFactory;
class ICardInfo;
class IRewardGrantingService;
class ITimeService;
class LevelGridState;
class PetWumbleFactory;
class SpawnerFactory;
class SystemUnlockingService;
class TreatBoxService;
class WorkerFactory;
class WorkerMergeResolutionHandler;
struct SpawnerSettings;

// The box launcher. One timer gives a boxed worker whenever a cycle is over and a cell is free; the other places one
// bonus box at a time. When that is opened, the launcher draws its reward and grants it, or has it offered for a video
// or for gems.
class SpawnerController : public Living {
public:
    SpawnerController();

    void SetLock(ElementId owner, bool state);  // while anybody holds one, nothing is launched

    // The cell for the next box, if one may come now.
    std::optional<GridVector> CanSpawnBox(bool ignoreLimit = false, int skipCount = 0) const;
    std::optional<GridVector> CanSpawnBonusBox(bool ignoreLimit) const;

    float GetTimerCycleInSeconds() const;                 // at 0 or below no worker comes
    float GetSecondsTillSpawnAreaCompletelyFull() const;  // for reminders
    bool UseBonusBoxCatchupRule() const;                  // a lone worker has fallen far behind

    // For the popup of an offer: its reward is taken, it was paid in gems, it is closed.
    void PublishReward(RewardResults& results, RewardBoxTypes boxType, bool isLimitedReward, bool holdReward);
    void IncrementGemPurchase();
    void ResolveAdWatchPopup();

    void TriggerAdWatchReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry,
                              GridVector pos);                                  // opens an offer
    int GemCostAmount(BonusBoxRewardTypes kind, RewardResults& results) const;  // also sets an offered worker's level
    int MaxGemWumbleLevel() const;
    double GetModifiedBonusBoxGold(double gold) const;
    const BonusBoxRepeatCounter& BoxRepeatCounter() const { return _boxRepeatCounter; }
    void PostProcessCohortingProfiles();  // after the time of counting as a buyer has changed

private:
    void RegisterStateData();
    void Tick();
    void RunFreeTimerReward(int64_t now);
    int LaunchFreeWorkers(int due);
    void RunBonusReward(int64_t now);
    void TimeSkip(double seconds);
    void UpdateSpawnerLevel();
    void CheckFreeSpawnerUIActive();
    void CountLimitedReward(const RewardResults& results);
    void StartPurchaserSegment();

    // BonusBoxOpening.cpp
    void GiveRandomBonusBoxReward(GridVector pos);
    std::optional<BonusChoice> Choose() const;
    std::optional<BonusChoice> Choose(const BonusDraw& draw) const;
    void GiveCatchupWorker(BonusBoxRewardTypes rolledKind, GridVector pos);
    void GiveFreeReward(const BonusTimerReward& entry, GridVector pos);
    void OfferReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry, GridVector pos);
    std::shared_ptr<RewardResults> ResultOf(const Asset<Reward>& reward, GridVector cell, Vec3 pos = {}) const;
    void ApplyBonuses(RewardResults& results) const;
    bool CanSpawnReward(RewardTypes type) const;
    std::optional<RewardTypes> GetRewardOverride(RewardTypes type) const;

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<ICardInfo> _cardInfo;
    Inject<TreatBoxService> _treatBoxService;
    Inject<CheckPointStatService> _checkPointStatService;
    Inject<LevelGridState> _grid;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<BoxFactory> _boxFactory;
    Inject<SpawnerFactory> _spawnerFactory;
    const SpawnerSettings& _settings;

    Saved<SpawnerData> _stateData;
    std::vector<ElementId> _locks;
    int64_t _lastBonusRewardGiven = 0;                // when the bonus cycle began; 0: not yet. It is not saved.
    std::optional<GridVector> _activeAdWatchGridPos;  // of the box whose offer is open
    BonusBoxRepeatCounter _boxRepeatCounter;
    DebugBonusBoxChangedEvent _debugOptions;
};
