#pragma once
struct IAPData;
struct IAPSettings;
struct RewardChest;

// Returns how much currency a subscriber gets for this many periods, or -1 if none. Only the first currency reward
// counts.
int SubscriptionPayout(const IAPSettings& settings, int periods);

const RewardChest* ChestOf(const IAPData& product);  // the first chest that the product gives, or null
