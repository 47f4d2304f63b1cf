#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/config/IDynamicConfig.h"
#include "engine/math/ease.h"
#include "rewards/granting/Reward.h"

// One slot of the wheel.
struct RewardWheelRewardData {
    float WeightedChance = 0;
    int MaxInARowAllowed = -1;  // below 2, the slot is never picked twice in a row
    Asset<struct Reward> Reward;
    FIELDS(WeightedChance, MaxInARowAllowed, Reward)

    std::shared_ptr<const RewardData> Data() const;  // returns null if the slot has no reward
    std::string Name() const;                        // returns the name of the reward's file
};
using WheelSlots = std::vector<RewardWheelRewardData>;

struct TargetedRewardWheelData {
    std::vector<Asset<CohortProfile>> profiles;
    WheelSlots Rewards;
    FIELDS(profiles, Rewards)
};

struct WheelGoldIcon {
    int Seconds = 0;  // for prizes of up to this many seconds of income
    std::string IconAddress;
    FIELDS(Seconds, IconAddress)
};

// The reward wheel of a campaign: its slots, how it spins, and how fast spins refill.
struct RewardWheelSettings : AssetObject, IDynamicConfig {
    static constexpr size_t SLOTS_ON_THE_CAKE = 8;

    int MaxStorableSpins = 0, MaxStorableAdSpins = 0;
    float MinutesToRefreshSpins = 0, MinutesToRefreshAdSpins = 0;
    float TimeToSpin = 0;
    Ease EaseToSpin = Ease::OutCubic;
    WheelSlots AllRewards;                                    // clockwise
    std::vector<TargetedRewardWheelData> AllTargetedRewards;  // replaces AllRewards for players in certain cohorts
    std::vector<WheelGoldIcon> GoldIcons;                     // if empty, gold prizes use the default icon

    const WheelSlots& GetAllRewards(const std::vector<Asset<CohortProfile>>& cohorts) const;
    // Returns a weighted random pick, or null if `slots` is empty.
    static const RewardWheelRewardData* GetRandomWeightedReward(const std::vector<const RewardWheelRewardData*>& slots);
    void PrintSimulation() const;  // logs how often each slot is picked in a simulation

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
