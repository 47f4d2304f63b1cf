#pragma once
#include "rewards/api/RewardData.h"

// The battle pass's dare diris come so much sooner.
struct RewardDareDiriReduction : RewardOfKind<RewardTypes::DareDiriReduction> {
    int MinsToReward = 0;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
