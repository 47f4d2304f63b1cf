#pragma once
#include "rewards/api/RewardResults.h"

// Steps of the reward screen that tell how a team race went. The race gives its rewards by themselves.

struct RewardCoopRaceGroup : RewardOfKind<RewardTypes::CoopRaceGroup> {};
struct CoopRaceGroupRewardResults : RewardResults {
    int TotalPoints = 0;
    std::vector<std::pair<int, std::shared_ptr<RewardResults>>> AllEarnedRewards;  // each at so many points
};

struct RewardCoopRaceLeaderBoard : RewardOfKind<RewardTypes::CoopRaceLeaderboard> {};
struct CoopRaceLeaderBoardRewardResults : RewardResults {
    LeaderboardBracketTypes Placement{};
    std::shared_ptr<RewardResults> LeaderboardReward;
};
