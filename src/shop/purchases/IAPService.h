#pragma once
#include "engine/base/task.h"
#include "shop/purchases/PendingPurchaseQueue.h"

class ConfigService;
class IPurchaseAnalytics;
class PlatformStore;
class ProductGranter;
class SubscriptionService;
struct IAPData;
struct StoreProductListing;

// Details that a screen provides with a purchase.
struct PurchaseContext {
    Vec3 sourcePosition;  // the screen position that the rewards fly from
    TransactionClassificationTypes classification = TransactionClassificationTypes::FromIAP;
    ProductParameters productParameters;
    bool forceMainGame = false;
    // Called right after the rewards are granted. Any changes it makes are saved together with the rewards.
    Callback<> OnPurchaseSuccessFul;
};

// Sets up the platform's store, provides its products and prices, and buys products.
class IAPService : public LivingObject {
public:
    static constexpr const char* NO_PRICE = "–";

    IAPService();

    bool StoreAvailable() const;
    Task<> WaitForInitialized();  // waits until the store's set-up ends or times out
    Task<> WaitForStore();        // waits until the store is ready, without a timeout

    const std::vector<const IAPData*>& AllIAPData() const { return _allIapData; }
    const IAPData* FindIAPData(std::string_view name) const;  // null for an unknown name
    const IAPData* FindByProductId(std::string_view productId) const;

    // These wait for the store's set-up, up to its timeout. If the store has no price, they return NO_PRICE or nullopt.
    Task<std::string> GetIAPPriceString(std::string productId);
    Task<std::optional<float>> GetIAPPrice(std::string productId);
    bool HasPurchasedIAP(const IAPData& iapData) const;  // whether the player still owns it; false for consumables

    // Buys a product, and returns whether it was paid for and granted. The purchase continues even if the returned task
    // is destroyed. While one purchase is running, others are refused.
    Task<bool> PurchaseItem(const IAPData& iapData, PurchaseContext context);
    bool IsPurchasing() const { return _purchase.running(); }
    Event<> OnPurchaseEnded;  // called when a purchase ends, successful or not
    Task<> SyncPurchases();   // makes analytics check the store for purchases

private:
    Task<> SetUpStore();
    void Translate(StoreProductListing& listing);
    Task<bool> RunPurchase(const IAPData* iapData, PurchaseContext context);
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
    Task<bool> _purchase;      // the current or most recent purchase
    WaitForSeconds _patience;  // timeout of the store's set-up
};

// Registers IAPService and the services that belong to it.
void InstallPurchases(Scope& scope);
