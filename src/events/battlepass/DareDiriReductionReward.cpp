#include "events/api/DareDiriReductionReward.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassSettings.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "ui/api/PopupMessages.h"

Json RewardDareDiriReduction::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "RewardDareDiriReduction"}, {"Hours", MinsToReward}});
}

namespace {
class DareDiriReductionKind : public GrantableRewardKind<RewardDareDiriReduction> {
    bool IsSeenOnlyOnScreen() const override { return true; }
    void Give(RewardResults&, const RewardDareDiriReduction& reward, const RewardGrantOptions&, Scope&) const override {
        publish(GainDareDiriReductionBattlePassEvent{float(reward.MinsToReward)});
    }
    RewardLook Look(const RewardDareDiriReduction& reward, std::string_view) const override {
        const auto& pass = ServiceUtilities::GetServiceItem<ConfigService>().GetGlobalConfig<BattlePassSettings>();
        return {pass.DarediriRewardItemSprite, MinutesText(reward.MinsToReward)};
    }
    LocID Title(const RewardDareDiriReduction&, std::string_view) const override {
        return LocID("Reward_DareDiri_lofkgkr");
    }
    std::shared_ptr<RewardDareDiriReduction> Sum(const RewardDareDiriReduction& one,
                                                 const RewardDareDiriReduction& other) const override {
        return std::make_shared<RewardDareDiriReduction>(one.MinsToReward + other.MinsToReward);
    }
    bool CanExplain(const RewardDareDiriReduction&) const override { return true; }
    void Explain(const RewardDareDiriReduction&, const RewardExplanationRequest&) const override {
        publish(UIShowInfoPopupEvent{.ShowBattlePassDareDiriInfoGroup = true});
    }
};
const DareDiriReductionKind dareDiriReductionKind;
}  // namespace
