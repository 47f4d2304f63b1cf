#pragma once
#include "rewards/api/RewardResults.h"

// Steps of the reward screen that tell how a team race went.

// Lists everything that the group has earned. Rewards with cards or Wumbles then get steps of their own.
struct RewardCoopRaceGroup : RewardOfKind<RewardTypes::CoopRaceGroup> {};
struct CoopRaceGroupRewardResults : HaulResults {  // `All` holds the rewards without a step of their own
    int TotalPoints = 0;
    // Each reward with the points that earned it.
    std::vector<std::pair<int, std::shared_ptr<RewardResults>>> AllEarnedRewards;
};

struct RewardCoopRaceLeaderBoard : RewardOfKind<RewardTypes::CoopRaceLeaderboard> {};
struct CoopRaceLeaderBoardRewardResults : RewardResults {
    LeaderboardBracketTypes Placement{};
    std::shared_ptr<RewardResults> LeaderboardReward;
};
