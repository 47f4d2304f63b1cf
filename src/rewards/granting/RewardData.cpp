#include "rewards/api/RewardData.h"

#include <algorithm>
#include <cmath>

#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "rewards/api/RewardResults.h"

void ThrowWrongRewardClass(const RewardData& reward, const char* wanted) {
    throw Error("A reward of the kind {} is no {}", enumName(reward.RewardType()), wanted);
}

double RewardStageScaling::GetScaling(int stageIndex) const {
    const double s = stageIndex;
    const auto value = float(Base + LinearIncrease * s + Coefficient2 * (s * s) + Coefficient3 * (s * s * s));
    return std::max(Minimum, Rounded * float(Truncate<int>(std::floor(value / Rounded))));
}

double RewardStageRange::GetMilestoneRewardAmount(int stageIndex) const {
    const double least = MinRewardStageScaling.GetScaling(stageIndex);
    const double most = MaxRewardStageScaling.GetScaling(stageIndex);
    return RoundHalfEven(std::max(1.0, least + (most - least) * GameRandom->NextFloat()));
}

// Differences. A reward of the same kind in another currency or variant is half as far away as one of another kind.

static constexpr int OTHER_VARIANT_DIFFERENCE = RewardData::MAXIMUM_DIFFERENCE / 2;
static int distance(double a, double b) { return Truncate<int>(std::abs(a - b)); }

int RewardData::ComputeDifference(const RewardData& other) const {
    return RewardType() == other.RewardType() ? InternalComputeDifference(other) : MAXIMUM_DIFFERENCE;
}

int RewardWorker::InternalComputeDifference(const RewardData& sameKind) const {
    return distance(WorkerModifier, RewardAs<RewardWorker>(&sameKind)->WorkerModifier);
}

int RewardCurrencyInSeconds::InternalComputeDifference(const RewardData& sameKind) const {
    const auto& other = *RewardAs<RewardCurrencyInSeconds>(&sameKind);
    if (CurrencyType != other.CurrencyType) return OTHER_VARIANT_DIFFERENCE;
    return distance(SecondsOfIncome, other.SecondsOfIncome);
}

int RewardConsumable::InternalComputeDifference(const RewardData& sameKind) const {
    const auto& other = *RewardAs<RewardConsumable>(&sameKind);
    return VariantId == other.VariantId ? distance(Count, other.Count) : OTHER_VARIANT_DIFFERENCE;
}

std::shared_ptr<ChestRewardResults> ChestRewardResults::Of(const ChestRewardContents& granted) {
    auto results = MakeResults<ChestRewardResults>(std::make_shared<RewardChest>(granted.ChestType));
    results->ChestType = granted.ChestType;
    static_cast<ChestLoot&>(*results) = granted;
    return results;
}

std::shared_ptr<CardUnlockingRewardResults> CardUnlockingRewardResults::Of(std::string cardID) {
    auto results = MakeResults<CardUnlockingRewardResults>(std::make_shared<RewardCardUnlocking>());
    results->CardID = std::move(cardID);
    return results;
}
