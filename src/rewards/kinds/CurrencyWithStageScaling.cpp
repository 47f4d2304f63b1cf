// A reward of currency that scales with the stage. The random amount is picked when the results are created.
#include "core/save/CampaignProgress.h"
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/base/scope.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardCurrencyWithStageScaling::GetRewardAnalytics(int stageIndex) const {
    return RewardReport({{"id", ReportedId("CurrencyRewardWithStageScaling", CurrencyType)},
                         {"value", ReportedRange(*this, stageIndex)},
                         {"currency", LowerCaseName(CurrencyType)}});
}

namespace {
class CurrencyWithStageScalingKind
    : public GrantableRewardKind<RewardCurrencyWithStageScaling, CurrencyRewardWithStageScalingResults> {
    using Reward = RewardCurrencyWithStageScaling;
    using Results = CurrencyRewardWithStageScalingResults;

    void Prepare(Results& results, const Reward& reward, const RewardSourcePosition& origin,
                 Scope& scope) const override {
        results.CurrencyEarned =
            reward.GetMilestoneRewardAmount(scope.get<CampaignProgress>().CurrentRewardProgressionLevel());
        PlaceFlight(results, origin);
    }
    void Give(Results& results, const Reward& reward, const RewardGrantOptions& grant, Scope&) const override {
        GrantCurrency(reward.CurrencyType, results.CurrencyEarned, results, grant);
    }
    void Release(const Results& results, const Reward& reward, Scope&) const override {
        ReleaseCurrency(reward.CurrencyType, results.CurrencyEarned, results);
    }

    RewardLook Look(const Reward& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfCurrency(reward.CurrencyType, AtPresentStage(reward.MinRewardStageScaling)),
                RangeText(reward)};
    }
    RewardLook LookGiven(const Results& results, const Reward& reward) const override {
        return RewardIcons().CurrencyLook(reward.CurrencyType, results.CurrencyEarned);
    }
    LocID Title(const Reward& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).NameOf(reward.CurrencyType);
    }
    std::optional<EarnedCurrency> Earned(const Results& results, const Reward& reward) const override {
        return EarnedCurrency{reward.CurrencyType, results.CurrencyEarned};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const Results> results) const override {
        return screen.PlayCurrencySequence(Typed(*results->RewardGiven).CurrencyType,
                                           ToAbbreviatedString(results->CurrencyEarned));
    }
    std::string Printout(const Reward& reward) const override {
        return format("Stage Scaling Currency:\nType: {}", enumName(reward.CurrencyType));
    }
};
const CurrencyWithStageScalingKind currencyWithStageScalingKind;
}  // namespace
