#pragma once
#include "rewards/granting/IRewardGrantingService.h"

// These functions are shared by the rewards that pay currency. GrantCurrency makes the currency fly from its source to
// the currency bar, unless `grant` prevents it. If the currency was held back, ReleaseCurrency makes it fly later.

void PlaceFlight(FlyingCurrencyResults& results, const RewardSourcePosition& origin);
void GrantCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from,
                   const RewardGrantOptions& grant);
void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from);
