#pragma once
#include "rewards/api/RewardData.h"

// Some time with Vize Dozid.
struct RewardVizeDozid : RewardOfKind<RewardTypes::VizeDozid> {
    explicit RewardVizeDozid(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
