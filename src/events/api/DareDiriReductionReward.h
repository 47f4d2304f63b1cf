#pragma once
#include "rewards/api/RewardData.h"

// The battle pass's dare diris come so much sooner.
struct RewardDareDiriReduction : RewardOfKind<RewardTypes::DareDiriReduction> {
    explicit RewardDareDiriReduction(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
