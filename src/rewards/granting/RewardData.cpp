#include "rewards/api/RewardData.h"

#include <algorithm>
#include <cmath>

#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "rewards/kinds/RewardKind.h"

void ThrowWrongRewardClass(const RewardData& reward, const char* wanted) {
    throw Error("A reward of the kind {} is no {}", RewardKind::NameOf(reward.RewardType()), wanted);
}

double RewardStageScaling::GetScaling(int stageIndex) const {
    const double s = stageIndex;
    const auto value = float(Base + LinearIncrease * s + Coefficient2 * (s * s) + Coefficient3 * (s * s * s));
    return std::max(Minimum, Rounded * float(Truncate<int>(std::floor(value / Rounded))));
}

double RewardAmountRange::GetMilestoneRewardAmount(int stageIndex) const {
    const double least = MinRewardStageScaling.GetScaling(stageIndex);
    const double most = MaxRewardStageScaling.GetScaling(stageIndex);
    return RoundHalfEven(std::max(1.0, least + (most - least) * GameRandom->NextFloat()));
}

int RewardData::Distance(double a, double b) { return Truncate<int>(std::abs(a - b)); }

int RewardData::ComputeDifference(const RewardData& other) const {
    return RewardType() == other.RewardType() ? InternalComputeDifference(other) : MAXIMUM_DIFFERENCE;
}
