#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// The last three are Subscribed with one more bit.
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
struct StoreListing {
    std::string Id;
    ProductType Type{};
    float Price = 0;
    int PeriodMonths = 0;  // of a subscription: so many months, and then so many ticks
    int64_t PeriodTicks = 0;
    std::string Title, Description, CurrencyCode, PriceText;  // as the store says them
};

struct StoreCatalogue {
    std::vector<StoreListing> Products;
    Callback<StoreListing&> Translate;  // title and price, into the language of the moment
};

struct StoreOrder {  // that is paid
    std::string OrderId, ProductId, CurrencyCode;
    int64_t Time = 0;
};

struct StoreAnswer {
    std::optional<StoreOrder> Order;
    std::string Error;  // why there is none
};

struct StoreSubscription {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    int64_t PeriodEnd = 0;
};

// The platform's store, which takes the money. Its tasks throw when it cannot tell what has happened.
class IBilling {
public:
    // An order that no Buy has answered with. It comes again at every set-up until it is confirmed.
    Event<const StoreOrder&> OnUnrequestedOrder;
    Event<const std::string& /*productId*/, SubscriptionState /*previous*/> OnSubscriptionChanged;

    // Gives the products that it sells; nothing when the store is not available.
    virtual Task<std::optional<std::vector<StoreListing>>> SetUp(StoreCatalogue catalogue) = 0;
    virtual Task<StoreAnswer> Buy(std::string productId) = 0;
    virtual void Confirm(const std::string& orderId) = 0;  // the player has what it stands for

    // These answer from memory.
    virtual bool Owns(std::string_view productId) const = 0;  // never a consumable
    virtual StoreSubscription SubscriptionOf(std::string_view productId) const = 0;
    // The latest. Of a consumable only until it is confirmed; then it is used up, whatever a save knows of it.
    virtual const StoreOrder* CompletedPurchase(std::string_view productId) const = 0;

    virtual bool NeedsExplicitRestore() const = 0;
    virtual Task<> Restore() = 0;

protected:
    ~IBilling() = default;
};
