#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/refills/EventSalesDeadline.h"

class ConfigService;
class ITimeService;
struct RewardResults;
struct SpawnerData;
struct SpawnerSettings;

// Counts what bonus boxes give. Limited rewards are counted until their window ends. Rewards bought for gems are
// counted until then, or until the next gate opens. A player who spends real money, or has had all limited rewards for
// videos, counts as a buyer for a while. The boxes then hold other rewards.
class BonusBoxRewardLimits : public LivingObject {
public:
    BonusBoxRewardLimits();
    const SpawnerData& Counts() const { return *_stateData; }

    void CountLimitedReward(const RewardResults& results);
    void BeginWindow();  // Begins a new window for limited rewards, unless one runs already.
    void IncrementGemPurchase();
    bool MayOfferForGems() const;
    void PostProcessCohortingProfiles();  // Adds the player to the buyers' cohort, or removes him from it.

private:
    void Tick();
    void StartPurchaserSegment();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    EventSalesDeadline _salesDeadline;
    const SpawnerSettings& _settings;
    Saved<SpawnerData> _stateData;
};
