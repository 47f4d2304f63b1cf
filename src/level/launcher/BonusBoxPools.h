#pragma once
#include <optional>

#include "core/types/RewardTypes.h"
#include "core/util/FunctionRef.h"
#include "rewards/granting/Reward.h"

struct BonusTimerReward;
struct SpawnerData;

// Tracks how often bonus box rewards repeat, so that repeats can be limited. Not saved.
struct BonusBoxRepeatCounter {
    const BonusTimerReward* LastBonusBoxRewardGiven = nullptr;
    int LastBonusBoxRewardGivenCount = 0;                      // how many times in a row this reward was picked
    int AdWatchRewardGivenCount = 0, GemRewardGivenCount = 0;  // offers since the most recent free reward

    void Count(BonusBoxRewardTypes kind, const BonusTimerReward& entry);
};

// Everything that the random pick of a reward depends on.
struct BonusDrawContext {
    const SpawnerData& Data;
    const BonusBoxRepeatCounter& Repeats;
    int64_t NowTicks = 0;
    bool CanOfferGems = false;                                     // whether rewards can currently be offered for gems
    FunctionRef<float()> Chance;                                   // returns a random number from 0 to 1
    FunctionRef<bool(RewardTypes)> CanSpawn;                       // whether a limited reward can spawn; may be empty
    FunctionRef<std::optional<RewardTypes>(RewardTypes)> Replace;  // replacement for an unlimited reward; may be empty
};

struct BonusDrawResult {
    BonusBoxRewardTypes Kind = BonusBoxRewardTypes::Free;
    const BonusTimerReward* Entry = nullptr;
};

// A reward in a pool of bonus box rewards.
struct BonusTimerReward {
    int MaxInARowAllowed = -1;  // how many times in a row a limited reward may be picked; 0: no limit; below 0: once
    Asset<struct Reward> Reward;
    int MaxQuantity = 0;    // maximum number of times a limited reward is given per LimitedSpawnCooldown
    bool Infinite = false;  // if true, giving the reward does not count towards MaxQuantity
    float SpawnChance = 0;  // weight for the random pick within its list
    FIELDS(MaxInARowAllowed, Reward, MaxQuantity, Infinite, SpawnChance)

    RewardTypes RewardType() const { return Reward->RewardHolder.RewardType; }
    bool CanGetReward(const SpawnerData& data, const BonusBoxRepeatCounter& repeats) const;
    bool HasQuantityRemaining(const SpawnerData& data) const;
};

// A pool of bonus box rewards that are free, offered for an ad, or offered for gems.
struct BonusBoxRewardType {
    // The maximum number of offers from this pool between two free rewards. 0: unlimited; below 0: none. Ignored for
    // the Free pool and for pools with unlimited rewards.
    int MaxInARowAllowed = -1;
    BonusBoxRewardTypes BoxRewardType{};
    float Weighting = 0;  // weight for the random pick among the pools
    float UnlimitedRewardWeighting = 0, LimitedRewardWeighting = 0;
    std::vector<BonusTimerReward> AllUnlimitedRewards, AllLimitedRewards;
    BonusTimerReward DareDiriOverrideReward{.Infinite = true};  // may replace free gold
    FIELDS(MaxInARowAllowed, BoxRewardType, Weighting, UnlimitedRewardWeighting, AllUnlimitedRewards,
           LimitedRewardWeighting, AllLimitedRewards, DareDiriOverrideReward)

    bool HasRewards(const BonusDrawContext& draw) const;
    BonusDrawResult GetWeightedReward(const BonusDrawContext& draw) const;
    // Returns the unlimited rewards, the limited rewards and DareDiriOverrideReward.
    std::vector<const BonusTimerReward*> GetAllRewards() const;

private:
    std::vector<const BonusTimerReward*> EligibleLimitedRewards(const BonusDrawContext& draw) const;
    const BonusTimerReward* TryOverrideReward(const BonusTimerReward* selected, const BonusDrawContext& draw) const;
};

// Settings of the bonus box timer, and the reward pools. A reward is picked in two steps: first a pool, then a reward
// from that pool.
struct BonusTimerRewards {
    float SpawnTimer = 0;            // seconds until the next bonus box
    float LimitedSpawnCooldown = 0;  // seconds after which the counts of limited rewards are reset
    RewardBoxTypes RewardBoxType = RewardBoxTypes::BonusBox;
    float PurchaserSegmentDurationHours = 0;
    std::vector<BonusBoxRewardType> AllBonusBoxRewards;
    // replaces AllBonusBoxRewards for players in the purchaser segment
    std::vector<BonusBoxRewardType> AllBonusBoxRewardsOverrides;
    FIELDS(SpawnTimer, LimitedSpawnCooldown, RewardBoxType, PurchaserSegmentDurationHours, AllBonusBoxRewards,
           AllBonusBoxRewardsOverrides)

    const std::vector<BonusBoxRewardType>& GetActiveRewards(const SpawnerData& data, int64_t nowTicks) const;
    BonusDrawResult GetRandomReward(const BonusDrawContext& draw) const;  // Entry may be null in the result.
    // Searches AllBonusBoxRewards. Returns null if there is no such pool.
    const BonusBoxRewardType* FirstPool(BonusBoxRewardTypes kind) const;
};
