#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "shop/api/Subscriptions.h"
#include "shop/purchases/PendingPurchaseQueue.h"
#include "shop/purchases/PurchasedRewards.h"

class ActiveCampaign;
class DeliveredOrderLedger;
class IAPService;
class IRewardGrantingService;
class NewsScheduler;
class PlatformStore;
class ProductGranter;
struct IAPData;
struct IAPProduct;

// Completes interrupted purchases, for example after the game was killed or the store did not respond. Also delivers
// orders that the game did not request, and ends expired subscriptions.
class InterruptedPurchaseFinisher : public LivingObject {
public:
    InterruptedPurchaseFinisher();

    void CheckAllPendingEvents();

private:
    using Entry = PendingPurchaseQueue::Entry;

    struct Unrequested {
        const IAPData* IapData;
        StoreOrder Order;
        PurchaseGrantOptions Grant;
    };

    void KeepLooking();
    Task<> LookAgain();
    void ShowWhatIsLeft();

    void Process(const Entry& entry, IAPPurchaseEvent& purchase);
    void Process(const Entry& entry, IAPGrantEvent& grant);
    void Process(const Entry& entry, const IAPRevokeEvent& revoke);
    std::optional<StoreOrder> FindPendingOrder(IAPPurchaseEvent& purchase, const IAPData& iapData) const;

    void OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order);
    void TakeMissingOrders();
    void AnnounceUnrequested();
    void DeliverUnrequested();
    bool IsAwaitedByTheQueue(const Unrequested& unrequested) const;
    void OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information,
                               SubscriptionState previous);

    Inject<ActiveCampaign> _activeCampaign;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IAPService> _iapService;
    Inject<PlatformStore> _store;
    Inject<DeliveredOrderLedger> _orderLedger;
    Inject<PendingPurchaseQueue> _pendingEvents;
    Inject<ProductGranter> _granter;
    InjectFromLevel<IRewardGrantingService> _rewardGrantingService;
    std::vector<Unrequested> _unrequested;  // delivered once the player is idle and in the main game
    bool _isPlayerFree = false;             // if false, rewards are granted without visuals
    Task<> _lookingAgain;
};
