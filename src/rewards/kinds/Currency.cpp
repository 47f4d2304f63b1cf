// A reward of a fixed amount of currency.
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardCurrency::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedId("CurrencyReward", CurrencyType)},
                         {"value", Amount},
                         {"currency", LowerCaseName(CurrencyType)}});
}

namespace {
class CurrencyKind : public GrantableRewardKind<RewardCurrency, CurrencyRewardResults> {
    void Prepare(CurrencyRewardResults& results, const RewardCurrency& reward, const RewardSourcePosition& origin,
                 Scope&) const override {
        results.Amount = reward.Amount;
        PlaceFlight(results, origin);
    }
    void Give(CurrencyRewardResults& results, const RewardCurrency& reward, const RewardGrantOptions& grant,
              Scope&) const override {
        results.Amount = RoundHalfEven(reward.Amount * grant.multiplier);
        GrantCurrency(reward.CurrencyType, results.Amount, results, grant);
    }
    void Release(const CurrencyRewardResults& results, const RewardCurrency& reward, Scope&) const override {
        ReleaseCurrency(reward.CurrencyType, results.Amount, results);
    }
    bool IsTaking(const RewardCurrency& reward) const override { return reward.Amount < 0; }

    SavedRewardFields SavedValues(RewardCurrency& reward) const override {
        return {{"CurrencyType", reward.CurrencyType}, {"Amount", reward.Amount}};
    }

    RewardLook Look(const RewardCurrency& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).CurrencyLook(reward.CurrencyType, reward.Amount);
    }
    RewardLook LookGiven(const CurrencyRewardResults& results, const RewardCurrency& reward) const override {
        return RewardIcons().CurrencyLook(reward.CurrencyType, results.Amount);
    }
    LocID Title(const RewardCurrency& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).NameOf(reward.CurrencyType);
    }
    LocStruct Caption(const RewardCurrency& reward, std::string_view campaign) const override {
        return PlainCaption(ToNormalSeparatorString(reward.Amount), Title(reward, campaign));
    }
    bool CanExplain(const RewardCurrency& reward) const override { return reward.CurrencyType == CurrencyTypes::Syrup; }
    void Explain(const RewardCurrency& syrup, const RewardExplanationRequest& request) const override {
        publish(UIShowCardRewardInfoPopupEvent{
            .Amount = int(syrup.Amount), .ConfigID = request.CampaignId(), .ShowSyrupInfo = true});
    }
    std::optional<EarnedCurrency> Earned(const CurrencyRewardResults& results,
                                         const RewardCurrency& reward) const override {
        return EarnedCurrency{reward.CurrencyType, results.Amount};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CurrencyRewardResults> results) const override {
        // Abbreviate amounts of gold, which can be too long to show in full.
        const CurrencyTypes type = Typed(*results->RewardGiven).CurrencyType;
        return screen.PlayCurrencySequence(type, type == CurrencyTypes::Gold
                                                     ? ToAbbreviatedString(results->Amount)
                                                     : ToNormalSeparatorString(results->Amount));
    }
    std::string Printout(const RewardCurrency& reward) const override {
        return format("- Currency:\n\t- Type: {}\n\t- Amount: x{}", enumName(reward.CurrencyType), reward.Amount);
    }
};
const CurrencyKind currencyKind;
}  // namespace
