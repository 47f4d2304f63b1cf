#pragma once
#include "rewards/granting/IRewardGrantingService.h"

// Shared by the kinds that pay a currency. The currency flies to the bar from where it was won, at once or when it is
// released.
void PlaceFlight(FlyingRewardResults& results, const RewardOrigin& origin);
void GrantCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from, const RewardGrant& grant);
void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from);
