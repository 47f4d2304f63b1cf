#pragma once
struct IAPData;
struct IAPSettings;
struct RewardChest;

// What so many periods of the subscription pay of their first currency; -1 when they pay none.
int SubscriptionPayout(const IAPSettings& settings, int periods);

const RewardChest* ChestOf(const IAPData& product);  // the first one, or null
