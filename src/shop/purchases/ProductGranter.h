#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "shop/purchases/PendingPurchaseQueue.h"
#include "shop/purchases/PurchasedRewards.h"

class ActiveCampaign;
class ConfigService;
class ILTEService;
class PlatformStore;
class PurchaseDelivery;
class SubscriptionService;
class TimeService;
struct IAPData;
struct IAPSettings;
struct StoreOrder;

// Gives the player what products hold, as soon as there is a level to take it. Each order of the platform's store comes
// through Deliver, whether it was just paid, interrupted or never asked for.
class ProductGranter : public Living {
public:
    using Entry = PendingPurchaseQueue::Entry;

    ProductGranter();

    bool CanGrant() const { return bool(_loadedLevel); }  // all of a level is there
    Event<> OnReadyToGrant;                               // at each level's start, and at each CatchUp within it
    void CatchUp();                                       // the store may know of something that the player lacks

    // The caller saves.
    void GrantIAP(const IAPData& iapData, PurchaseGrant grant);
    void Revoke(const IAPData& iapData);

    // Gives what an order has paid for, unless it was given before. False when it must wait for its event. An order
    // that nobody has asked for has no purchase. ConfirmOnceSaved comes next.
    bool Deliver(const IAPData& iapData, const StoreOrder& order, IAPPurchaseEvent* purchase, PurchaseGrant grant,
                 const Callback<>& onGranted = {});
    // Then the store forgets the order, and the queue its entry; either may be missing.
    Task<> ConfirmOnceSaved(std::string orderId, Entry entry);

    std::string PlayedEvent() const;  // its id; empty in the main game

private:
    Task<> OnLevelLoaded();
    bool IsFromRunningEvent(const IAPPurchaseEvent& purchase) const;
    bool MustWaitForItsEvent(const IAPPurchaseEvent& purchase, const IAPData& iapData) const;

    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<PlatformStore> _store;
    Inject<PurchaseDelivery> _delivery;
    Inject<TimeService> _timeService;
    Inject<SubscriptionService> _subscriptions;
    Inject<PendingPurchaseQueue> _pendingEvents;
    FromLevel<IRewardGrantingService> _rewardGrantingService;
    Ref<IRewardGrantingService> _loadedLevel;  // the same, once all of its level is ready
    FromLevel<ILTEService> _lteService;
    const IAPSettings& _iapSettings;
    Task<> _waitForLevel;
};
