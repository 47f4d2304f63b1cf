#pragma once
#include "rewards/granting/IRewardGrantingService.h"

// What kinds that pay a currency share: it flies to the bar from where it was won, now or when it is released.
void PlaceFlight(FlyingRewardResults& results, const RewardOrigin& origin);
void GrantCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from, const RewardGrant& grant);
void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from);
