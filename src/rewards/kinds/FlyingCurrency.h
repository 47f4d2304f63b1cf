#pragma once
#include "rewards/granting/IRewardGrantingService.h"

// The kinds of reward that pay a currency share these functions. The currency flies to the bar from where it was won:
// with GrantCurrency or, if the reward is held back, with ReleaseCurrency.

void PlaceFlight(FlyingCurrencyResults& results, const RewardSourcePosition& origin);
void GrantCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from,
                   const RewardGrantOptions& grant);
void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from);
