#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/refills/LastCall.h"

class ConfigService;
class ITimeService;
struct RewardResults;
struct SpawnerData;
struct SpawnerSettings;

// Counts what bonus boxes give: limited rewards until their window ends, and workers for gems until the next gate. Who
// buys something, or has had all that videos give, counts as a buyer for a while, whose boxes hold other things.
class BonusBoxLimits : public Living {
public:
    BonusBoxLimits();
    const SpawnerData& Counts() const { return *_stateData; }

    void CountLimitedReward(const RewardResults& results);
    void BeginWindow();  // with the launcher's first gift; does nothing while one runs
    void IncrementGemPurchase();
    bool MayOfferForGems() const;
    void PostProcessCohortingProfiles();  // after the time of counting as a buyer has changed

private:
    void Tick();
    void StartPurchaserSegment();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    LastCall _lastCall;
    const SpawnerSettings& _settings;
    Saved<SpawnerData> _stateData;
};
