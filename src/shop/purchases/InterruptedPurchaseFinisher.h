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

// Finishes purchases that were interrupted: entries that stayed in the queue when the game was killed or the store's
// answer broke off, and orders that the game has not asked for. Also ends subscriptions that have run out.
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
    std::vector<Unrequested> _unrequested;  // these wait until the player is in the main game and free
    bool _isPlayerFree = false;             // if true, rewards are shown, and not only granted
    Task<> _lookingAgain;
};
