#pragma once
#include <optional>

#include "core/types/RewardTypes.h"
#include "core/util/FunctionRef.h"
#include "rewards/granting/Reward.h"

struct BonusTimerReward;
struct SpawnerData;

// What a bonus box gives: first a pool is drawn (free, for a video, for gems), then one of its entries.

// What the last boxes gave. It is not saved.
struct BonusBoxRepeatCounter {
    const BonusTimerReward* LastBonusBoxRewardGiven = nullptr;
    int LastBonusBoxRewardGivenCount = 0;                      // in a row
    int AdWatchRewardGivenCount = 0, GemRewardGivenCount = 0;  // since the last free one

    void Count(BonusBoxRewardTypes kind, const BonusTimerReward& entry);
};

// All that a draw depends on.
struct BonusDraw {
    const SpawnerData& Data;
    const BonusBoxRepeatCounter& Repeats;
    int64_t NowTicks = 0;
    bool CanOfferGems = false;                // the shop is open, and the checkpoint's limit not reached
    FunctionRef<float()> Chance;              // from 0 to 1
    FunctionRef<bool(RewardTypes)> CanSpawn;  // of limited entries; may be empty
    FunctionRef<std::optional<RewardTypes>(RewardTypes)> Replace;  // of unlimited ones; may be empty
};

struct BonusChoice {
    BonusBoxRewardTypes Kind = BonusBoxRewardTypes::Free;
    const BonusTimerReward* Entry = nullptr;
};

// An entry of a pool.
struct BonusTimerReward {
    int MaxInARowAllowed = -1;  // 0: any number; below that it acts as 1
    Asset<struct Reward> Reward;
    int MaxQuantity = 0;    // in one window
    bool Infinite = false;  // it is not counted when it is given
    float SpawnChance = 0;  // its weight in its list
    FIELDS(MaxInARowAllowed, Reward, MaxQuantity, Infinite, SpawnChance)

    RewardTypes RewardType() const { return Reward->RewardHolder.RewardType; }
    bool CanGetReward(const SpawnerData& data, const BonusBoxRepeatCounter& repeats) const;
    bool HasQuantityRemaining(const SpawnerData& data) const;
};

// A pool.
struct BonusBoxRewardType {
    // Offers in a row, for a pool without unlimited entries. 0: any number; below that such a pool is never drawn.
    int MaxInARowAllowed = -1;
    BonusBoxRewardTypes BoxRewardType{};
    float Weighting = 0;  // among the pools
    float UnlimitedRewardWeighting = 0, LimitedRewardWeighting = 0;
    std::vector<BonusTimerReward> AllUnlimitedRewards, AllLimitedRewards;
    BonusTimerReward DareDiriOverrideReward{.Infinite = true};  // may take the place of free gold
    FIELDS(MaxInARowAllowed, BoxRewardType, Weighting, UnlimitedRewardWeighting, AllUnlimitedRewards,
           LimitedRewardWeighting, AllLimitedRewards, DareDiriOverrideReward)

    bool HasRewards(const BonusDraw& draw) const;
    BonusChoice GetWeightedReward(const BonusDraw& draw) const;
    std::vector<const BonusTimerReward*> GetAllRewards() const;  // unlimited, limited, and the dare diri

private:
    std::vector<const BonusTimerReward*> EligibleLimitedRewards(const BonusDraw& draw) const;
    const BonusTimerReward* TryOverrideReward(const BonusTimerReward* selected, const BonusDraw& draw) const;
};

// The bonus timer and its pools.
struct BonusTimerRewards {
    float SpawnTimer = 0;            // seconds from one box to the next
    float LimitedSpawnCooldown = 0;  // seconds of the window in which limited entries are counted
    RewardBoxTypes RewardBoxType = RewardBoxTypes::BonusBox;
    float PurchaserSegmentDurationHours = 0;
    std::vector<BonusBoxRewardType> AllBonusBoxRewards;
    std::vector<BonusBoxRewardType> AllBonusBoxRewardsOverrides;  // while the player counts as a buyer
    FIELDS(SpawnTimer, LimitedSpawnCooldown, RewardBoxType, PurchaserSegmentDurationHours, AllBonusBoxRewards,
           AllBonusBoxRewardsOverrides)

    const std::vector<BonusBoxRewardType>& GetActiveRewards(const SpawnerData& data, int64_t nowTicks) const;
    BonusChoice GetRandomReward(const BonusDraw& draw) const;             // without an entry when no pool has one
    const BonusBoxRewardType* FirstPool(BonusBoxRewardTypes kind) const;  // of the usual ones; null without one
};
