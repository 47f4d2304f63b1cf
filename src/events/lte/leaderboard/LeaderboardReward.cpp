#include "events/api/LeaderboardReward.h"

#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardLeaderboard::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "LeaderboardReward"}, {"value", 0}, {"currency", "elixir"}});
}

namespace {
class LeaderboardKind : public RewardKindOf<RewardLeaderboard, LeaderboardRewardResults> {
    bool NeedsLevel() const override { return true; }
    void Give(LeaderboardRewardResults&, const RewardLeaderboard&, const RewardGrant&, Scope&) const override {}
};
const LeaderboardKind leaderboardKind;
}  // namespace
