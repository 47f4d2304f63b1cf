#pragma once
#include <map>

#include "engine/base/scope.h"
#include "shop/api/Subscriptions.h"

class NetworkCheck;
class SDKLauncher;
struct IAPData;
struct IAPProduct;
struct ProductCatalogue;

// Wraps the platform's store, and matches its listings and orders to the products in the catalogue.
class PlatformStore : public LivingObject {
public:
    PlatformStore();

    Event<const IAPProduct* /*null if unknown*/, const StoreOrder&> OnNonRequestedPurchase;
    Event<const IAPProduct&, const SubscriptionInformation&, SubscriptionState /*previous*/> OnSubscriptionUpdated;

    // Sets up the store when the game starts, with a limited number of retries. Returns false if it gives up. If it
    // returns true, the store may still be unavailable: check IsAvailable.
    Task<bool> SetUpWithRetries(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate);
    // Sets up the store, and copies its prices and texts to the products that it sells. Throws if the store does.
    Task<> SetUp(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate);
    bool IsAvailable() const { return _isAvailable; }

    const IAPProduct* GetProduct(std::string_view id) const;          // null unless the store sells it
    const IAPProduct* GetProductEverSold(std::string_view id) const;  // also finds products that are no longer sold
    // Returns whether the player still owns the product. Always false for consumables, and while the store is
    // unavailable.
    bool HasPurchased(const IAPData& iapData) const;
    SubscriptionInformation GetSubscriptionInformation(const IAPProduct& product) const;

    IBilling& Billing() const { return *_billing; }

private:
    IAPProduct* FindOffered(std::string_view id) const;

    Inject<IBilling> _billing;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    std::vector<IAPProduct*> _offered;
    std::map<std::string, const IAPProduct*, std::less<>> _storeProducts;  // the store's products, by id
    bool _isAvailable = false;
};
