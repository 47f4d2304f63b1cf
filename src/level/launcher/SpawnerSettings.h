#pragma once
#include "core/config/IDynamicConfig.h"
#include "level/launcher/BonusBoxPools.h"

// The free worker that the launcher spawns on a timer.
struct FreeTimerReward {
    float TimedSecondsPerCycle = 1;
    Asset<struct Reward> Reward;
    RewardBoxTypes rewardBoxType = RewardBoxTypes::TimerBox;
    FIELDS(TimedSecondsPerCycle, Reward, rewardBoxType)
};

// Settings for rewards that bonus boxes offer for gems. Worker levels are relative to the level of bought workers.
struct BoxGemData {
    std::vector<int> GemCosts;           // prices of workers one level above bought workers, two levels above, …
    int GemsForOtherRewards = 10;        // the price of rewards other than workers
    int OverrideModifierIfOverMax = 4;   // the offered level if the best worker is above the level cap (see below)
    int MaxGemWumbleLevelModifier = -5;  // the level cap equals the maximum number of workers plus this value
    int AmountAllowedPerCheckpoint = 2;
    int MaxGemWumbleIndex = 10;  // the offered worker is at most this many levels above bought workers
    FIELDS(GemCosts, GemsForOtherRewards, OverrideModifierIfOverMax, MaxGemWumbleLevelModifier,
           AmountAllowedPerCheckpoint, MaxGemWumbleIndex)

    int GetGemCost(int index) const;  // Clamps the index to the range of GemCosts.
};

// Settings for a campaign's launcher: what it spawns, and how often.
struct SpawnerSettings : AssetObject, IDynamicConfig {
    Asset<Reward> BonusBoxWumbleCatchupReward;  // a merge partner for a lone worker that has fallen behind
    BoxGemData BoxGem;
    struct BonusTimerRewards BonusTimerRewards;
    struct FreeTimerReward FreeTimerReward;

    // Returns the name under which a bonus box reward is counted. Returns an empty string for rewards that only
    // purchasers get, and for those that are not in any bonus box.
    std::string GetRewardID(const RewardData* reward) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
