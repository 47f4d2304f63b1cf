#pragma once
#include <optional>

#include "core/types/RewardTypes.h"
#include "core/util/FunctionRef.h"
#include "rewards/granting/Reward.h"

struct BonusTimerReward;
struct SpawnerData;

// The reward of a bonus box is drawn in two steps: first a pool (free, for a video, for gems), then one of its entries.

// Counts the rewards of the last boxes. It is not saved.
struct BonusBoxRepeatCounter {
    const BonusTimerReward* LastBonusBoxRewardGiven = nullptr;
    int LastBonusBoxRewardGivenCount = 0;                      // how often this reward came in a row
    int AdWatchRewardGivenCount = 0, GemRewardGivenCount = 0;  // offers since the last free reward

    void Count(BonusBoxRewardTypes kind, const BonusTimerReward& entry);
};

// All that a draw depends on.
struct BonusDrawContext {
    const SpawnerData& Data;
    const BonusBoxRepeatCounter& Repeats;
    int64_t NowTicks = 0;
    bool CanOfferGems = false;    // whether the shop is open, and the checkpoint's limit of purchases is not reached
    FunctionRef<float()> Chance;  // returns a random number from 0 to 1
    FunctionRef<bool(RewardTypes)> CanSpawn;                       // whether a limited entry may come now; may be empty
    FunctionRef<std::optional<RewardTypes>(RewardTypes)> Replace;  // what replaces an unlimited entry; may be empty
};

struct BonusDrawResult {
    BonusBoxRewardTypes Kind = BonusBoxRewardTypes::Free;
    const BonusTimerReward* Entry = nullptr;
};

// An entry of a pool.
struct BonusTimerReward {
    int MaxInARowAllowed = -1;  // how often the reward may come in a row; 0: any number; below 0: once
    Asset<struct Reward> Reward;
    int MaxQuantity = 0;    // how often the reward may come in one window
    bool Infinite = false;  // if true, the reward is not counted when it is given
    float SpawnChance = 0;  // the weight of the entry in its list
    FIELDS(MaxInARowAllowed, Reward, MaxQuantity, Infinite, SpawnChance)

    RewardTypes RewardType() const { return Reward->RewardHolder.RewardType; }
    bool CanGetReward(const SpawnerData& data, const BonusBoxRepeatCounter& repeats) const;
    bool HasQuantityRemaining(const SpawnerData& data) const;
};

// A pool of rewards.
struct BonusBoxRewardType {
    // The most offers from this pool between two free rewards. 0: any number; below 0: none. The Free pool has no such
    // limit, nor has a pool with unlimited rewards.
    int MaxInARowAllowed = -1;
    BonusBoxRewardTypes BoxRewardType{};
    float Weighting = 0;  // the weight of the pool among all pools
    float UnlimitedRewardWeighting = 0, LimitedRewardWeighting = 0;
    std::vector<BonusTimerReward> AllUnlimitedRewards, AllLimitedRewards;
    BonusTimerReward DareDiriOverrideReward{.Infinite = true};  // may take the place of free gold
    FIELDS(MaxInARowAllowed, BoxRewardType, Weighting, UnlimitedRewardWeighting, AllUnlimitedRewards,
           LimitedRewardWeighting, AllLimitedRewards, DareDiriOverrideReward)

    bool HasRewards(const BonusDrawContext& draw) const;
    BonusDrawResult GetWeightedReward(const BonusDrawContext& draw) const;
    // Returns the unlimited and the limited rewards, and the dare diri.
    std::vector<const BonusTimerReward*> GetAllRewards() const;

private:
    std::vector<const BonusTimerReward*> EligibleLimitedRewards(const BonusDrawContext& draw) const;
    const BonusTimerReward* TryOverrideReward(const BonusTimerReward* selected, const BonusDrawContext& draw) const;
};

// The bonus timer and its pools.
struct BonusTimerRewards {
    float SpawnTimer = 0;            // seconds from one box to the next
    float LimitedSpawnCooldown = 0;  // seconds of the window in which limited entries are counted
    RewardBoxTypes RewardBoxType = RewardBoxTypes::BonusBox;
    float PurchaserSegmentDurationHours = 0;
    std::vector<BonusBoxRewardType> AllBonusBoxRewards;
    std::vector<BonusBoxRewardType> AllBonusBoxRewardsOverrides;  // the pools for players who count as buyers
    FIELDS(SpawnTimer, LimitedSpawnCooldown, RewardBoxType, PurchaserSegmentDurationHours, AllBonusBoxRewards,
           AllBonusBoxRewardsOverrides)

    const std::vector<BonusBoxRewardType>& GetActiveRewards(const SpawnerData& data, int64_t nowTicks) const;
    BonusDrawResult GetRandomReward(const BonusDrawContext& draw) const;  // The result may have no entry.
    // Searches AllBonusBoxRewards. Returns null if there is no such pool.
    const BonusBoxRewardType* FirstPool(BonusBoxRewardTypes kind) const;
};
