#pragma once
#include "engine/base/scope.h"
#include "outside/billing/OrderBook.h"

class LocalBackend;
class LocalWebsite;
class MockPlatformDialog;
struct ProgramOptions;

// Stands in for the platform's store. The player pays with play money in a MockPlatformDialog. Orders are stored in the
// subfolder "store" of the data folder, and are kept when the save is deleted. A subscription renews until it is
// cancelled on the website's page "subscriptions". All times are those of the local backend's clock.
class LocalBilling : public LivingObject, public IBilling {
public:
    enum Choice { Pay, Cancel, LetItFail };  // the buttons of the payment dialog

    LocalBilling();

    Task<std::optional<std::vector<StoreProductListing>>> SetUp(StoreSetupRequest request) override;
    Task<StorePurchaseResult> Buy(std::string productId) override;
    void Confirm(const std::string& orderId) override;
    bool Owns(std::string_view productId) const override;
    StoreSubscription SubscriptionOf(std::string_view productId) const override;
    const StoreOrderRecord* LatestUnconsumedOrder(std::string_view productId) const override;
    bool NeedsExplicitRestore() const override { return true; }
    Task<> Restore() override;

    // The web shop also uses these functions, because it sells the same products.

    // Returns null if the store does not sell the product, or if SetUp has not been called yet.
    const StoreProductListing* Listing(std::string_view productId) const;
    Task<Choice> AskForPayment(std::string seller, StoreProductListing product);

    // These functions simulate order changes made outside the game, or inspect the orders.

    void OrderElsewhere(const std::string& productId);
    void SetRenewing(const std::string& productId, bool renews);
    int OpenOrderCount() const;
    const OrderBook& Orders() const { return _orders.value(); }

    // Simulated faults, for tests and debugging.
    struct {
        bool IsUnavailable = false;
        int SetUpsThatThrow = 0;
        bool ThrowsAfterPayment = false;  // Buy throws after the payment, and LatestUnconsumedOrder returns null
        bool DoublesReceipts = false;     // Buy also raises OnUnrequestedOrder for its order
        double Delay = 0;                 // response delay, in seconds
    } Faults;

private:
    const StoreOrderRecord& Book(const StoreProductListing& product);
    Task<> WatchExpiries();
    Task<> ShowSubscriptionPage(std::string address);
    Task<> SimulateDelay();

    Inject<LocalBackend> _backend;
    Inject<MockPlatformDialog> _dialog;
    Inject<LocalWebsite> _website;
    Inject<ProgramOptions> _options;
    StoreSetupRequest _setup;
    std::optional<OrderBook> _orders;  // empty until the store is set up
    Task<> _expiryWatch;
};
