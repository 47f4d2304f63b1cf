#include "level/launcher/BonusBoxPools.h"

#include <algorithm>

#include "core/save/data/SpawnerData.h"
#include "engine/base/log.h"

// Weighted random pick. If there is only one element, returns it without drawing a random number. Returns null if the
// list is empty, or if a rounding error makes the pick miss the last element.
template <class T>
static const T* PickByWeight(const std::vector<const T*>& all, float T::* weight, const BonusDrawContext& draw) {
    if (all.size() <= 1) return all.empty() ? nullptr : all.front();
    float total = 0;
    for (const T* each : all) total += each->*weight;
    float left = total * draw.Chance();
    for (const T* each : all) {
        if ((left -= each->*weight) <= 0) return each;
    }
    return nullptr;
}

static const BonusTimerReward* PickEntry(const std::vector<const BonusTimerReward*>& entries,
                                         const BonusDrawContext& draw) {
    const BonusTimerReward* picked = PickByWeight(entries, &BonusTimerReward::SpawnChance, draw);
    return picked || entries.empty() ? picked : entries.front();
}

void BonusBoxRepeatCounter::Count(BonusBoxRewardTypes kind, const BonusTimerReward& entry) {
    LastBonusBoxRewardGivenCount = &entry == LastBonusBoxRewardGiven ? LastBonusBoxRewardGivenCount + 1 : 1;
    LastBonusBoxRewardGiven = &entry;
    if (kind == BonusBoxRewardTypes::Free)
        AdWatchRewardGivenCount = GemRewardGivenCount = 0;
    else
        ++(kind == BonusBoxRewardTypes::AdWatch ? AdWatchRewardGivenCount : GemRewardGivenCount);
}

bool BonusTimerReward::CanGetReward(const SpawnerData& data, const BonusBoxRepeatCounter& repeats) const {
    const bool cameTooOften = MaxInARowAllowed != 0 && repeats.LastBonusBoxRewardGiven == this &&
                              repeats.LastBonusBoxRewardGivenCount >= MaxInARowAllowed;
    return !cameTooOften && HasQuantityRemaining(data);
}

bool BonusTimerReward::HasQuantityRemaining(const SpawnerData& data) const {
    const auto given = data.LimitedSpawnedQuantity.find(std::string(Reward.name()));
    return (given == data.LimitedSpawnedQuantity.end() || given->second < MaxQuantity) && SpawnChance > 0;
}

std::vector<const BonusTimerReward*> BonusBoxRewardType::EligibleLimitedRewards(const BonusDrawContext& draw) const {
    std::vector<const BonusTimerReward*> eligible;
    for (const BonusTimerReward& entry : AllLimitedRewards) {
        if ((!draw.CanSpawn || draw.CanSpawn(entry.RewardType())) && entry.CanGetReward(draw.Data, draw.Repeats))
            eligible.push_back(&entry);
    }
    return eligible;
}

bool BonusBoxRewardType::HasRewards(const BonusDrawContext& draw) const {
    using enum BonusBoxRewardTypes;
    if (BoxRewardType == GemPurchase && !draw.CanOfferGems) return false;
    if (!AllUnlimitedRewards.empty()) return true;
    if (MaxInARowAllowed != 0 && BoxRewardType != Free) {
        const int inARow =
            BoxRewardType == AdWatch ? draw.Repeats.AdWatchRewardGivenCount : draw.Repeats.GemRewardGivenCount;
        if (inARow >= MaxInARowAllowed) return false;
    }
    return !EligibleLimitedRewards(draw).empty();
}

BonusDrawResult BonusBoxRewardType::GetWeightedReward(const BonusDrawContext& draw) const {
    const auto limited = EligibleLimitedRewards(draw);
    if (!limited.empty()) {
        const float drawn = (UnlimitedRewardWeighting + LimitedRewardWeighting) * draw.Chance();
        if (drawn < LimitedRewardWeighting || AllUnlimitedRewards.empty())
            return {BoxRewardType, PickEntry(limited, draw)};
    }
    std::vector<const BonusTimerReward*> unlimited;
    for (const BonusTimerReward& entry : AllUnlimitedRewards) unlimited.push_back(&entry);
    return {BoxRewardType, TryOverrideReward(PickEntry(unlimited, draw), draw)};
}

const BonusTimerReward* BonusBoxRewardType::TryOverrideReward(const BonusTimerReward* selected,
                                                              const BonusDrawContext& draw) const {
    if (!selected || !draw.Replace || draw.Replace(selected->RewardType()) != RewardTypes::DareDiri) return selected;
    if (!DareDiriOverrideReward.Reward || BoxRewardType != BonusBoxRewardTypes::Free) return selected;

    const auto original = selected->Reward.name(), replacement = DareDiriOverrideReward.Reward.name();
    const BonusTimerReward* last = draw.Repeats.LastBonusBoxRewardGiven;
    if (last == &DareDiriOverrideReward) {
        logInfo("Attempted to override BonusBox [{}] with [{}]. But a [{}] was awarded last round. Skipping", original,
                replacement, replacement);
        return selected;
    }
    if (last && last->RewardType() == DareDiriOverrideReward.RewardType()) {
        logInfo("BonusBox Reward Overridden. Last Reward type was {} but wasnt {}", enumName(last->RewardType()),
                replacement);
    }
    logInfo("BonusBox Reward Overridden. Original reward [{}] was overriden with [{}]", original, replacement);
    return &DareDiriOverrideReward;
}

std::vector<const BonusTimerReward*> BonusBoxRewardType::GetAllRewards() const {
    std::vector<const BonusTimerReward*> all;
    for (const BonusTimerReward& entry : AllUnlimitedRewards) all.push_back(&entry);
    for (const BonusTimerReward& entry : AllLimitedRewards) all.push_back(&entry);
    all.push_back(&DareDiriOverrideReward);
    return all;
}

const std::vector<BonusBoxRewardType>& BonusTimerRewards::GetActiveRewards(const SpawnerData& data,
                                                                           int64_t nowTicks) const {
    return data.SegmentResetTime && nowTicks < *data.SegmentResetTime ? AllBonusBoxRewardsOverrides
                                                                      : AllBonusBoxRewards;
}

BonusDrawResult BonusTimerRewards::GetRandomReward(const BonusDrawContext& draw) const {
    std::vector<const BonusBoxRewardType*> pools;
    for (const BonusBoxRewardType& pool : GetActiveRewards(draw.Data, draw.NowTicks)) {
        if (pool.HasRewards(draw) && pool.Weighting > 0) pools.push_back(&pool);
    }
    const BonusBoxRewardType* pool = PickByWeight(pools, &BonusBoxRewardType::Weighting, draw);
    return pool ? pool->GetWeightedReward(draw) : BonusDrawResult();
}

const BonusBoxRewardType* BonusTimerRewards::FirstPool(BonusBoxRewardTypes kind) const {
    const auto found = std::ranges::find(AllBonusBoxRewards, kind, &BonusBoxRewardType::BoxRewardType);
    return found == AllBonusBoxRewards.end() ? nullptr : &*found;
}
