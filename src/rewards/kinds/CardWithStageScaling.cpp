// Cards of one rarity, whose number grows with the stage. The code that offers them turns them into a reward with a
// fixed number.
#include "core/text/LetterCase.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardCardWithStageScaling::GetRewardAnalytics(int stageIndex) const {
    return RewardReport({{"id", ReportedId("CurrencyRewardWithStageScaling", CardRarityTypes)},
                         {"value", ReportedRange(*this, stageIndex)},
                         {"CardRarity", LowerCaseName(CardRarityTypes)}});
}

namespace {
class CardWithStageScalingKind : public DisplayableRewardKind<RewardCardWithStageScaling> {
    RewardLook Look(const RewardCardWithStageScaling& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfRarity(reward.CardRarityTypes), "x" + RangeText(reward)};
    }
};
const CardWithStageScalingKind cardWithStageScalingKind;
}  // namespace
