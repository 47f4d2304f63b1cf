#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// Bit flags: Cancelled, IntroductoryPeriod and FreeTrial include the Subscribed bit.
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

// A product that the store sells. Times and durations in this file are in DeviceClock ticks (100 ns).
struct StoreProductListing {
    std::string Id;
    ProductType Type{};
    float Price = 0;
    int PeriodMonths = 0;  // a subscription period lasts this many months plus PeriodTicks
    int64_t PeriodTicks = 0;
    std::string Title, Description, CurrencyCode, PriceText;  // PriceText is the formatted price
};

struct StoreSetupRequest {
    std::vector<StoreProductListing> Products;
    Callback<StoreProductListing&> Translate;  // localises the title and the price
};

struct StoreOrder {  // a paid order
    std::string OrderId, ProductId, CurrencyCode;
    int64_t Time = 0;
};

struct StorePurchaseResult {
    std::optional<StoreOrder> Order;
    std::string Error;  // the reason if there is no order, such as "UserCancelled"
};

struct StoreSubscription {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    int64_t PeriodEnd = 0;
};

// The platform's store, which handles in-app purchases. Tasks may throw. If Buy throws, the payment may still have gone
// through.
class IBilling {
public:
    // Raised for paid orders that Buy did not return, such as those placed outside the game. SetUp also raises it for
    // unconfirmed orders of consumables.
    Event<const StoreOrder&> OnUnrequestedOrder;
    Event<const std::string& /*productId*/, SubscriptionState /*previous*/> OnSubscriptionChanged;

    // Returns the products that the store sells, or nullopt if the store is unavailable.
    virtual Task<std::optional<std::vector<StoreProductListing>>> SetUp(StoreSetupRequest request) = 0;
    virtual Task<StorePurchaseResult> Buy(std::string productId) = 0;
    virtual void Confirm(const std::string& orderId) = 0;  // call this once the player has received the product

    // The next three functions return immediately, without asking the store.

    virtual bool Owns(std::string_view productId) const = 0;  // always false for consumables
    virtual StoreSubscription SubscriptionOf(std::string_view productId) const = 0;
    // Returns the latest order of the product, or null. For a consumable, returns null once that order is confirmed.
    virtual const StoreOrder* LatestUnconsumedOrder(std::string_view productId) const = 0;

    virtual bool NeedsExplicitRestore() const = 0;
    virtual Task<> Restore() = 0;

protected:
    ~IBilling() = default;
};
