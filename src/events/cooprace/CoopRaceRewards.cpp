#include "events/api/CoopRaceRewards.h"

#include <algorithm>

#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"

namespace {
class CoopRaceGroupKind : public DisplayableRewardKind<RewardCoopRaceGroup, CoopRaceGroupRewardResults> {
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CoopRaceGroupRewardResults> group) const override {
        std::vector<int> points;
        for (const auto& [goal, reward] : group->AllEarnedRewards) {
            if (!std::ranges::count(group->All, reward)) points.push_back(goal);
        }
        screen.Boards().WonByGroup(std::move(points));
        return PlayStep(screen, std::move(group));
    }
};
const CoopRaceGroupKind coopRaceGroupKind;

class CoopRaceLeaderboardKind
    : public DisplayableRewardKind<RewardCoopRaceLeaderBoard, CoopRaceLeaderBoardRewardResults> {
    Task<> Show(MultiRewardFlowPopup& screen,
                std::shared_ptr<const CoopRaceLeaderBoardRewardResults> race) const override {
        screen.Boards().WonInRace(race->Placement);
        return screen.ShowOnlyBoards();
    }
};
const CoopRaceLeaderboardKind coopRaceLeaderboardKind;
}  // namespace
