#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// Cancelled, IntroductoryPeriod and FreeTrial are Subscribed with one more bit.
enum class SubscriptionState : unsigned {
    Unknown = 0,
    Unsubscribed = 1,
    Subscribed = 2,
    Expired = 4,
    Cancelled = 0x20000002,
    IntroductoryPeriod = 0x40000002,
    FreeTrial = 0x80000002
};
const char* NameOf(SubscriptionState state);

// A product on the store's shelves. Times and lengths are in the ticks of DeviceClock.
struct StoreProductListing {
    std::string Id;
    ProductType Type{};
    float Price = 0;
    int PeriodMonths = 0;  // a subscription's period is this many months plus PeriodTicks
    int64_t PeriodTicks = 0;
    std::string Title, Description, CurrencyCode, PriceText;  // as the store writes them
};

struct StoreSetupRequest {
    std::vector<StoreProductListing> Products;
    Callback<StoreProductListing&> Translate;  // puts the title and the price into the current language
};

struct StoreOrder {  // an order that is paid
    std::string OrderId, ProductId, CurrencyCode;
    int64_t Time = 0;
};

struct StorePurchaseResult {
    std::optional<StoreOrder> Order;
    std::string Error;  // why there is no order
};

struct StoreSubscription {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    int64_t PeriodEnd = 0;
};

// The platform's store, which takes the money. A task throws when the store cannot tell what has happened.
class IBilling {
public:
    // Called for a paid order that did not come as the result of a Buy. Also called at each set-up for orders that are
    // not confirmed yet.
    Event<const StoreOrder&> OnUnrequestedOrder;
    Event<const std::string& /*productId*/, SubscriptionState /*previous*/> OnSubscriptionChanged;

    // Returns the products that the store sells; nothing when the store is not available.
    virtual Task<std::optional<std::vector<StoreProductListing>>> SetUp(StoreSetupRequest request) = 0;
    virtual Task<StorePurchaseResult> Buy(std::string productId) = 0;
    virtual void Confirm(const std::string& orderId) = 0;  // call this when the player has got the product

    // These functions answer at once, from memory.
    virtual bool Owns(std::string_view productId) const = 0;  // false for every consumable
    virtual StoreSubscription SubscriptionOf(std::string_view productId) const = 0;
    // Returns the latest order of the product, or null. For a consumable, returns null once that order is confirmed.
    virtual const StoreOrder* LatestUnconsumedOrder(std::string_view productId) const = 0;

    virtual bool NeedsExplicitRestore() const = 0;
    virtual Task<> Restore() = 0;

protected:
    ~IBilling() = default;
};
