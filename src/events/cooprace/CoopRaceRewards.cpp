#include "events/api/CoopRaceRewards.h"

#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

namespace {
const ShownRewardKind<RewardCoopRaceGroup, CoopRaceGroupRewardResults> coopRaceGroupKind;

class CoopRaceLeaderboardKind : public ShownRewardKind<RewardCoopRaceLeaderBoard, CoopRaceLeaderBoardRewardResults> {
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CoopRaceLeaderBoardRewardResults>) const override {
        return screen.ShowOnlyBoards();
    }
};
const CoopRaceLeaderboardKind coopRaceLeaderboardKind;
}  // namespace
