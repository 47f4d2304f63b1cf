#pragma once
struct IAPData;
struct IAPSettings;
struct RewardChest;

// Returns the amount of the first currency that so many periods of the subscription pay; -1 when they pay none.
int SubscriptionPayout(const IAPSettings& settings, int periods);

const RewardChest* ChestOf(const IAPData& product);  // the first chest that the product gives, or null
