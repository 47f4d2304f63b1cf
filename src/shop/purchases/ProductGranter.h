#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "shop/purchases/PendingPurchaseQueue.h"
#include "shop/purchases/PurchasedRewards.h"

class ActiveCampaign;
class ConfigService;
class DeliveredOrderLedger;
class ILTEService;
class PlatformStore;
class SubscriptionService;
class TimeService;
struct IAPData;
struct IAPSettings;
struct StoreOrder;

// Grants the rewards of purchased products while a level is loaded.
class ProductGranter : public LivingObject {
public:
    using Entry = PendingPurchaseQueue::Entry;

    ProductGranter();

    bool CanGrant() const { return bool(_loadedLevel); }  // whether a level is completely loaded
    Event<> OnReadyToGrant;                               // called when a level is loaded, and by CatchUp
    void CatchUp();                                       // call this when the store may have an undelivered order

    // The caller of these two functions must save the game.
    void GrantIAP(const IAPData& iapData, PurchaseGrantOptions grant);
    void Revoke(const IAPData& iapData);

    // Grants the product of an order, unless it was already delivered. Returns false if the order has to wait until the
    // player is in the event that it was bought for. Otherwise, call ConfirmOnceSaved next. `purchase` is null for an
    // order that the game did not request.
    bool Deliver(const IAPData& iapData, const StoreOrder& order, IAPPurchaseEvent* purchase,
                 PurchaseGrantOptions grant, const Callback<>& onGranted = {});
    // Waits until the game is saved. Then confirms the order to the store, and removes the entry from the queue.
    // `orderId` may be empty, and `entry` null.
    Task<> ConfirmOnceSaved(std::string orderId, Entry entry);

    std::string PlayedEvent() const;  // the event's id; empty in the main game

private:
    Task<> OnLevelLoaded();
    bool IsFromRunningEvent(const IAPPurchaseEvent& purchase) const;
    bool MustWaitForItsEvent(const IAPPurchaseEvent& purchase, const IAPData& iapData) const;

    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<PlatformStore> _store;
    Inject<DeliveredOrderLedger> _orderLedger;
    Inject<TimeService> _timeService;
    Inject<SubscriptionService> _subscriptions;
    Inject<PendingPurchaseQueue> _pendingEvents;
    InjectFromLevel<IRewardGrantingService> _rewardGrantingService;
    Ref<IRewardGrantingService> _loadedLevel;  // set to _rewardGrantingService once its level is ready
    InjectFromLevel<ILTEService> _lteService;
    const IAPSettings& _iapSettings;
    Task<> _waitForLevel;
};
