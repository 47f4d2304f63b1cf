#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "shop/api/Subscriptions.h"

class ConfigService;
class IFTUEService;
class IRewardGrantingService;
class NewsScheduler;
class PlatformStore;
struct IAPData;
struct IAPSaveData;
struct IAPSettings;

// Tells which ad-free products the player owns, and pays subscribers for each period. When payouts are due, a popup
// announces and collects them.
class SubscriptionService : public LivingObject {
public:
    SubscriptionService();

    bool SellsAdFreeSubscription() const;
    const IAPData* HasPurchasedAdFreeIAP() const;  // null when the player owns none
    const IAPData* HasPurchasedSubscription(const IAPData* besides = nullptr) const;
    SubscriptionInformation GetSubscriptionInformation(const IAPData& iapData) const;
    std::string GetSubscriptionStatus() const;  // "Unsubscribed", or state and product like "Cancelled|product_id"

    int PendingSubscriptionRewards() const { return DuePayouts().Count; }
    bool CollectPendingRewards();  // pays the due rewards on the reward screen; returns false when none are due
    void RefreshSubscriptionChecks() { _watch = WatchSubscription(); }

    // ProductGranter calls these within a SaveTransaction. Before a new subscription begins, the player gets what
    // earlier ones still owe.
    void RecordAdFreePurchase(const IAPData& iapData, int index);
    void RecordEnd(const IAPData& subscription);

private:
    struct Payouts {
        int Count = 0;
        DateTime LastPayout;  // when the last of these payouts was due
    };
    Payouts DuePayouts() const;
    Payouts DuePayouts(DateTime end) const;
    bool Pay(const Payouts& due, const std::string& source);
    void AnnouncePayday();
    Task<> WatchSubscription();

    Inject<ConfigService> _configService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<PlatformStore> _store;
    InjectFromLevel<IFTUEService> _tutorial;
    InjectFromLevel<IRewardGrantingService> _rewardGrantingService;
    const IAPSettings& _iapSettings;
    IAPSaveData* _iapSaveData = nullptr;  // null before the first level
    Task<> _watch;
};
