#include "events/api/LeaderboardReward.h"

#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"

Json RewardLeaderboard::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "LeaderboardReward"}, {"value", 0}, {"currency", "elixir"}});
}

namespace {
class LeaderboardKind : public DisplayableRewardKind<RewardLeaderboard, LeaderboardRewardResults> {
    LocID Title(const RewardLeaderboard&, std::string_view) const override { return LocID("RewardScreen_Leaderboard"); }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const LeaderboardRewardResults> place) const override {
        screen.Boards().WonOnLeaderboard();
        return PlayStep(screen, std::move(place));
    }
    std::string Printout(const RewardLeaderboard& reward) const override {
        return format("Reward Type: {}\nReward 1: {}\nReward 2: {}", Name(),
                      FormatAllRewardsForDebugLog(reward.FirstRewardData),
                      FormatAllRewardsForDebugLog(reward.SecondRewardData));
    }
};
const LeaderboardKind leaderboardKind;
}  // namespace
