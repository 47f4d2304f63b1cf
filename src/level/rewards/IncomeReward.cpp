// Gold that is worth some seconds of the level's income.
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/base/scope.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardReport.h"

Json RewardCurrencyInSeconds::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedId("CurrencyRewardInSeconds", CurrencyType)},
                         {"value", ToGeneralString(SecondsOfIncome) + " seconds of income"},
                         {"currency", LowerCaseName(CurrencyType)}});
}

int RewardCurrencyInSeconds::InternalComputeDifference(const RewardData& sameKind) const {
    const auto& other = *RewardAs<RewardCurrencyInSeconds>(&sameKind);
    return CurrencyType == other.CurrencyType ? Distance(SecondsOfIncome, other.SecondsOfIncome)
                                              : OTHER_VARIANT_DIFFERENCE;
}

namespace {
class IncomeKind : public CurrencyKindOf<RewardCurrencyInSeconds> {
    bool NeedsLevel() const override { return true; }
    void Prepare(CurrencyRewardResults& results, const RewardCurrencyInSeconds& reward, const RewardOrigin& origin,
                 Scope& scope) const override {
        const double income = scope.get<IIncomeGeneratorInfoProvider>().CurrentTotalIncomePerSecond();
        SetCurrency(results, CurrencyTypes::Gold, income * reward.SecondsOfIncome, origin);
    }
    // Gold belongs to this level, whatever else goes to the main campaign.
    void Give(CurrencyRewardResults& results, const RewardCurrencyInSeconds&, const RewardGrant& grant,
              Scope&) const override {
        GrantCurrency(results, {.holdReward = grant.holdReward, .ignoreVisuals = grant.ignoreVisuals});
    }

    RewardLook Look(const RewardCurrencyInSeconds& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfCurrency(reward.CurrencyType, 0), MinutesText(reward.SecondsOfIncome / 60)};
    }
};
const IncomeKind incomeKind;
}  // namespace
