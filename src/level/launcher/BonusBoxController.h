#pragma once
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "level/api/BoxMessages.h"
#include "level/launcher/BonusBoxPools.h"

class BonusBoxRewardLimits;
class BoxFactory;
class CheckPointStatService;
class ConfigService;
class DareDirisFactory;
class ICardInfo;
class IRewardGrantingService;
class ITimeService;
class LevelGridState;
class SpawnerController;
class SystemUnlockingService;
class TreatBoxService;
class WorkerFactory;
class WorkerMergeResolutionHandler;
struct SpawnerSettings;

// Spawns bonus boxes on a timer, one at a time. When the player opens a box, a random reward is granted, or offered for
// watching an ad or for gems.
class BonusBoxController : public LivingObject {
public:
    BonusBoxController();

    // Returns the cell for the next bonus box, or an empty optional if none can spawn now.
    std::optional<GridVector> CanSpawnBonusBox(bool ignoreLimit) const;
    // Returns whether the lowest-level worker has been left behind without a merge partner: it is the only one of its
    // level, and new workers are of a much higher level.
    bool UseBonusBoxCatchupRule() const;

    // Opens the popup that offers a reward. The popup calls PublishReward to grant the reward, and ResolveAdWatchPopup
    // when the offer ends.
    std::shared_ptr<RewardResults> TriggerAdWatchReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry,
                                                        GridVector pos);
    void PublishReward(RewardResults& results, bool isLimitedReward, bool holdReward);
    void ResolveAdWatchPopup();

    int GemWorkerLevel() const;  // Returns the level of workers that are offered for gems, counted from 0.
    int GemCostAmount(BonusBoxRewardTypes kind, const RewardResults& results) const;
    double GetModifiedBonusBoxGold(double gold) const;
    const BonusBoxRepeatCounter& BoxRepeatCounter() const { return _boxRepeatCounter; }

private:
    void Tick();
    void TimeSkip(double seconds);
    void GiveRandomBonusBoxReward(GridVector pos);
    std::optional<BonusDrawResult> Choose() const;
    std::optional<BonusDrawResult> Choose(const BonusDrawContext& draw) const;
    void GiveCatchupWorker(BonusBoxRewardTypes rolledKind, GridVector pos);
    void GiveFreeReward(const BonusTimerReward& entry, GridVector pos);
    void OfferReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry, GridVector pos);
    std::shared_ptr<RewardResults> ResultOf(const Asset<Reward>& reward, GridVector cell) const;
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
    Inject<WorkerMergeResolutionHandler> _mergeHandler;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<BoxFactory> _boxFactory;
    Inject<SpawnerController> _launcher;
    Inject<BonusBoxRewardLimits> _limits;
    const SpawnerSettings& _settings;

    // start of the timer's current cycle, in ticks; 0 before the first cycle; not saved
    int64_t _lastBonusRewardGiven = 0;
    bool _isOfferOpen = false;
    BonusBoxRepeatCounter _boxRepeatCounter;
    DebugBonusBoxChangedEvent _debugOptions;
};
