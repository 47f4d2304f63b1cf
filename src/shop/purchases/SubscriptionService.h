#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/Record.h"
#include "engine/base/task.h"
#include "shop/api/Subscriptions.h"

class ConfigService;
class IFTUEService;
class IPlayerDataService;
class IRewardGrantingService;
class NewsScheduler;
class PlatformStore;
struct IAPData;
struct IAPSaveData;
struct IAPSettings;

// Tracks which ad-free products the player owns, and rewards subscribers for each period. A popup announces due payouts
// and lets the player collect them.
class SubscriptionService : public LivingObject {
public:
    SubscriptionService();

    bool SellsAdFreeSubscription() const;
    const IAPData* HasPurchasedAdFreeIAP() const;  // null if the player owns none, or the store is unavailable
    const IAPData* HasPurchasedSubscription(const IAPData* besides = nullptr) const;
    SubscriptionInformation GetSubscriptionInformation(const IAPData& iapData) const;
    std::string GetSubscriptionStatus() const;  // "Unsubscribed", or state and product, such as "Cancelled|product_id"

    int PendingSubscriptionRewards() const { return DuePayouts().Count; }
    bool CollectPendingRewards();  // grants and shows all due rewards; returns false if there are none
    void RefreshSubscriptionChecks() { _watch = WatchSubscription(); }

    // ProductGranter calls these within a SaveTransaction. When a new subscription starts, payouts that are still due
    // from earlier ones are granted first.
    void RecordAdFreePurchase(const IAPData& iapData, int index);
    void RecordEnd(const IAPData& subscription);

private:
    struct Payouts {
        int Count = 0;
        DateTime LastPayout;  // when the most recent payout was due
    };
    Saved<IAPSaveData> SaveData() const;  // null before a save is loaded
    Payouts DuePayouts() const;
    Payouts DuePayouts(DateTime end) const;
    bool Pay(const Payouts& due, const std::string& source);
    void AnnouncePayday();
    Task<> WatchSubscription();

    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<PlatformStore> _store;
    InjectFromLevel<IFTUEService> _tutorial;
    InjectFromLevel<IRewardGrantingService> _rewardGrantingService;
    const IAPSettings& _iapSettings;
    Task<> _watch;
};
