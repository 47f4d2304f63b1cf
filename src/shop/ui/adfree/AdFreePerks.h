#pragma once
struct IAPData;
struct IAPSettings;
struct RewardChest;

// Returns how much of a currency the subscription pays for that many periods, or -1 if it pays no currency. If there
// are several currencies, the first one counts.
int SubscriptionPayout(const IAPSettings& settings, int periods);

const RewardChest* ChestOf(const IAPData& product);  // the first chest that the product gives, or null
