#pragma once
#include "rewards/api/RewardResults.h"

// The prize of a place on an event's leaderboard. LTERewardPayout grants its two rewards; this only announces the
// place.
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
