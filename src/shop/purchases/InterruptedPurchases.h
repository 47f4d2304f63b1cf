#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "shop/api/Subscriptions.h"
#include "shop/purchases/PendingPurchaseQueue.h"

class ActiveCampaign;
class GameStateService;
class IAPService;
class IRewardGrantingService;
class PlatformStore;
class ProductGranter;
class PurchaseDelivery;
struct IAPData;
struct IAPProduct;

// Brings to an end what no running purchase does: entries that a kill or a broken answer has left in the queue, orders
// that the game has not asked for, and subscriptions that have run out.
class InterruptedPurchases : public Living {
public:
    InterruptedPurchases();

    void CheckAllPendingEvents();

private:
    using Entry = PendingPurchaseQueue::Entry;

    void KeepLooking();
    Task<> LookAgain();
    bool IsPlayerIdle() const;
    bool IsPlayerFree() const;

    void Process(const Entry& entry, IAPPurchaseEvent& purchase);
    void Process(const Entry& entry, IAPGrantEvent& grant);
    void Process(const Entry& entry, const IAPRevokeEvent& revoke);
    std::optional<StoreOrder> FindPendingOrder(IAPPurchaseEvent& purchase, const IAPData& iapData) const;

    void OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order);
    Task<> GrantExternalPurchaseWhenReady(const IAPData* iapData, StoreOrder order);
    bool IsAwaitedByTheQueue(const std::string& iapID, const StoreOrder& order) const;
    void OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information,
                               SubscriptionState previous);

    Inject<ActiveCampaign> _activeCampaign;
    Inject<GameStateService> _gameStateService;
    Inject<IAPService> _iapService;
    Inject<PlatformStore> _store;
    Inject<PurchaseDelivery> _delivery;
    Inject<PendingPurchaseQueue> _pendingEvents;
    Inject<ProductGranter> _granter;
    FromLevel<IRewardGrantingService> _rewardGrantingService;
    Task<> _lookingAgain;
};
