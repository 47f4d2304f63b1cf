// An amount of a currency that grows with the stage, and is drawn when its results are made.
#include "core/save/IPlayerDataService.h"
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/base/scope.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardCurrencyWithStageScaling::GetRewardAnalytics(int stageIndex) const {
    return RewardReport({{"id", ReportedId("CurrencyRewardWithStageScaling", CurrencyType)},
                         {"value", ReportedRange(*this, stageIndex)},
                         {"currency", LowerCaseName(CurrencyType)}});
}

namespace {
class CurrencyWithStageScalingKind : public CurrencyKindOf<RewardCurrencyWithStageScaling> {
    using Reward = RewardCurrencyWithStageScaling;

    void Prepare(CurrencyRewardResults& results, const Reward& reward, const RewardOrigin& origin,
                 Scope& scope) const override {
        const int stage = scope.get<IPlayerDataService>().CurrentRewardProgressionLevel();
        SetCurrency(results, reward.CurrencyType, reward.GetMilestoneRewardAmount(stage), origin);
    }

    RewardLook Look(const Reward& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfCurrency(reward.CurrencyType, AtPresentStage(reward.MinRewardStageScaling)),
                RangeText(reward)};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CurrencyRewardResults> results) const override {
        return screen.PlayCurrencySequence(results->Currency, ToAbbreviatedString(results->Amount));
    }
};
const CurrencyWithStageScalingKind currencyWithStageScalingKind;
}  // namespace
