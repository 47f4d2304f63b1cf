#include "events/api/DareDiriReductionReward.h"

#include "core/text/DurationText.h"
#include "events/api/BattlePassMessages.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardDareDiriReduction::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "RewardDareDiriReduction"}, {"Hours", MinsToReward}});
}

namespace {
class DareDiriReductionKind : public RewardKindOf<RewardDareDiriReduction> {
    void Give(RewardResults&, const RewardDareDiriReduction& reward, const RewardGrant&, Scope&) const override {
        publish(GainDareDiriReductionBattlePassEvent{float(reward.MinsToReward)});
    }
    RewardLook Look(const RewardDareDiriReduction& reward, std::string_view) const override {
        return {PlainLook().Icon, "-" + MinutesText(reward.MinsToReward)};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const override {
        const float time = float(Typed(*results->RewardGiven).MinsToReward) * 60;
        return screen.PlayCustomCurrencySequence(
            LocID("Reward_DareDiri_lofkgkr"), PlainLook().Icon,
            GetFormattedTimeFromSeconds(time, TimeFormatOptions::None, 4, false, true));
    }
};
const DareDiriReductionKind dareDiriReductionKind;
}  // namespace
