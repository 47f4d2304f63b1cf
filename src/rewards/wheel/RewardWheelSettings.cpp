#include "rewards/wheel/RewardWheelSettings.h"

#include <algorithm>

#include "core/util/Random.h"
#include "engine/base/format.h"
#include "engine/base/log.h"

CONTENT(RewardWheelSettings, MaxStorableSpins, MaxStorableAdSpins, MinutesToRefreshSpins, MinutesToRefreshAdSpins,
        TimeToSpin, EaseToSpin, AllRewards, AllTargetedRewards, GoldIcons)

static constexpr int SIMULATED_DRAWS = 10'000;

std::shared_ptr<const RewardData> RewardWheelRewardData::Data() const {
    const struct Reward* reward = Reward.get();
    return reward ? reward->RewardHolder.RewardData : nullptr;
}

std::string RewardWheelRewardData::Name() const { return Reward.get() ? Reward->name() : ""; }

static void checkWheelSlots(const WheelSlots& slots, const Json& json, FieldReader& reader) {
    if (slots.size() > RewardWheelSettings::SLOTS_ON_THE_CAKE)
        reader.error(json, format("The wheel has only {} slots", RewardWheelSettings::SLOTS_ON_THE_CAKE));
    for (const RewardWheelRewardData& slot : slots) {
        const auto reward = slot.Data();
        const auto is = [&](RewardTypes kind) { return reward && reward->RewardType() == kind; };
        if (!is(RewardTypes::Worker) && !is(RewardTypes::CurrencyInSeconds) && !is(RewardTypes::Consumable))
            reader.error(json, format("'{}': the wheel pays only workers, seconds of gold and items", slot.Name()));
    }
}

void RewardWheelSettings::Loaded(const Json& json, FieldReader& reader) {
    checkWheelSlots(AllRewards, json, reader);
    for (const TargetedRewardWheelData& targeted : AllTargetedRewards) checkWheelSlots(targeted.Rewards, json, reader);
}

const WheelSlots& RewardWheelSettings::GetAllRewards(const std::vector<Asset<CohortProfile>>& cohorts) const {
    for (const TargetedRewardWheelData& targeted : AllTargetedRewards) {
        if (std::ranges::find_first_of(targeted.profiles, cohorts) != targeted.profiles.end()) return targeted.Rewards;
    }
    return AllRewards;
}

const RewardWheelRewardData* RewardWheelSettings::GetRandomWeightedReward(
    const std::vector<const RewardWheelRewardData*>& slots) {
    float total = 0;
    for (const RewardWheelRewardData* slot : slots) total += slot->WeightedChance;
    const float drawn = GameRandom->Range(0.f, total);
    float sum = 0;
    for (const RewardWheelRewardData* slot : slots) {
        if (drawn <= (sum += slot->WeightedChance)) return slot;
    }
    return nullptr;
}

static std::string simulateWheel(const WheelSlots& slots) {
    std::vector<const RewardWheelRewardData*> all;
    float total = 0;
    for (const RewardWheelRewardData& slot : slots) {
        all.push_back(&slot);
        total += slot.WeightedChance;
    }
    std::vector<int> picks(slots.size());
    for (int i = 0; i < SIMULATED_DRAWS; ++i) {
        if (const auto* slot = RewardWheelSettings::GetRandomWeightedReward(all)) ++picks[slot - slots.data()];
    }
    std::string report;
    for (size_t i = 0; i < slots.size(); ++i) {
        report += format("Index: {} Reward: {} TargetWeighting: {}% SimulatedWeighting: {}%  \n", i, slots[i].Name(),
                         slots[i].WeightedChance * 100 / total, float(picks[i]) * 100 / SIMULATED_DRAWS);
    }
    return report;
}

void RewardWheelSettings::PrintSimulation() const {
    logInfo("NormalRewards: \n {}", simulateWheel(AllRewards));
    for (const TargetedRewardWheelData& targeted : AllTargetedRewards) {
        if (!targeted.profiles.empty())
            logInfo("{}: \n {}", targeted.profiles[0]->name(), simulateWheel(targeted.Rewards));
    }
}
