#pragma once
#include "rewards/api/RewardData.h"

// A reward that lets the king (Vize Dozid) come, or stay longer.
struct RewardVizeDozid : RewardOfKind<RewardTypes::VizeDozid> {
    explicit RewardVizeDozid(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
