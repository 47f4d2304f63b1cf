#pragma once
#include "rewards/api/RewardData.h"

// Provides bombs (dare diris) for `MinsToReward` minutes, even without a premium pass. With a premium pass, shortens
// their cooldown during this time.
struct RewardDareDiriReduction : RewardOfKind<RewardTypes::DareDiriReduction> {
    explicit RewardDareDiriReduction(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
