// An amount of a currency.
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardCurrency::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedId("CurrencyReward", CurrencyType)},
                         {"value", Amount},
                         {"currency", LowerCaseName(CurrencyType)}});
}

namespace {
class CurrencyKind : public CurrencyKindOf<RewardCurrency> {
    void Prepare(CurrencyRewardResults& results, const RewardCurrency& reward, const RewardOrigin& origin,
                 Scope&) const override {
        SetCurrency(results, reward.CurrencyType, reward.Amount, origin);
    }
    void Give(CurrencyRewardResults& results, const RewardCurrency& reward, const RewardGrant& grant,
              Scope&) const override {
        results.Amount = RoundHalfEven(reward.Amount * grant.multiplier);
        GrantCurrency(results, grant);
    }
    bool IsTaking(const RewardCurrency& reward) const override { return reward.Amount < 0; }

    SavedRewardValues SavedValues(RewardCurrency& reward) const override {
        return {{"CurrencyType", reward.CurrencyType}, {"Amount", reward.Amount}};
    }

    RewardLook Look(const RewardCurrency& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).CurrencyLook(reward.CurrencyType, reward.Amount);
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const CurrencyRewardResults> results) const override {
        return screen.PlayCurrencySequence(results->Currency, ToNormalSeparatorString(results->Amount));
    }
};
const CurrencyKind currencyKind;
}  // namespace
