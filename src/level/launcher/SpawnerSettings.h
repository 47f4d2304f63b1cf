#pragma once
#include "core/config/IDynamicConfig.h"
#include "level/launcher/BonusBoxPools.h"

// The worker that the launcher gives each time its timer has run out.
struct FreeTimerReward {
    float TimedSecondsPerCycle = 1;
    Asset<struct Reward> Reward;
    RewardBoxTypes rewardBoxType = RewardBoxTypes::TimerBox;
    FIELDS(TimedSecondsPerCycle, Reward, rewardBoxType)
};

// The worker that a bonus box offers for gems. Levels are relative to the level of bought workers.
struct BoxGemData {
    std::vector<int> GemCosts;           // the price for a worker one level above, for two levels above, …
    int GemsForOtherRewards = 10;        // the price of a reward that is no worker
    int OverrideModifierIfOverMax = 4;   // the offered level if the player's best worker is above the cap
    int MaxGemWumbleLevelModifier = -5;  // the cap is the limit of workers plus this number
    int AmountAllowedPerCheckpoint = 2;
    int MaxGemWumbleIndex = 10;  // the offered worker is at most this many levels above bought workers
    FIELDS(GemCosts, GemsForOtherRewards, OverrideModifierIfOverMax, MaxGemWumbleLevelModifier,
           AmountAllowedPerCheckpoint, MaxGemWumbleIndex)

    int GetGemCost(int index) const;  // Outside the list, returns the price at its nearer end.
};

// What the launcher of a campaign gives, and how often.
struct SpawnerSettings : AssetObject, IDynamicConfig {
    Asset<Reward> BonusBoxWumbleCatchupReward;  // a partner for a lone worker that has fallen behind
    BoxGemData BoxGem;
    struct BonusTimerRewards BonusTimerRewards;
    struct FreeTimerReward FreeTimerReward;

    // Returns the name by which a bonus box's reward is counted. The name is empty for a reward that only buyers get,
    // and for a reward that is in no bonus box.
    std::string GetRewardID(const RewardData* reward) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
