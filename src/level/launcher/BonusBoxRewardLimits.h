#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/refills/EventSalesDeadline.h"

class ConfigService;
class ITimeService;
struct RewardResults;
struct SpawnerData;
struct SpawnerSettings;

// Tracks the limits of bonus box rewards. The counts of limited rewards and gem purchases are reset after a cooldown;
// the count of gem purchases is also reset when a gate opens.
//
// After a real-money purchase, or once all limited ad rewards are used up, the player is in the purchaser segment for a
// while. Bonus boxes then use other reward pools.
class BonusBoxRewardLimits : public LivingObject {
public:
    BonusBoxRewardLimits();
    const SpawnerData& Counts() const { return *_stateData; }

    void CountLimitedReward(const RewardResults& results);
    void BeginWindow();  // Starts the cooldown that resets the counts, unless it is already running.
    void IncrementGemPurchase();
    bool MayOfferForGems() const;
    void PostProcessCohortingProfiles();  // Adds the player to the purchasers' cohort, or removes them from it.

private:
    void Tick();
    void StartPurchaserSegment();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    EventSalesDeadline _salesDeadline;
    const SpawnerSettings& _settings;
    Saved<SpawnerData> _stateData;
};
