#include "minigames/rewarded/ScaledRewards.h"

#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardMiniGameScaledCurrency::GetRewardAnalytics(int stageIndex) const {
    return RewardReport({{"id", ReportedId("MiniGameScaledCurrencyReward", CurrencyType)},
                         {"value", float(RewardStageScaling.GetScaling(stageIndex))},
                         {"currency", LowerCaseName(CurrencyType)}});
}

Json RewardScaledCard::GetRewardAnalytics(int stageIndex) const {
    return RewardReport(
        {{"id", "MiniGameScaledCardReward"}, {"value", float(RewardStageScaling.GetScaling(stageIndex))}});
}

namespace {
class ScaledCurrencyKind : public DisplayableRewardKind<RewardMiniGameScaledCurrency> {
    RewardLook Look(const RewardMiniGameScaledCurrency& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).CurrencyLook(reward.CurrencyType, AtPresentStage(reward.RewardStageScaling));
    }
};
const ScaledCurrencyKind scaledCurrencyKind;

class ScaledCardKind : public DisplayableRewardKind<RewardScaledCard> {
    RewardLook Look(const RewardScaledCard& reward, std::string_view) const override {
        return {PlainLook().Icon, CountText(int(AtPresentStage(reward.RewardStageScaling)))};
    }
};
const ScaledCardKind scaledCardKind;
}  // namespace
