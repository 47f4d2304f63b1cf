#pragma once
#include "rewards/kinds/RewardKind.h"

void SetCurrency(CurrencyRewardResults& results, CurrencyTypes type, double amount, const RewardOrigin& origin);
void GrantCurrency(const CurrencyRewardResults& results, const RewardGrant& grant);
void ReleaseCurrency(const CurrencyRewardResults& results);
RewardLook LookOfCurrency(const CurrencyRewardResults& results);

// What kinds that pay a currency share: it flies to the bar from where it was won, now or when it is released.
template <class Reward>
class CurrencyKindOf : public RewardKindOf<Reward, CurrencyRewardResults> {
protected:
    void Give(CurrencyRewardResults& results, const Reward&, const RewardGrant& grant, Scope&) const override {
        GrantCurrency(results, grant);
    }
    void Release(const CurrencyRewardResults& results, const Reward&, Scope&) const final { ReleaseCurrency(results); }
    RewardLook LookGiven(const CurrencyRewardResults& results, const Reward&) const final {
        return LookOfCurrency(results);
    }
};
