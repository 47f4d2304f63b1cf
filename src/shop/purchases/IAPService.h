#pragma once
#include "engine/base/task.h"
#include "shop/purchases/PendingPurchaseQueue.h"

class ConfigService;
class IPurchaseAnalytics;
class PlatformStore;
class ProductGranter;
class SubscriptionService;
struct IAPData;
struct StoreListing;

// Who buys, and from where.
struct PurchaseRequest {
    Vec3 sourcePosition;  // on the screen; rewards fly from there
    TransactionClassificationTypes classification = TransactionClassificationTypes::FromIAP;
    ProductParameters productParameters;
    bool forceMainGame = false;
    // Runs right after the grant. What it changes reaches the disk together with the rewards.
    Callback<> OnPurchaseSuccessFul;
};

// The game's one door to the platform's store: opens it, says what is for sale and at what price, and buys.
class IAPService : public Living {
public:
    static constexpr const char* NO_PRICE = "–";

    IAPService();

    bool StoreAvailable() const;
    Task<> WaitForInitialized();  // until the store is there, or the game must do without
    Task<> WaitForStore();        // for as long as it takes

    const std::vector<const IAPData*>& AllIAPData() const { return _allIapData; }
    const IAPData* FindIAPData(std::string_view name) const;  // null for an unknown one
    const IAPData* FindByProductId(std::string_view productId) const;

    // These wait for the store's set-up. A price that it cannot give is NO_PRICE, or none.
    Task<std::string> GetIAPPriceString(std::string productId);
    Task<std::optional<float>> GetIAPPrice(std::string productId);
    bool HasPurchasedIAP(const IAPData& iapData) const;  // and still owns it; never true of consumables

    // True when it was paid and granted. The purchase goes on if the task is ended; a second one meanwhile is refused.
    Task<bool> PurchaseItem(const IAPData& iapData, PurchaseRequest request);
    bool IsPurchasing() const { return _purchase.running(); }
    Event<> OnPurchaseEnded;  // one way or the other
    Task<> SyncPurchases();   // has analytics look at what the store has sold

private:
    Task<> SetUpStore();
    void Translate(StoreListing& product);
    Task<bool> RunPurchase(const IAPData* iapData, PurchaseRequest request);
    Task<bool> AwaitPurchase(bool isRefused);
    bool MayBePaidAlready(const IAPData& iapData) const;

    Inject<ConfigService> _configService;
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
    Inject<PlatformStore> _store;
    Inject<SubscriptionService> _subscriptions;
    Inject<PendingPurchaseQueue> _pendingEvents;
    Inject<ProductGranter> _granter;
    std::vector<const IAPData*> _allIapData;
    Task<> _setUp;
    Task<bool> _purchase;  // the last one
    Seconds _patience;     // with the set-up
};

// Registers it with what it is made of.
void InstallPurchases(Scope& scope);
