#pragma once
#include "core/config/IDynamicConfig.h"
#include "level/launcher/BonusBoxPools.h"

// The worker that comes by itself.
struct FreeTimerReward {
    float TimedSecondsPerCycle = 1;
    Asset<struct Reward> Reward;
    RewardBoxTypes rewardBoxType = RewardBoxTypes::TimerBox;
    FIELDS(TimedSecondsPerCycle, Reward, rewardBoxType)
};

// The worker that a bonus box offers for gems. Levels count from that of bought workers.
struct BoxGemData {
    std::vector<int> GemCosts;           // for one level above, for two, …
    int GemsForOtherRewards = 10;        // than workers
    int OverrideModifierIfOverMax = 4;   // the level for a player whose best worker is above the cap
    int MaxGemWumbleLevelModifier = -5;  // the cap is the limit of workers and this
    int AmountAllowedPerCheckpoint = 2;
    int MaxGemWumbleIndex = 10;  // the highest level
    FIELDS(GemCosts, GemsForOtherRewards, OverrideModifierIfOverMax, MaxGemWumbleLevelModifier,
           AmountAllowedPerCheckpoint, MaxGemWumbleIndex)

    int GetGemCost(int index) const;  // outside the list, the price at its nearer end
};

// What the launcher of a campaign gives, and how often.
struct SpawnerSettings : AssetObject, IDynamicConfig {
    Asset<Reward> BonusBoxWumbleCatchupReward;  // a partner for a lone worker that has fallen behind
    BoxGemData BoxGem;
    struct BonusTimerRewards BonusTimerRewards;
    struct FreeTimerReward FreeTimerReward;

    // The name by which this very reward is counted; empty for one that only buyers get, or that is none of these.
    std::string GetRewardID(const RewardData* reward) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
