#pragma once
#include "rewards/api/RewardResults.h"

// Steps of the reward screen that tell how a team race went.

// It shows all that the group has earned. Only what has more to show follows by itself: chests and cards.
struct RewardCoopRaceGroup : RewardOfKind<RewardTypes::CoopRaceGroup> {};
struct CoopRaceGroupRewardResults : HaulResults {  // of the rewards that do not follow
    int TotalPoints = 0;
    std::vector<std::pair<int, std::shared_ptr<RewardResults>>> AllEarnedRewards;  // each at so many points
};

struct RewardCoopRaceLeaderBoard : RewardOfKind<RewardTypes::CoopRaceLeaderboard> {};
struct CoopRaceLeaderBoardRewardResults : RewardResults {
    LeaderboardBracketTypes Placement{};
    std::shared_ptr<RewardResults> LeaderboardReward;
};
