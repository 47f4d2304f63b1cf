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

// What a screen tells about a purchase that it asks for: where the rewards fly from, and what analytics hears.
struct PurchaseContext {
    Vec3 sourcePosition;  // on the screen; rewards fly from there
    TransactionClassificationTypes classification = TransactionClassificationTypes::FromIAP;
    ProductParameters productParameters;
    bool forceMainGame = false;
    // Called right after the rewards are granted. Its changes are saved together with the rewards.
    Callback<> OnPurchaseSuccessFul;
};

// Sets up the platform's store, tells what is for sale and at what price, and buys products.
class IAPService : public LivingObject {
public:
    static constexpr const char* NO_PRICE = "–";

    IAPService();

    bool StoreAvailable() const;
    Task<> WaitForInitialized();  // waits until the store is ready, or the game must do without it
    Task<> WaitForStore();        // waits until the store is ready, however long that takes

    const std::vector<const IAPData*>& AllIAPData() const { return _allIapData; }
    const IAPData* FindIAPData(std::string_view name) const;  // null for an unknown name
    const IAPData* FindByProductId(std::string_view productId) const;

    // These wait for the store's set-up. Without a price from the store, the text is NO_PRICE and the number is empty.
    Task<std::string> GetIAPPriceString(std::string productId);
    Task<std::optional<float>> GetIAPPrice(std::string productId);
    bool HasPurchasedIAP(const IAPData& iapData) const;  // whether the player still owns it; false for consumables

    // Buys a product, and returns whether it was paid and granted. The purchase goes on even if the task is dropped.
    // While a purchase runs, a second one is refused.
    Task<bool> PurchaseItem(const IAPData& iapData, PurchaseContext context);
    bool IsPurchasing() const { return _purchase.running(); }
    Event<> OnPurchaseEnded;  // called whether or not something was bought
    Task<> SyncPurchases();   // lets analytics look at what the store has sold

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
    Task<bool> _purchase;      // the running purchase, or the last one
    WaitForSeconds _patience;  // how long the game waits for the set-up
};

// Registers IAPService and the services that belong to it.
void InstallPurchases(Scope& scope);
