#pragma once
#include "engine/data/fields.h"

ENUM(LaunchMode, Analytics, SubscriptionManagement, Unknown)

struct PurchaseAnalyticsConfig {
    std::string ProjectKey;
    LaunchMode Mode{};
    bool IsSandbox = false, IsKidsMode = false;
};

// The purchase analytics service, which keeps its own record of store purchases. Any call may throw; calls before Start
// always do.
class IPurchaseAnalytics {
public:
    virtual void Start(PurchaseAnalyticsConfig config) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void SyncPurchases() = 0;

protected:
    ~IPurchaseAnalytics() = default;
};
