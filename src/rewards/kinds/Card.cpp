// A reward of copies of one random card of a given rarity. The card is picked when the reward is granted.
#include "core/util/Numbers.h"
#include "engine/base/scope.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardCard::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedId("CardReward", CardType)}, {"value", CardAmount}});
}

int RewardGrantOptions::MultipliedCards(int cards) const {
    return Truncate<int>(RoundHalfEven(float(cards * multiplier)));
}

namespace {
class CardKind : public GrantableRewardKind<RewardCard, CardRewardResults> {
    void Give(CardRewardResults& results, const RewardCard& reward, const RewardGrantOptions& grant,
              Scope& scope) const override {
        results.CardAmount = grant.MultipliedCards(reward.CardAmount);
        results.CardID =
            scope.get<CardService>().GrantRandomCardReward(reward.CardType, results.CardAmount, grant.forceMainGame);
    }

    SavedRewardFields SavedValues(RewardCard& reward) const override {
        return {{"Amount", reward.CardAmount}, {"CardRarityType", reward.CardType}};
    }

    RewardLook Look(const RewardCard& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfRarity(reward.CardType), CountText(reward.CardAmount)};
    }
    RewardLook LookGiven(const CardRewardResults& results, const RewardCard& reward) const override {
        if (results.CardID.empty()) return Look(reward, "");
        return {RewardIcons().OfCard(results.CardID), CountText(results.CardAmount)};
    }
    LocID Title(const RewardCard&, std::string_view) const override { return LocID("CardStat_Cards"); }
    LocStruct Caption(const RewardCard& reward, std::string_view) const override {
        return CountOf("Event_Cards", reward.CardAmount);
    }
    bool CanExplain(const RewardCard&) const override { return true; }
    void Explain(const RewardCard& reward, const RewardExplanationRequest& request) const override {
        publish(UIShowCardRewardInfoPopupEvent{.CardRarityType = reward.CardType,
                                               .Amount = reward.CardAmount,
                                               .ConfigID = request.CampaignId(),
                                               .ForceMainGame = request.IsForMainGame});
    }
    RewardedCopies Collected(const CardRewardResults& results, const RewardCard&) const override {
        return {.Cards = {{results.CardID, results.CardAmount}}};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CardRewardResults> results) const override {
        return screen.PlayCustomCardSequence({results->CardID, results->CardAmount});
    }
    std::string Printout(const RewardCard& reward) const override {
        return format("- Random Rarity Cards:\n\t- Rarity: {}\n\t- Amount: {}", enumName(reward.CardType),
                      reward.CardAmount);
    }
};
const CardKind cardKind;
}  // namespace
