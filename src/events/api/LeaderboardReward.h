#pragma once
#include "rewards/api/RewardResults.h"

// The prize for a rank on an event's leaderboard. Its step on the reward screen only shows the rank and the two
// rewards; LTERewardPayout grants them.
struct RewardLeaderboard : RewardOfKind<RewardTypes::Leaderboard> {
    RewardHolder FirstRewardData, SecondRewardData;
    LeaderboardBracketTypes BracketType{};
    FIELDS(FirstRewardData, SecondRewardData, BracketType)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct LeaderboardRewardResults : RewardResults {
    LeaderboardBracketTypes BracketType{};
    int PlayerLeaderboardPosition = 0;
    double PlayerLeaderboardScore = 0;
};
