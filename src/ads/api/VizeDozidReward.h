#pragma once
#include "rewards/api/RewardData.h"

// A reward that starts or extends the king's visit (Vize Dozid).
struct RewardVizeDozid : RewardOfKind<RewardTypes::VizeDozid> {
    explicit RewardVizeDozid(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
