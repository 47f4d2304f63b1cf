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

// Manages the bonus boxes. A timer lets the launcher place one at a time. When the player opens the box, its reward is
// drawn and granted, or offered for a video or for gems.
class BonusBoxController : public LivingObject {
public:
    BonusBoxController();

    // Returns the cell for the next bonus box, if it may come now.
    std::optional<GridVector> CanSpawnBonusBox(bool ignoreLimit) const;
    // Tells whether the weakest worker finds no partner: he is alone on his level, and new workers are far above it.
    bool UseBonusBoxCatchupRule() const;

    // Opens an offer. The popup that shows it calls PublishReward if the player takes the offer, and
    // ResolveAdWatchPopup when it closes.
    std::shared_ptr<RewardResults> TriggerAdWatchReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry,
                                                        GridVector pos);
    void PublishReward(RewardResults& results, bool isLimitedReward, bool holdReward);
    void ResolveAdWatchPopup();

    int GemWorkerLevel() const;  // Returns the level of the worker that is offered for gems.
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

    int64_t _lastBonusRewardGiven = 0;  // when the cycle began, in ticks; 0 before the first cycle; not saved
    bool _isOfferOpen = false;
    BonusBoxRepeatCounter _boxRepeatCounter;
    DebugBonusBoxChangedEvent _debugOptions;
};
