#pragma once
#include "rewards/api/RewardResults.h"

// The step of the reward screen that lists all rewards of the team after a race. Rewards with cards or Wumbles also get
// their own step afterwards.
struct RewardCoopRaceGroup : RewardOfKind<RewardTypes::CoopRaceGroup> {};
struct CoopRaceGroupRewardResults : HaulResults {  // `All` excludes rewards that get their own step
    int TotalPoints = 0;
    // All earned rewards, each with the team points that it required.
    std::vector<std::pair<int, std::shared_ptr<RewardResults>>> AllEarnedRewards;
};

struct RewardCoopRaceLeaderBoard : RewardOfKind<RewardTypes::CoopRaceLeaderboard> {};
struct CoopRaceLeaderBoardRewardResults : RewardResults {
    LeaderboardBracketTypes Placement{};
    std::shared_ptr<RewardResults> LeaderboardReward;
};
