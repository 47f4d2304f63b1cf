#pragma once
#include "rewards/api/RewardData.h"

// A reward of minutes in which the battle pass brings bombs (dare diris). With premium, bombs come sooner in these
// minutes.
struct RewardDareDiriReduction : RewardOfKind<RewardTypes::DareDiriReduction> {
    explicit RewardDareDiriReduction(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
