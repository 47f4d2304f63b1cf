// The reward kind for gold that is measured in seconds of the level's income.
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/base/scope.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "rewards/kinds/FlyingCurrency.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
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
class IncomeKind : public GrantableRewardKind<RewardCurrencyInSeconds, CurrencyRewardInSecondsResults> {
    using Results = CurrencyRewardInSecondsResults;

    bool NeedsLevel() const override { return true; }
    void Prepare(Results& results, const RewardCurrencyInSeconds& reward, const RewardSourcePosition& origin,
                 Scope& scope) const override {
        results.GoldEarned =
            scope.get<IIncomeGeneratorInfoProvider>().CurrentTotalIncomePerSecond() * reward.SecondsOfIncome;
        PlaceFlight(results, origin);
    }
    // Always grants the gold in the current level, even if `grant` redirects rewards to the main campaign.
    void Give(Results& results, const RewardCurrencyInSeconds&, const RewardGrantOptions& grant,
              Scope&) const override {
        GrantCurrency(CurrencyTypes::Gold, results.GoldEarned, results,
                      {.holdReward = grant.holdReward, .ignoreVisuals = grant.ignoreVisuals});
    }
    void Release(const Results& results, const RewardCurrencyInSeconds&, Scope&) const override {
        ReleaseCurrency(CurrencyTypes::Gold, results.GoldEarned, results);
    }

    RewardLook Look(const RewardCurrencyInSeconds& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfCurrency(reward.CurrencyType, 0), MinutesText(reward.SecondsOfIncome / 60)};
    }
    RewardLook LookGiven(const Results& results, const RewardCurrencyInSeconds&) const override {
        return RewardIcons().CurrencyLook(CurrencyTypes::Gold, results.GoldEarned);
    }
    LocID Title(const RewardCurrencyInSeconds& reward, std::string_view campaign) const override {
        return RewardIcons(campaign).NameOf(reward.CurrencyType);
    }
    std::optional<EarnedCurrency> Earned(const Results& results, const RewardCurrencyInSeconds&) const override {
        return EarnedCurrency{CurrencyTypes::Gold, results.GoldEarned};
    }
};
const IncomeKind incomeKind;
}  // namespace
