// A reward of copies of a specific card.
#include <algorithm>

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardSpecificCard::GetRewardAnalytics(int) const { return RewardReport({{"id", CardID}, {"value", CardAmount}}); }

namespace {
class SpecificCardKind : public GrantableRewardKind<RewardSpecificCard> {
    // Replaces the reward in the results with a copy that has the multiplied amount, which screens then show. The
    // original is shared and must not change.
    void Give(RewardResults& results, const RewardSpecificCard& authored, const RewardGrantOptions& grant,
              Scope&) const override {
        const CardCopies copies{authored.CardID, grant.MultipliedCards(authored.CardAmount)};
        results.RewardGiven = std::make_shared<RewardSpecificCard>(copies.Id, copies.Amount);
        publish(GrantCardsEvent{.AllCardsToGrant = {copies}, .ForceMainGame = grant.forceMainGame});
    }
    bool IsTaking(const RewardSpecificCard& reward) const override { return reward.CardAmount < 0; }

    SavedRewardFields SavedValues(RewardSpecificCard& reward) const override {
        return {{"Amount", reward.CardAmount}, {"CardID", reward.CardID}};
    }
    void Check(const RewardSpecificCard& reward, Scope& scope) const override {
        const auto* cards = scope.find<CardService>();
        const bool isKnown = cards
                                 ? cards->GetCardInstance(reward.CardID) || cards->GetCardInstance(reward.CardID, true)
                                 : IsOfAnyCampaign(reward.CardID, scope.get<ConfigService>());
        if (!isKnown) throw Error("there is no card '{}'", reward.CardID);
    }
    static bool IsOfAnyCampaign(std::string_view card, ConfigService& campaigns) {
        return std::ranges::any_of(campaigns.GetAllDynamicConfig<CardSettings>(),
                                   [card](const CardSettings* each) { return each->TryGetCard(card); });
    }

    RewardLook Look(const RewardSpecificCard& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfCard(reward.CardID), CountText(reward.CardAmount)};
    }
    LocID Title(const RewardSpecificCard& reward, std::string_view campaign) const override {
        const CardData* card =
            ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<CardSettings>(campaign).TryGetCard(
                reward.CardID);
        return card ? card->CardDisplayName : LocID("CardStat_Cards");
    }
    LocStruct Caption(const RewardSpecificCard& reward, std::string_view) const override {
        return CountOf("Event_Cards", reward.CardAmount);
    }
    bool CanExplain(const RewardSpecificCard&) const override { return true; }
    void Explain(const RewardSpecificCard& reward, const RewardExplanationRequest& request) const override {
        publish(UIShowCardInfoPopupEvent{.CardID = reward.CardID,
                                         .HideLockedState = request.IsForMainGame,
                                         .HideUpgradeOption = true,
                                         .ForceMainGame = request.IsForMainGame,
                                         .Source = request.Source});
    }
    RewardedCopies Collected(const RewardResults&, const RewardSpecificCard& given) const override {
        return {.Cards = {{given.CardID, given.CardAmount}}};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const override {
        const RewardSpecificCard& named = Typed(*results->RewardGiven);
        return screen.PlayCustomCardSequence({named.CardID, named.CardAmount});
    }
    std::string Printout(const RewardSpecificCard& reward) const override {
        return format("- Specific Card:\n\t- Type: {}\n\t- Amount: x{} Card(s)", reward.CardID, reward.CardAmount);
    }
};
const SpecificCardKind specificCardKind;
}  // namespace
