#pragma once
#include <map>

#include "engine/base/scope.h"
#include "shop/api/Subscriptions.h"

class NetworkCheck;
class SDKLauncher;
struct IAPData;
struct IAPProduct;
struct ProductCatalogue;

// The platform's store in the game's terms: which products of the catalogue it sells, and at what price.
class PlatformStore : public LivingObject {
public:
    PlatformStore();

    Event<const IAPProduct* /*null for an unknown one*/, const StoreOrder&> OnNonRequestedPurchase;
    Event<const IAPProduct&, const SubscriptionInformation&, SubscriptionState /*previous*/> OnSubscriptionUpdated;

    // Sets up the store at the start of the game, and tries again when that fails. Returns false when it has given up.
    Task<bool> SetUpWithRetries(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate);
    // Writes the store's prices into the products that it sells. Throws what the store throws.
    Task<> SetUp(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate);
    bool IsAvailable() const { return _isAvailable; }

    const IAPProduct* GetProduct(std::string_view id) const;          // null unless the store sells it
    const IAPProduct* GetProductEverSold(std::string_view id) const;  // also finds products that are no longer sold
    // Returns whether the player still owns the product; false for consumables.
    bool HasPurchased(const IAPData& iapData) const;
    SubscriptionInformation GetSubscriptionInformation(const IAPProduct& product) const;

    IBilling& Billing() const { return *_billing; }

private:
    IAPProduct* FindOffered(std::string_view id) const;

    Inject<IBilling> _billing;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    std::vector<IAPProduct*> _offered;
    std::map<std::string, const IAPProduct*, std::less<>> _storeProducts;  // by their ids
    bool _isAvailable = false;
};
