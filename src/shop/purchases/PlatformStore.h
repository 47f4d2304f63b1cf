#pragma once
#include <map>

#include "engine/base/scope.h"
#include "shop/api/Subscriptions.h"

class NetworkCheck;
class SDKLauncher;
struct IAPData;
struct IAPProduct;
struct ProductCatalogue;

// The platform's store in the game's terms: which of the catalogue's products it sells, and what it says of them.
class PlatformStore : public Living {
public:
    PlatformStore();

    Event<const IAPProduct* /*null for an unknown one*/, const StoreOrder&> OnNonRequestedPurchase;
    Event<const IAPProduct&, const SubscriptionInformation&, SubscriptionState /*previous*/> OnSubscriptionUpdated;

    // Sets it up at the start of the game, and tries again when that fails. False when it has given up.
    Task<bool> Open(ProductCatalogue* catalogue, Callback<StoreListing&> translate);
    // Writes the store's prices into the products that it sells. Throws what the store throws.
    Task<> SetUp(ProductCatalogue* catalogue, Callback<StoreListing&> translate);
    bool IsAvailable() const { return _isAvailable; }

    const IAPProduct* GetProduct(std::string_view id) const;          // null unless the store sells it
    const IAPProduct* GetProductEverSold(std::string_view id) const;  // what was paid for is delivered all the same
    bool HasPurchased(const IAPData& iapData) const;                  // and still owns it; never true of consumables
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
