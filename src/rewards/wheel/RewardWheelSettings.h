#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/config/IDynamicConfig.h"
#include "engine/math/ease.h"
#include "rewards/granting/Reward.h"

// One slot of the wheel.
struct RewardWheelRewardData {
    float WeightedChance = 0;
    int MaxInARowAllowed = -1;  // below 2, the slot never comes twice in a row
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
    int Seconds = 0;  // the icon is for prizes of up to this many seconds of income
    std::string IconAddress;
    FIELDS(Seconds, IconAddress)
};

// What is on the wheel of a campaign, how it turns, and how fast its spins come back.
struct RewardWheelSettings : AssetObject, IDynamicConfig {
    static constexpr size_t SLOTS_ON_THE_CAKE = 8;

    int MaxStorableSpins = 0, MaxStorableAdSpins = 0;
    float MinutesToRefreshSpins = 0, MinutesToRefreshAdSpins = 0;
    float TimeToSpin = 0;
    Ease EaseToSpin = Ease::OutCubic;
    WheelSlots AllRewards;                                    // clockwise
    std::vector<TargetedRewardWheelData> AllTargetedRewards;  // replaces AllRewards for the players of some cohorts
    std::vector<WheelGoldIcon> GoldIcons;                     // if empty, prizes of gold have the usual icon

    const WheelSlots& GetAllRewards(const std::vector<Asset<CohortProfile>>& cohorts) const;
    // Returns null when `slots` is empty.
    static const RewardWheelRewardData* GetRandomWeightedReward(const std::vector<const RewardWheelRewardData*>& slots);
    void PrintSimulation() const;  // logs how often each slot comes in many draws

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
