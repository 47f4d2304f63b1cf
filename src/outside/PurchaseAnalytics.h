#pragma once
#include "engine/data/fields.h"

ENUM(LaunchMode, Analytics, SubscriptionManagement, Unknown)

struct PurchaseAnalyticsConfig {
    std::string ProjectKey;
    LaunchMode Mode{};
    bool IsSandbox = false, IsKidsMode = false;
};

// Keeps its own record of what the store has sold. Any call may throw. Before Start, all other calls throw.
class IPurchaseAnalytics {
public:
    virtual void Start(PurchaseAnalyticsConfig config) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void SyncPurchases() = 0;

protected:
    ~IPurchaseAnalytics() = default;
};
