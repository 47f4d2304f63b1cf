// A reward of cards of one rarity, whose number scales with the stage. This kind is display-only: the code that offers
// it grants a reward with a fixed number instead.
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
